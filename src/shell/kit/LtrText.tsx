import type { ReactNode } from "react";

/** Keeps numbers, codes and names in their own order inside right-to-left text. */
export function LtrText({ children }: { children: ReactNode }): ReactNode {
  return <bdi dir="ltr">{children}</bdi>;
}
