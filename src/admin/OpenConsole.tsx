/*
 * Lays out the management console around one desk, the store that every panel here receives or is
 * fed from. The player list and the player card stay in place on every tab, while the picked tab
 * decides which other panels stand around the card. The tab is local state; level, players, errors
 * and the notice come from the desk, so a change there redraws the page.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useId, useState } from "react";
import { useStore } from "../core/store";
import { Button } from "../shell/kit/Button";
import { Bar, Message } from "../shell/kit/Card";
import { GoldTitle } from "../shell/kit/GoldTitle";
import { Tabs } from "../shell/kit/Tabs";
import { AccessList } from "./access/AccessList";
import { clearNotice, type Desk, type Notice } from "./desk/desk";
import { CosmeticsTab } from "./grants/CosmeticsTab";
import { GrantCard } from "./grants/GrantCard";
import { AuditLog } from "./logs/AuditLog";
import { DiamondLedger } from "./logs/DiamondLedger";
import styles from "./OpenConsole.module.css";
import { PlayerCard } from "./players/PlayerCard";
import { PlayerList } from "./players/PlayerList";
import { Totals } from "./players/Totals";
import { ROLE_LABELS, type StaffTab, tabsFor } from "./roles";
import { ShopSalesTab } from "./sales/ShopSalesTab";
import { Rules } from "./staff/Rules";
import { StaffManagement } from "./staff/StaffManagement";

/** Below the part that scrolls, so that it is in sight on every tab. */
function NoticeLine({ notice }: { notice: Notice | null }): ReactNode {
  // Without a notice the message is still rendered, empty and in the info tone. Progress is
  // compared with undefined because 0 is a real value: a job that has just begun shows an empty
  // bar.
  return (
    <footer className={styles.notice}>
      <Message tone={notice?.tone ?? "info"}>{notice?.lines.join("\n")}</Message>
      {notice?.progress !== undefined && (
        <Bar value={notice.progress} label="Progress" className={styles.bar} />
      )}
    </footer>
  );
}

/** The console as staff see it. */
export function OpenConsole({ desk, email }: { desk: Desk; email?: string }): ReactNode {
  const { level, listError, players, notice } = useStore(desk);
  const [tab, setTab] = useState<StaffTab>("DASHBOARD");
  const navigate = useNavigate();
  // Ties the tabs to the panel they control: the same id goes to Tabs and to the tabpanel element.
  const panelId = useId();
  // True if the current tab is among those named, so a panel can belong to several. On DIAMONDS,
  // for example, the grant card, the ledger and the audit log all show, and the log gets
  // ofSelected as false; on PLAYERS it gets true.
  const on = (...tabs: StaffTab[]): boolean => tabs.includes(tab);

  // The notice goes first, so that the result of an action on one tab does not stand under the
  // next.
  function pickTab(next: StaffTab): void {
    clearNotice(desk);
    setTab(next);
  }

  // Each condition below keeps its own place among the children. A panel shared by two tabs
  // therefore keeps its state when switching between them, while the two access lists are separate
  // instances and never share their ticks.
  return (
    <>
      <div className={styles.scroller}>
        <div className={styles.console}>
          <header className={styles.header}>
            <GoldTitle as="h1" text="QUILLMOOR MANAGEMENT" className={styles.title} />
            <p className={styles.viewer}>
              <b>{ROLE_LABELS[level]}</b> {email}
            </p>
            <Button kind="plain" size="small" onClick={() => navigate({ to: "/" })}>
              BACK TO GAME
            </Button>
          </header>
          {listError && <Message>{listError}</Message>}
          <Tabs
            label="Sections"
            value={tab}
            options={tabsFor(level).map((id) => ({ id, label: id }))}
            onPick={pickTab}
            panelId={panelId}
            className={styles.tabs}
          />
          <main className={styles.columns}>
            <PlayerList desk={desk} />
            <div id={panelId} role="tabpanel" aria-label={tab} className={styles.panels}>
              {on("SHOP SALES") && <ShopSalesTab desk={desk} />}
              {on("DASHBOARD") && <Totals players={players} />}
              <PlayerCard desk={desk} />
              {on("DASHBOARD", "REWARDS", "DIAMONDS") && <GrantCard desk={desk} />}
              {on("DIAMONDS") && <DiamondLedger desk={desk} />}
              {on("COSMETICS") && <CosmeticsTab desk={desk} />}
              {on("MAPS") && <AccessList desk={desk} kind="io" />}
              {on("CAMPAIGN") && <AccessList desk={desk} kind="campaign" />}
              {on("PLAYERS", "DIAMONDS", "AUDIT LOG") && <AuditLog desk={desk} ofSelected={on("PLAYERS")} />}
              {on("ADMIN MANAGEMENT") && <StaffManagement desk={desk} />}
              {on("SETTINGS") && <Rules />}
            </div>
          </main>
        </div>
      </div>
      <NoticeLine notice={notice} />
    </>
  );
}
