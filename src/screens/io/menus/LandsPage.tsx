/*
 * Gives the classic page and the campaign page their common layout and the parts they fill it
 * with. Those pages own the data and the selection: LandsPage hands the lands to AonWorld, a click
 * there goes back up through onSelect, and the page returns the chosen land in a LandCard among
 * the children. The card takes its words from the mode's dictionary by the land's state and
 * holder. QuickButton stands apart from the selection and only calls its onClick.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Card } from "../../../shell/kit/Card";
import { GoldTitle } from "../../../shell/kit/GoldTitle";
import { WorldPicture } from "../../WorldPicture";
import { AonWorld, LookPortrait } from "./AonWorld";
import styles from "./LandsPage.module.css";
import type { LandView } from "./lands";

interface LandsPageProps {
  title: string;
  subtitle: string;
  /** Below the subtitle. */
  head: ReactNode;
  /**
   * May be empty, as before the campaign's first answer. The map is then left out, while the head
   * and the children still show.
   */
  lands: readonly LandView[];
  selected: string | undefined;
  onSelect(id: string): void;
  /** The selected land's card, and what follows it. */
  children: ReactNode;
}

/** A map of lands in the sea, between its heading and the card of the selected one. */
export function LandsPage({ title, subtitle, head, children, ...map }: LandsPageProps): ReactNode {
  // `map` holds the props not named above: lands, selected and onSelect, which are what AonWorld
  // takes. A new prop of this page has to be named there, or it goes on to AonWorld too.
  const { t } = useI18n();
  const navigate = useNavigate();
  return (
    <main className={styles.page}>
      <header className={styles.head}>
        <nav>
          <Button kind="plain" size="small" icon="back" onClick={() => navigate({ to: "/io" })}>
            IO
          </Button>
          <Button kind="plain" size="small" onClick={() => navigate({ to: "/" })}>
            {t("common.backToMenu")}
          </Button>
        </nav>
        <GoldTitle as="h1" text={title} className={styles.title} />
        <p>{subtitle}</p>
        {head}
      </header>
      <div className={styles.sea}>{map.lands.length > 0 && <AonWorld {...map} />}</div>
      <div className={styles.side}>{children}</div>
    </main>
  );
}

interface LandCardProps {
  land: LandView;
  /** The dictionary in which the mode has its words for a land. */
  texts: "cio" | "aoncamp";
  /**
   * Its line is left out if there is none.
   */
  kicker?: string;
  /** What opens the land, while it is locked. */
  lockedHint: string;
  /**
   * Can't be called for a locked land, because the card then has no button.
   */
  onEnter(): void;
}

export function LandCard({ land, texts, kicker, lockedHint, onEnter }: LandCardProps): ReactNode {
  const { t } = useI18n();
  const { id, stage, name, state, holder } = land;
  // The other three states all get the button, so a land already won can be entered again.
  const locked = state === "locked";
  // Completes a key in the mode's dictionary: for "cio" it is cio.keepIt if this player holds the
  // land, cio.takeIt if another does and cio.free if nobody does. Both dictionaries need all
  // three, besides yours, holds and enter. A locked land shows lockedHint in its place.
  const hint = holder ? (holder.me ? "keepIt" : "takeIt") : "free";
  // The card stays in place while its land changes, so the polite live region lets a screen reader
  // tell of the new land after a pick on the map. A holder without a stored look gets the crown
  // and the name, but no portrait.
  return (
    <Card as="section" className={styles.card}>
      <div className={styles.picture}>
        <WorldPicture worldId={id} />
        {holder?.look && <LookPortrait look={holder.look} />}
      </div>
      <div className={styles.about} aria-live="polite">
        {kicker && <small>{kicker}</small>}
        <h2>
          {stage} · {name}
        </h2>
        {holder && (
          <p className={styles.holder}>
            <Icon name="crown" />
            {holder.me ? t(`${texts}.yours`) : t(`${texts}.holds`, { name: isolateLtr(holder.name) })}
          </p>
        )}
        <p>{locked ? lockedHint : t(`${texts}.${hint}`)}</p>
      </div>
      {!locked && (
        <Button kind="go" size="small" icon="play" className={styles.enter} onClick={onEnter}>
          {t(`${texts}.enter`)}
        </Button>
      )}
    </Card>
  );
}

interface QuickButtonProps {
  icon: "play" | "bolt";
  title: string;
  line: string;
  /** At its far end. */
  end?: ReactNode;
  onClick(): void;
}

/** The way into a world without choosing one. */
export function QuickButton({ icon, title, line, end, onClick }: QuickButtonProps): ReactNode {
  return (
    <button type="button" className={styles.quick} onClick={onClick}>
      <Icon name={icon} />
      <span>
        <strong>{title}</strong>
        <small>{line}</small>
      </span>
      {end}
    </button>
  );
}
