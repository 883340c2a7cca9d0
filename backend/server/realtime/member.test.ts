/*
 * Checks both limits on clients that do not read, the count of replies and the sum of waiting
 * bytes, on fake sockets that merely record being closed or terminated.
 */
import { expect, it, vi } from "vitest";
import { countReply, cutSlowest, type Peer } from "./member";

/** A client that reads nothing, with so many bytes waiting for it. */
function slowPeer(bufferedAmount: number) {
  const socket = { bufferedAmount, close: vi.fn(), terminate: vi.fn() };
  return { socket, replies: 0 } as unknown as Peer & { socket: typeof socket };
}

it("ends a connection that goes on asking and reads no replies", () => {
  const [reads, ignores] = [slowPeer(0), slowPeer(0)];
  for (let n = 0; n < 200; n++) {
    countReply(reads, (sent) => sent());
    // Never reports a reply as sent, so the count stays at 100 and the 101st call closes the
    // socket.
    countReply(ignores, () => {});
  }
  expect(reads.socket.close).not.toHaveBeenCalled();
  expect(ignores.socket.close).toHaveBeenCalledWith(1008, expect.anything());
});

it("cuts off the slowest clients, and only as long as too much waits for all", () => {
  const peers = [50, 0, 40, 5].map(slowPeer);
  const cutOff = () => peers.map(({ socket }) => socket.terminate.mock.calls.length);
  cutSlowest(peers, 100);
  expect(cutOff()).toEqual([0, 0, 0, 0]);
  // Added from the smallest, the queues make 0, 5, 45 and 95; only the last sum passes 60.
  cutSlowest(peers, 60);
  expect(cutOff()).toEqual([1, 0, 0, 0]);
});
