/** What may be sent each second for as long as one likes, and what may be sent at once after a pause. */
export interface Allowance {
  perSecond: number;
  burst: number;
}

/** What the local server takes from one realtime connection; it cuts off whoever sends more. */
export const SENDER_LIMITS = {
  messages: { perSecond: 100, burst: 300 },
  /** What it passes on for an account: some devices may play at once. */
  accountMessages: { perSecond: 300, burst: 900 },
  /** Twenty of the longest trails a second, and less than half of a listener's 10 Mbit/s line. For accounts, too. */
  bytes: { perSecond: 512 * 1024, burst: 1536 * 1024 },
  /** One broadcast. */
  frameBytes: 256 * 1024,
  /** One presence record as JSON. */
  presenceLength: 1024,
  /** A new presence record counts as so many messages, since every menu that counts the world's players hears of it. */
  presenceMessages: 30,
  channels: 50,
  /** Places of one account on one channel: some devices, and sockets that have died unnoticed. */
  places: 5,
  rowFeeds: 32,
} as const;
