import { type ReactNode, startTransition, useEffect, useState } from "react";
import styles from "./CardGrid.module.css";

const FIRST_CARDS = 12;
const MORE_CARDS = 16;
/** The pictures of the first cards go before the cards that nobody sees yet. */
const FIRST_GROW_MS = 250;
const GROW_MS = 40;

interface CardGridProps<Item> {
  items: readonly Item[];
  children(item: Item): ReactNode;
}

/** Cards that come in batches, so that no frame builds them all. A new `key` starts it afresh. */
export function CardGrid<Item>({ items, children }: CardGridProps<Item>): ReactNode {
  const [shown, setShown] = useState(FIRST_CARDS);
  useEffect(() => {
    if (shown >= items.length) return;
    const pause = shown === FIRST_CARDS ? FIRST_GROW_MS : GROW_MS;
    const timer = setTimeout(() => startTransition(() => setShown(shown + MORE_CARDS)), pause);
    return () => clearTimeout(timer);
  }, [shown, items.length]);
  return <div className={styles.grid}>{items.slice(0, shown).map(children)}</div>;
}
