import { type DOMAttributes, useEffect, useRef, useState } from "react";

/** Until the buttons of a card have risen; as long where nothing moves, since a thumb needs the time all the same. */
const ARRIVAL_MS = 850;

interface PressGuard {
  /** The card takes presses. */
  awake: boolean;
  /** For the card's outermost element. */
  handlers: DOMAttributes<HTMLElement>;
}

/** A card opens under thumbs and keys that are still playing: only a press that begins on the finished card counts. */
export function usePressGuard(): PressGuard {
  const [awake, setAwake] = useState(false);
  const touched = useRef(false);
  useEffect(() => {
    const timer = setTimeout(setAwake, ARRIVAL_MS, true);
    return () => clearTimeout(timer);
  }, []);
  return {
    awake,
    handlers: {
      onPointerDownCapture() {
        touched.current = awake;
      },
      onKeyDownCapture(event) {
        const presses = event.key === " " || event.key === "Enter";
        if (presses && (event.repeat || !awake)) event.preventDefault();
      },
      onClickCapture(event) {
        // Keys and screen readers click without a pointer.
        if (awake && (touched.current || event.detail === 0)) return;
        event.preventDefault();
        event.stopPropagation();
      },
    },
  };
}
