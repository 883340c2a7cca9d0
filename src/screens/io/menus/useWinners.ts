import { useEffect, useState } from "react";

export interface Winners<Reply> {
  /** The last answer; a failure leaves it standing. */
  reply: Reply | null;
  failed: boolean;
}

const NONE = { reply: null, failed: false };

/** What the server tells a signed-in player about the winners, read again whenever `subscribe` calls back. */
export function useWinners<Reply>(
  userId: string | undefined,
  fetchReply: () => Promise<Reply>,
  subscribe?: (onChange: () => void) => () => void,
): Winners<Reply> {
  const [winners, setWinners] = useState<Winners<Reply>>(NONE);
  useEffect(() => {
    if (!userId) return;
    /** Only the answer to the latest question counts. */
    let asked = 0;
    function read(): void {
      const own = ++asked;
      fetchReply().then(
        (reply) => own === asked && setWinners({ reply, failed: false }),
        () => own === asked && setWinners(({ reply }) => ({ reply, failed: true })),
      );
    }
    read();
    const stop = subscribe?.(read);
    return () => {
      asked++;
      stop?.();
      setWinners(NONE);
    };
  }, [userId, fetchReply, subscribe]);
  return winners;
}
