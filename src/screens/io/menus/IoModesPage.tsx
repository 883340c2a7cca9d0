/*
 * Leads to the classic lands or to the campaign through two large banners, each with a live count
 * and the number of its maps or stages. The classic count adds up many worlds, while the other one
 * is for a single open world. The campaign's banner also shows the player's progress from the
 * server. Until that answer comes, and for a player who isn't signed in, local numbers and a
 * progress of 0 fill the page.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { AON_CONFIG } from "../../../core/tuning";
import { AON_FAN_WORLDS, CLASSIC_FAN_WORLDS, IO_WORLD_IDS } from "../../../data/campaign/ioWorlds";
import { useI18n } from "../../../i18n/I18nProvider";
import { useIoPresence } from "../../../online/presenceCounts";
import { fetchAonCampaign } from "../../../online/worlds/winners";
import { WorldPreview } from "../../../render2d/previews/WorldPreview";
import { BeachBackdrop } from "../../../shell/beach/BeachBackdrop";
import { useSession } from "../../../shell/gate/session";
import { Icon, type IconName } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Bar, Chip } from "../../../shell/kit/Card";
import { GoldTitle } from "../../../shell/kit/GoldTitle";
import { useOwed } from "../../owed/useOwed";
import styles from "./IoModesPage.module.css";
import { LiveChip } from "./LiveChip";
import { useWinners } from "./useWinners";

/** The bar shows a beginning before the first win too. */
const LEAST_PROGRESS = 0.04;

/** The door to the two kinds of open worlds. */
function IoModesPage(): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  const { user } = useSession();
  useOwed(user?.id);
  // Counts of 2, 0 and 3 give 5. The sum starts at 0, so it also works before any count has come.
  const classicLive = Object.values(useIoPresence(IO_WORLD_IDS)).reduce((sum, count) => sum + count, 0);
  const aonLive = useIoPresence([AON_CONFIG.world], AON_CONFIG.channelFor)[AON_CONFIG.world] ?? 0;
  // No subscription is passed, so a win while the page is open doesn't cause another read. A
  // failed read is still retried.
  const { reply: campaign } = useWinners(user?.id, fetchAonCampaign);
  // The local list stands in until the server answers, so this number may change then. It includes
  // worlds that this version doesn't know, which AonCampaignPage leaves out of its total.
  const stages = (campaign?.worlds ?? IO_WORLD_IDS).length;
  const cleared = campaign?.max_cleared ?? 0;
  // The test for all stages must come first, because a finished campaign has `cleared` above 0
  // too. With 21 stages, 0 gives "start", 5 gives "progress" with n = 6, the stage to play next,
  // and 21 gives "allWon".
  const progress = cleared >= stages ? "modes.allWon" : cleared > 0 ? "modes.progress" : "modes.start";

  // With 21 stages the bar stands at 0.04 before the first win and at 1 / 21, about 0.048, after
  // it. With more than 25 stages the first win alone wouldn't move it.
  return (
    <main className={styles.page}>
      <BeachBackdrop />
      <div className={styles.body}>
        <Button
          kind="plain"
          size="small"
          icon="back"
          className={styles.back}
          onClick={() => navigate({ to: "/" })}
        >
          {t("common.backToMenu")}
        </Button>
        <header className={styles.head}>
          <Chip>{t("modes.kicker")}</Chip>
          <GoldTitle as="h1" text="IO" className={styles.title} />
        </header>
        <div className={styles.banners}>
          <ModeBanner
            to="/io/classic"
            title={t("modes.classicTitle")}
            line={t("modes.classicSub")}
            size={t("modes.maps", { n: IO_WORLD_IDS.length })}
            fan={CLASSIC_FAN_WORLDS}
            live={classicLive}
          />
          <ModeBanner
            to="/aon-campaign"
            title={t("modes.aonTitle")}
            line={t("modes.aonSub")}
            size={t("modes.stages", { n: stages })}
            sizeIcon="crown"
            fan={AON_FAN_WORLDS}
            live={aonLive}
            className={styles.fiery}
          >
            <Bar value={Math.max(LEAST_PROGRESS, cleared / stages)} color="var(--gold)" />
            <small>{t(progress, { n: cleared + 1, total: stages })}</small>
          </ModeBanner>
        </div>
      </div>
    </main>
  );
}

interface ModeBannerProps {
  /**
   * Both routes take no params, so the path alone is enough for navigate.
   */
  to: "/io/classic" | "/aon-campaign";
  title: string;
  line: string;
  /** How many worlds it has. */
  size: string;
  sizeIcon?: IconName;
  /** Ids of the worlds in its picture. */
  fan: readonly string[];
  live: number;
  /**
   * Defaults to an empty string, since undefined would end up as a word in the class attribute.
   */
  className?: string;
  /**
   * Shown below the line of text, inside the banner's button, so it must hold nothing that can be
   * clicked on its own.
   */
  children?: ReactNode;
}

/**
 * The whole banner is one button, so a click on its picture or badges follows `to` as well. The
 * ids in `fan` serve as keys and must not repeat.
 */
function ModeBanner({
  to,
  title,
  line,
  size,
  sizeIcon,
  fan,
  live,
  className = "",
  children,
}: ModeBannerProps): ReactNode {
  const navigate = useNavigate();
  return (
    <button type="button" className={`${styles.banner} ${className}`} onClick={() => navigate({ to })}>
      <span className={styles.fan}>
        {fan.map((id) => (
          <span key={id}>
            <WorldPreview worldId={id} />
          </span>
        ))}
      </span>
      <span className={styles.badges}>
        <LiveChip count={live} />
        <Chip icon={sizeIcon}>{size}</Chip>
      </span>
      <span className={styles.words}>
        <strong>{title}</strong>
        <span>{line}</span>
        {children}
      </span>
      <span className={styles.go}>
        <Icon name="play" />
      </span>
    </button>
  );
}

export { IoModesPage as component };
