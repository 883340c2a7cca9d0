/*
 * Shows the lobby before a heroes match: the two sides, the state of the running round, the record
 * and the button to enter. The session decides what is asked for and shown; the hint to sign in
 * replaces the button only once the session is ready and has no user. The round's state lives in
 * the pills, which pass a former round's verdict up to the page. There it takes the place of the
 * subtitle.
 */
import { useNavigate } from "@tanstack/react-router";
import { type ReactNode, useEffect, useState } from "react";
import { saveLook } from "../../../data/catalogue/look";
import { loadSave } from "../../../data/player/save";
import type { CharacterLook } from "../../../data/types";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import type { Team } from "../../../online/rooms/teams";
import { HEROES } from "../../../online/worlds/heroes";
import type { HeroesRoundResult } from "../../../online/worlds/heroesCalls";
import { useHeroesBest, useHeroesMatch } from "../../../online/worlds/heroesPhase";
import { useSession } from "../../../shell/gate/session";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Page } from "../../../shell/kit/Page";
import { CharacterPreview } from "../../../shell/portraits/CharacterPreview";
import { formatClock } from "../../../shell/results/formatClock";
import { useOwed } from "../../owed/useOwed";
import { readPaidRound, tellFormer } from "../match/settle";
import styles from "./HeroesLobbyPage.module.css";
import { HeroesLobbyScene } from "./HeroesLobbyScene";
import { RecordCard } from "./RecordCard";

type Figure = Partial<CharacterLook>;

/**
 * The order matters, since the second figure stands in the middle as the leader.
 */
const RED_ARMY: Figure[] = [{ species: "dog" }, { species: "kid" }, { species: "panda" }];

/** The waiting room of DAZIDA DE: who fights whom, where the round stands, the record, and the way in. */
function HeroesLobbyPage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const { user, ready } = useSession();
  useOwed(user?.id);
  const best = useHeroesBest(user?.id ?? null);
  // Read once when the page opens. A render must not load the save again, and a look changed
  // elsewhere shows up on the next visit.
  const [ownLook] = useState(() => saveLook(loadSave()));
  // Stays null until the pills have read a verdict, and the usual subtitle is shown meanwhile.
  const [former, setFormer] = useState<HeroesRoundResult | null>(null);
  return (
    <Page title={t("heroes.title")} backdrop={<HeroesLobbyScene />} className={styles.body}>
      <p className={styles.sub}>{tellFormer(former, t) ?? t("heroes.sub")}</p>
      <div className={styles.cards}>
        <section className={styles.arena}>
          <div className={styles.sides}>
            <Side team={HEROES.teams.blue} figures={[{ species: "kid" }, ownLook, { species: "cat" }]}>
              💙 {t("heroes.sideBlue")}
            </Side>
            <b aria-hidden className={styles.versus}>
              VS
            </b>
            <Side team={HEROES.teams.red} figures={RED_ARMY}>
              ❤️ {t("heroes.sideRed")}
            </Side>
          </div>
          <RoundPills userId={user?.id} onPaidRound={setFormer} />
          {ready && !user ? (
            <p className={styles.locked}>
              <Icon name="lock" className={styles.icon} />
              {t("heroes.signIn")}
            </p>
          ) : (
            <Button
              kind="go"
              size="large"
              wide
              className={styles.enter}
              onClick={() => navigate({ to: "/heroes" })}
            >
              ⚔️ {t("heroes.enter")}
            </Button>
          )}
        </section>
        <RecordCard best={ready ? best : null} />
      </div>
    </Page>
  );
}

/**
 * One team's three figures above its name. The previews are hidden from screen readers, which get
 * the text alone.
 */
function Side({
  team,
  figures,
  children,
}: {
  team: Team;
  figures: Figure[];
  children: ReactNode;
}): ReactNode {
  const { base, light } = team;
  // Takes exactly three figures: a fourth would be dropped. The team's colors come after the
  // spread, so they win over those of the figure, and the player's own look appears in the blue of
  // its side. Nothing is animated here.
  const [left, middle, right] = figures.map((figure) => ({
    ...figure,
    base,
    light,
    size: 120,
    scale: 1.35,
    animate: false,
  }));
  return (
    <div className={styles.side}>
      <div aria-hidden className={styles.figures}>
        <span>
          <CharacterPreview {...left} grounded />
        </span>
        <span className={styles.leader}>
          <CharacterPreview {...middle} grounded />
        </span>
        <span>
          <CharacterPreview {...right} grounded />
        </span>
      </div>
      <p>{children}</p>
    </div>
  );
}

interface RoundPillsProps {
  /**
   * Undefined without a user, and then no paid round is read.
   */
  userId: string | undefined;
  /** Called with the verdict of a round whose card the player may have missed. */
  onPaidRound(verdict: HeroesRoundResult | null): void;
}

/** A component of its own, so that the round's clock doesn't render the whole page. */
function RoundPills({ userId, onPaidRound }: RoundPillsProps): ReactNode {
  const { t } = useI18n();
  // The clock's ticks render this component again and again, which is why its state must not move
  // up into the page.
  const { humans, phase, remaining, paidRound } = useHeroesMatch(userId !== undefined, false);
  // Runs again when any of the three changes, so `onPaidRound` must keep its identity. The page
  // passes a state setter, which does. A function written inline would be new after each render of
  // the page, and since a verdict renders the page, the same round could be read over and over.
  useEffect(() => {
    if (userId && paidRound) void readPaidRound(userId, paidRound).then(onPaidRound);
  }, [userId, paidRound, onPaidRound]);
  const playing = phase === "playing";
  // Only a running round has time left to show. While players are awaited, the clock shows the
  // full length of a round, and in the results it isn't shown at all. It is isolated as left to
  // right so that minutes and seconds keep their order in Hebrew.
  const clock = isolateLtr(formatClock(playing ? remaining : HEROES.roundSeconds));
  return (
    <ul className={styles.pills}>
      <li>
        <i className={styles.live} />
        {humans === 1 ? t("heroes.fightingOne") : t("heroes.fighting", { n: humans })}
      </li>
      <li>
        <Icon name="clock" className={styles.icon} />
        {phase === "results"
          ? t("heroes.roundOver")
          : `${t(playing ? "heroes.inProgress" : "heroes.waitingPlayers")} · ${clock}`}
      </li>
    </ul>
  );
}

export { HeroesLobbyPage as component };
