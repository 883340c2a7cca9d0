import { useEffect, useState } from "react";
import { setAlarm } from "../../../core/alarm";

const RETRY_MS = 3000;

interface Winners<Reply> {
  /** The last answer. It stays after a failure, which is followed by a retry. */
  reply: Reply | null;
  failed: boolean;
}

const NONE = { reply: null, failed: false };

/**
 * The winners as the server knows them, for a signed-in player. They are read again whenever `subscribe`
 * calls back.
 */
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
    let stopRetry = (): void => {};
    function read(): void {
      const own = ++asked;
      stopRetry();
      fetchReply().then(
        (reply) => own === asked && setWinners({ reply, failed: false }),
        () => {
          if (own !== asked) return;
          setWinners(({ reply }) => ({ reply, failed: true }));
          stopRetry = setAlarm(read, RETRY_MS);
        },
      );
    }
    read();
    const stop = subscribe?.(read);
    return () => {
      asked++;
      stopRetry();
      stop?.();
      setWinners(NONE);
    };
  }, [userId, fetchReply, subscribe]);
  return winners;
}
