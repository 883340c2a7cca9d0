/**
 * What limits count as one address. A household has a single address of IPv4, but a whole network of IPv6 addresses
 * that share their first half. If each counted for itself, the household would never run out of them.
 */
export function householdOf(address: string): string {
  const mapped = /^::ffff:([\d.]+)$/i.exec(address);
  if (mapped) return mapped[1];
  if (!address.includes(":")) return address;
  const [start, end] = address.split("::").map((part) => part.split(":").filter(Boolean));
  const zeros = end ? Array(Math.max(8 - start.length - end.length, 0)).fill("0") : [];
  const groups = [...start, ...zeros, ...(end ?? [])].slice(0, 4);
  return `${groups.map((group) => group.toLowerCase().replace(/^0+(?=.)/, "")).join(":")}::/64`;
}
