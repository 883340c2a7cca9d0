import { type PointerEvent, type ReactNode, useRef } from "react";
import type { Point } from "../../sim/types";
import { PAD_DEAD_ZONE } from "./steering";
import styles from "./TouchPad.module.css";

interface TouchPadProps {
  /** Gets the drag in pixels, and null when the touch has ended. */
  onChange(drag: Point | null): void;
}

/** Covers the match and turns a drag, begun anywhere, into a direction. */
export function TouchPad({ onChange }: TouchPadProps): ReactNode {
  const touch = useRef<(Point & { id: number }) | null>(null);
  /** Until the first touch. */
  const isNew = useRef(true);

  /** Measures the drag from here on, unless another finger steers already. */
  const follow = (event: PointerEvent): void => {
    isNew.current = false;
    if (touch.current) return;
    touch.current = { id: event.pointerId, x: event.clientX, y: event.clientY };
    event.currentTarget.setPointerCapture(event.pointerId);
  };
  const move = (event: PointerEvent): void => {
    // A finger may lie on the screen since before the match was there. A mouse also moves without a button.
    if (isNew.current && event.buttons !== 0) follow(event);
    const anchor = touch.current;
    if (anchor?.id !== event.pointerId) return;
    const x = event.clientX - anchor.x;
    const y = event.clientY - anchor.y;
    if (x * x + y * y > PAD_DEAD_ZONE ** 2) onChange({ x, y });
  };
  const end = (event: PointerEvent): void => {
    if (touch.current?.id !== event.pointerId) return;
    touch.current = null;
    onChange(null);
  };

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: whoever doesn't point steers by keys
    <div
      data-quick
      className={styles.pad}
      onPointerDown={follow}
      onPointerMove={move}
      onPointerUp={end}
      onPointerCancel={end}
      onLostPointerCapture={end}
      onContextMenu={(event) => event.preventDefault()}
    />
  );
}
