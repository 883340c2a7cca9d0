import { type ReactNode, useEffect, useRef, useState } from "react";
import { Icon } from "../../shell/icons/Icon";
import styles from "./MoreBelow.module.css";
import { watchScrolling } from "./watchScrolling";

const SLACK_PX = 6;

function scrollingParent(element: Element | null): Element | null {
  const parent = element?.parentElement ?? null;
  return !parent || getComputedStyle(parent).overflowY === "auto" ? parent : scrollingParent(parent);
}

/** Bobs at the lower edge of the panel while there is more to scroll to. The last child of the panel's content. */
export function MoreBelow(): ReactNode {
  const anchor = useRef<HTMLDivElement>(null);
  const [more, setMore] = useState(false);
  useEffect(() => {
    const box = scrollingParent(anchor.current);
    if (!box) return;
    return watchScrolling(box, () => setMore(box.scrollHeight - box.clientHeight - box.scrollTop > SLACK_PX));
  }, []);
  return (
    <div ref={anchor} className={styles.anchor}>
      {more && <Icon name="chevronDown" className={styles.chevron} />}
    </div>
  );
}
