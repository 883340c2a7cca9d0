import type { ReactNode } from "react";
import type { IconName } from "../icons/Icon";
import { Button } from "../kit/Button";

interface ResultsButtonProps {
  /** "go" is the main action, "gold" a reward's; several "sky" ones share a row. */
  kind: "go" | "gold" | "sky";
  icon?: IconName;
  iconAfter?: IconName;
  onClick?(): void;
  disabled?: boolean;
  children: ReactNode;
}

/** A button at the foot of a result card. */
export function ResultsButton({ kind, ...rest }: ResultsButtonProps): ReactNode {
  return <Button kind={kind} size={kind === "sky" ? "medium" : "large"} wide {...rest} />;
}
