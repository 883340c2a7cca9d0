/*
 * Draws the overlay of a running match: stage, clock and monster count, the objective, the team
 * list, and the panels for players who are down. BossRushHud reads the run afresh on each HUD tick
 * and hands it to the parts below, which keep no copy of game state. Changes made to the run in
 * place therefore show up without a notice to React. The shared Hud lays out figures, banner and
 * team list, while the revive strip and the down panel sit in a foot of their own.
 */
import { type ReactNode, useEffect, useRef } from "react";
import { canvasRatio } from "../../../core/pixelRatio";
import { useI18n } from "../../../i18n/I18nProvider";
import banner from "../../../screens/hud/Banner.module.css";
import { Hud } from "../../../screens/hud/Hud";
import board from "../../../screens/hud/Leaderboard.module.css";
import { Icon } from "../../../shell/icons/Icon";
import { useHudTick } from "../../../shell/kit/hudTick";
import { LtrText } from "../../../shell/kit/LtrText";
import { formatClock } from "../../../shell/results/formatClock";
import { drawMonsterPortrait } from "../../art/monsterArt";
import { elapsedSince } from "../../elapsed";
import { BOSS_RUSH_STAGE_COUNT, stagePlan } from "../../monsters/stagePlans";
import { stageObjective } from "../objective";
import { memberName, type Run } from "../state";
import styles from "./BossRushHud.module.css";
import { DownPanel, SpectatorBar } from "./DownPanel";
import { ReviveStrip } from "./ReviveStrip";

interface BossRushHudProps {
  run: Run;
  onDash(): void;
  onLeave(): void;
}

/** Figures, team and buttons over a run. It renders by itself, ten times a second. */
export function BossRushHud({ run, onDash, onLeave }: BossRushHudProps): ReactNode {
  // This tick is what keeps the whole overlay fresh. The run is mutated in place, so without it
  // the clock, counts and names would stand still until a parent renders.
  useHudTick();
  const { t } = useI18n();
  // A plain get() without a subscription is enough here, since the next tick reads the view again.
  const { fall, end, countIn } = run.view.get();
  // The down panel and the dimming stay away during a count-in and after an end, when other cards
  // have the screen.
  const waits = fall !== null && !end && countIn === null;
  // Dashing goes by `fall` alone, not by `waits`: a player who is down gets no dash button even
  // while the panel is hidden.
  return (
    <>
      {waits && <div className={styles.dim} />}
      <Hud
        match={run.match}
        stats={<Figures run={run} />}
        banner={countIn === null && <Objective run={run} />}
        board={<Roster run={run} />}
        exitLabel={t("br.leave")}
        onDash={fall ? undefined : onDash}
        onExit={onLeave}
      />
      <div className={styles.foot}>
        {!end && <ReviveStrip run={run} />}
        {waits && (
          <DownPanel fall={fall}>
            <SpectatorBar match={run.match} />
          </DownPanel>
        )}
      </div>
    </>
  );
}

function Figures({ run: { stage, summary, match, monsters } }: { run: Run }): ReactNode {
  const { t } = useI18n();
  // The list also holds inactive monsters, so its length would be too high: 12 entries with 3
  // active must read as 3.
  const count = monsters.monsters.filter(({ active }) => active).length;
  // The clock counts from the stage start in the server's summary, so it jumps to the new stage
  // when that news arrives. The slowed mark looks at entities[0], the local player, and not at the
  // mate being watched.
  return (
    <div className={styles.figures}>
      <span role="img" aria-label={t("br.stageOf", { n: stage, total: BOSS_RUSH_STAGE_COUNT })}>
        <Icon name="map" className={styles.icon} />
        <LtrText>
          {stage}
          <small>/{BOSS_RUSH_STAGE_COUNT}</small>
        </LtrText>
      </span>
      <span>
        <Icon name="clock" className={styles.icon} />
        <LtrText>{formatClock(elapsedSince(summary.stageStartedAt))}</LtrText>
      </span>
      <span role="img" aria-label={t("br.hud.monsters", { n: count })}>
        <MonsterCountIcon />
        {count}
        {match.entities[0].slowT > 0 && <b className={styles.slowed}>≈</b>}
      </span>
    </div>
  );
}

const ICON_SIZE = 20;

function MonsterCountIcon(): ReactNode {
  const canvas = useRef<HTMLCanvasElement>(null);
  // Drawn once per mount, as the empty list says; the HUD renders far too often to repaint an
  // unchanging icon each time.
  useEffect(() => {
    const ctx = canvas.current?.getContext("2d");
    if (!ctx) return;
    // With a ratio of 2 the canvas gets 40 by 40 pixels but is shown at 20 by 20. Size comes
    // before scale, because setting a canvas's width or height resets its transform. After the
    // scale, the shift of 9 is in CSS pixels, which makes 18 real ones.
    const ratio = canvasRatio();
    ctx.canvas.width = ctx.canvas.height = ICON_SIZE * ratio;
    ctx.scale(ratio, ratio);
    ctx.translate(0, 9);
    drawMonsterPortrait(ctx, "splotch", 1, 23, 0.25, true);
  }, []);
  return <canvas ref={canvas} style={{ width: ICON_SIZE, height: ICON_SIZE }} aria-hidden />;
}

function Objective({ run }: { run: Run }): ReactNode {
  const { t } = useI18n();
  // The team size goes into the objective, so the banner can change when members come or go. Null
  // means there is nothing to show, and the banner is left out.
  const objective = stageObjective(run.match, stagePlan(run.stage), run.members.length);
  if (!objective) return null;
  const { percent, target, progress, done } = objective;
  // The share is rounded down, so 49.9 reads as 49 and a target of 50 does not look met too soon.
  // The bar takes `progress`, a fraction: 0.5 fills 50%.
  return (
    <div className={`${banner.banner} ${done ? banner.done : ""}`}>
      <small>{t("br.hud.objective")}</small>
      <strong>{t("br.hud.objectiveValue", { percent: Math.floor(percent), target })}</strong>
      <span className={banner.progress}>
        <span className={banner.fill} style={{ width: `${Math.round(progress * 100)}%` }} />
      </span>
    </div>
  );
}

function Roster({ run }: { run: Run }): ReactNode {
  const { t } = useI18n();
  return (
    <ol className={board.board} aria-label={t("br.hud.team")}>
      {run.members.map((member, index) => {
        // The player's own fall is known here before the server tells of it.
        const down = member.userId === run.userId ? run.view.get().fall !== null : member.downed;
        // The number is the place in run.members plus one, and ReviveStrip puts the same number on
        // its buttons. Sorting or filtering the list here would break that match.
        return (
          <li key={member.userId} className={down ? styles.down : ""}>
            <b className={board.place} style={{ background: down ? "#d64550" : "#2fbf71" }}>
              {index + 1}
            </b>
            <bdi className={board.name}>{memberName(run, member)}</bdi>
          </li>
        );
      })}
    </ol>
  );
}
