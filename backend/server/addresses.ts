import type { Socket } from "node:net";

/**
 * What limits count as one address. A household has a single address of IPv4, but up to 256 networks of IPv6 addresses
 * that share their first 56 bits. If each counted for itself, the household would never run out of them.
 */
export function householdOf(address: string): string {
  const mapped = /^::ffff:([\d.]+)$/i.exec(address);
  if (mapped) return mapped[1];
  if (!address.includes(":")) return address;
  const [start, end] = address.split("::").map((part) => part.split(":").filter(Boolean));
  const zeros = end ? Array(Math.max(8 - start.length - end.length, 0)).fill("0") : [];
  const digits = [...start, ...zeros, ...(end ?? [])].map((group) => group.toLowerCase().padStart(4, "0"));
  return `${digits.join("").slice(0, 56 / 4)}/56`;
}

/** Whether this machine itself has connected: a browser on it, or a reverse proxy with everybody's requests. */
export function isFromHere(socket: Socket): boolean {
  return socket.remoteAddress === socket.localAddress || isLoopback(socket);
}

/**
 * The same for what alone may name the caller's address. Containers can show every stranger under the machine's own
 * network address.
 */
export function isLoopback({ remoteAddress = "" }: Socket): boolean {
  return /^(::1$|(::ffff:)?127\.)/.test(remoteAddress);
}
