import type { ComponentProps, ReactNode } from "react";
import { Tabs } from "../../shell/kit/Tabs";
import styles from "./ShopTabs.module.css";

/** More tabs than a phone has room for in one row. */
export function ShopTabs<Id extends string>(props: ComponentProps<typeof Tabs<Id>>): ReactNode {
  return <Tabs {...props} className={styles.tabs} />;
}
