/** What may go on being sent in a second, and what may be sent at once after a pause. */
export interface Allowance {
  perSecond: number;
  burst: number;
}

/** What the local server takes from one realtime connection; it cuts off whoever sends more. */
export const SENDER_LIMITS = {
  messages: { perSecond: 100, burst: 300 },
  /** Twenty of the longest trails a second, and less than half of a listener's 10 Mbit/s line. */
  bytes: { perSecond: 512 * 1024, burst: 1536 * 1024 },
  /** One broadcast. */
  frameBytes: 256 * 1024,
  /** One presence record as JSON. */
  presenceLength: 1024,
  channels: 50,
  rowFeeds: 32,
} as const;
