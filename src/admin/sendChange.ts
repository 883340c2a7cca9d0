/** How each change that staff make reaches the server, and counts there once. */
import { newRequestId } from "../core/ids";
import { soon } from "../core/patience";
import { callRpc, callUntilAnswered, IMPATIENT_TRIES, Refusal, withFields } from "../core/rpc";

type Params = Record<string, unknown>;

interface Unanswered {
  /** The server applies each id once. */
  id: string;
  /** Applied twice, the change would count double. All others leave the same however often they are made. */
  addsUp: boolean;
  isSale: boolean;
}

/** By procedure and parameters. The server compares only ids, so another request must never go out under them. */
const unanswered = new Map<string, Unanswered>();

function newChange(name: string, { p_amount, p_mode }: Params): Unanswered {
  const isSale = name === "admin_create_sale";
  return { id: newRequestId(), addsUp: isSale || (typeof p_amount === "number" && p_mode === "add"), isSale };
}

function noteAnswer(request: string, name: string): void {
  unanswered.delete(request);
  // The answered change may have undone one of these, such as an UNLOCK or a sale, which must then be made anew.
  for (const [other, change] of unanswered)
    if (!change.addsUp || (change.isSale && name === "admin_end_sale")) unanswered.delete(other);
}

/**
 * Calls a procedure that changes something. Without an answer the change may have been made all the same: the identical
 * request then goes out under the same id, until it is answered.
 */
export async function sendChange<T extends object>(name: string, params: Params): Promise<T> {
  const request = JSON.stringify([name, params]);
  const earlier = unanswered.get(request);
  const change = earlier ?? newChange(name, params);
  unanswered.set(request, change);
  let tries = 0;

  async function send(): Promise<T> {
    tries++;
    return withFields(await callRpc<T | null>(name, { p_action_id: change.id, ...params }, soon()));
  }

  try {
    const answer = await callUntilAnswered(send, IMPATIENT_TRIES);
    noteAnswer(request, name);
    // After silence a duplicate is the change itself, whose answer was lost.
    return earlier || tries > 1 ? { ...answer, duplicate: false } : answer;
  } catch (error) {
    if (error instanceof Refusal) {
      noteAnswer(request, name);
      throw error;
    }
    const { message } = error as Error;
    throw new Error(`This may have been applied (${message}). Sent again unchanged, it counts once.`);
  }
}
