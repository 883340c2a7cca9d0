import { useState } from "react";
import { refreshProfile } from "../../data/player/account";

interface Claim<Result> {
  busy: boolean;
  failed: boolean;
  /** What the last claim of this panel brought, and when. */
  last: { result: Result; at: number } | null;
  run(collect: () => Promise<Result>): Promise<void>;
}

/** A panel's claims. After each success the profile is read again, so that the balances on screen follow. */
export function useClaim<Result>(): Claim<Result> {
  const [status, setStatus] = useState<"idle" | "busy" | "failed">("idle");
  const [last, setLast] = useState<Claim<Result>["last"]>(null);

  async function run(collect: () => Promise<Result>): Promise<void> {
    setStatus("busy");
    try {
      setLast({ result: await collect(), at: Date.now() });
      setStatus("idle");
      void refreshProfile();
    } catch {
      setStatus("failed");
    }
  }

  return { busy: status === "busy", failed: status === "failed", last, run };
}
