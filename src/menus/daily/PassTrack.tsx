/*
 * Draws the tiers of the pass as a track that scrolls sideways, with a free and a gold reward in
 * each. On mounting it brings the reached tier into view, starts watching the scroll position to
 * show or hide the two paging buttons, and then nudges the track once as a hint. All the scrolling
 * goes through helpers that measure distance from the starting edge, so the same code works in
 * both writing directions.
 */
import { type ReactNode, useEffect, useRef, useState } from "react";
import { clamp } from "../../core/numbers";
import type { ColorPassState, PassTier } from "../../data/player/colorPass";
import type { PlayerSave } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { IconButton } from "../../shell/kit/Button";
import { prefersReducedMotion } from "../../shell/reducedMotion";
import styles from "./PassTrack.module.css";
import { CollectedMark, RewardView } from "./RewardView";
import { ownsReward } from "./rewards";
import { watchScrolling } from "./watchScrolling";

/**
 * Scroll positions can be fractions while the widths are rounded, so the end of the track may
 * never measure exactly zero.
 */
const EDGE_SLACK_PX = 2;
const MIN_STEP_PX = 120;
/**
 * The hint waits `afterMs`, moves by `px` and returns after `backMs`. With less than `minRoomPx`
 * left to scroll it is dropped.
 */
const NUDGE = { afterMs: 700, backMs: 480, px: 48, minRoomPx: 40 };

// Scroll positions are negative from right to left.
const roomBefore = (track: Element): number => Math.abs(track.scrollLeft);
/**
 * For a track 1000 wide in a window of 400, a position of 150 or -150 means 150 before and 450
 * after.
 */
const roomAfter = (track: Element): number => track.scrollWidth - track.clientWidth - roomBefore(track);
const towardEnd = (track: Element): number => (getComputedStyle(track).direction === "rtl" ? -1 : 1);

/** Shows once that the track can be scrolled. Returns its cancellation. */
function nudge(track: Element): () => void {
  // One variable holds first the wait and then the way back, so the cancellation stops whichever
  // is pending.
  let timer = setTimeout(() => {
    if (roomAfter(track) < NUDGE.minRoomPx) return;
    // Read before the move, so the track returns to where it was and not to a point along the
    // smooth scroll.
    const left = track.scrollLeft;
    track.scrollBy({ left: NUDGE.px * towardEnd(track), behavior: "smooth" });
    timer = setTimeout(() => track.scrollTo({ left, behavior: "smooth" }), NUDGE.backMs);
  }, NUDGE.afterMs);
  return () => clearTimeout(timer);
}

interface PassTrackProps {
  pass: ColorPassState;
  save: PlayerSave;
}

/** The tiers side by side, scrolled to the one reached. */
export function PassTrack({ pass, save }: PassTrackProps): ReactNode {
  const { t } = useI18n();
  const list = useRef<HTMLOListElement>(null);
  const [before, setBefore] = useState(false);
  const [after, setAfter] = useState(false);
  // A player at tier 0 is shown the first tier, and one beyond the last tier the last.
  const shown = clamp(pass.tier, 1, pass.tiers);

  // Tiers count from 1 and children from 0, hence the subtraction. It runs again when the tier
  // changes; `nearest` avoids needless vertical movement of the panel.
  useEffect(() => {
    list.current!.children[shown - 1]?.scrollIntoView({ inline: "center", block: "nearest" });
  }, [shown]);

  // What `watchScrolling` returns becomes the effect's cleanup, so the watch ends with the
  // component.
  useEffect(() => {
    const track = list.current!;
    return watchScrolling(track, () => {
      setBefore(roomBefore(track) > EDGE_SLACK_PX);
      setAfter(roomAfter(track) > EDGE_SLACK_PX);
    });
  }, []);

  // Players who ask for less motion get no nudge, and then there is nothing to clean up.
  useEffect(() => {
    if (!prefersReducedMotion()) return nudge(list.current!);
  }, []);

  function page(direction: 1 | -1): void {
    const track = list.current!;
    // Three quarters of the window keeps some tiers in sight as a bearing: 400 px wide moves by
    // 300. At 140 px that would be 105, so the minimum of 120 applies.
    const step = Math.max(MIN_STEP_PX, 0.75 * track.clientWidth);
    // `direction` is 1 toward later tiers in either writing direction; `towardEnd` flips the sign
    // where scrolling runs negative.
    track.scrollBy({ left: direction * step * towardEnd(track), behavior: "smooth" });
  }

  return (
    <div className={styles.lanes}>
      <div className={styles.labels}>
        <strong className={styles.free}>{t("pass.free")}</strong>
        <strong className={styles.gold}>{t("pass.gold")}</strong>
      </div>
      <div className={styles.window}>
        {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll what has the focus */}
        <ol ref={list} tabIndex={0} className={styles.track} data-before={before} data-after={after}>
          {pass.rewards.map((tier) => (
            <li key={tier.tier} aria-label={t("pass.tier", { n: tier.tier })}>
              <span
                className={styles.number}
                data-reached={tier.tier <= pass.tier}
                data-next={tier.tier === pass.tier + 1}
              >
                {tier.tier}
              </span>
              <Cell pass={pass} save={save} tier={tier} lane="free" />
              <Cell pass={pass} save={save} tier={tier} lane="gold" />
            </li>
          ))}
        </ol>
        {before && (
          <IconButton
            data-quick
            icon="back"
            size="small"
            label={t("pass.prev")}
            className={styles.earlier}
            onClick={() => page(-1)}
          />
        )}
        {after && (
          <IconButton
            data-quick
            icon="next"
            size="small"
            label={t("pass.next")}
            className={styles.further}
            onClick={() => page(1)}
          />
        )}
      </div>
    </div>
  );
}

function Cell({
  pass,
  save,
  tier,
  lane,
}: PassTrackProps & { tier: PassTier; lane: "free" | "gold" }): ReactNode {
  const reward = tier[lane];
  // The lane picks the list, `claimed_free` or `claimed_gold`, so each lane of a tier is marked on
  // its own.
  const got = pass[`claimed_${lane}`].includes(tier.tier);
  // At tier 4 an uncollected reward of tier 4 is ready and one of tier 5 is ahead. A collected one
  // counts as got before the tiers are compared.
  const status = got ? "got" : tier.tier <= pass.tier ? "ready" : "ahead";
  return (
    <div className={`${styles.cell} ${styles[lane]}`} data-status={status}>
      <RewardView reward={reward} owned={ownsReward(save, reward)} dupe={pass.duplicate_coins} />
      {got && <CollectedMark />}
    </div>
  );
}
