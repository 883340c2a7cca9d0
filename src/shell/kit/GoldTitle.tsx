import type { ElementType, ReactNode } from "react";
import "./GoldTitle.css";

interface GoldTitleProps {
  /** The element that holds the title, such as "h1". */
  as?: ElementType;
  /** Painted in gold; children alone stay plain. */
  text?: string;
  className?: string;
  children?: ReactNode;
  id?: string;
}

/** The heading style of the whole game. The class "qm-gold-title--pink" turns it pink. */
export function GoldTitle({
  as: Element = "span",
  text,
  className = "",
  children,
  ...rest
}: GoldTitleProps): ReactNode {
  return (
    <Element className={`qm-gold-title ${className}`} data-text={text} {...rest}>
      {text}
      {children}
    </Element>
  );
}
