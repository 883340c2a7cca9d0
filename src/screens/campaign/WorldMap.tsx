/*
 * Draws the chosen world: its title with the stars won, the ground, the road with its flags and,
 * if the world is closed, a cloud over it. The road, the flags and the player's marker share one
 * list of points, which keeps them lined up. Level clicks go out through onSelect; swipes and the
 * side buttons go out through onTurn. The caller owns both choices and hands them back as props.
 */
import { type CSSProperties, type PointerEvent, type ReactNode, useRef } from "react";
import { worldName } from "../../data/campaign/campaign";
import { CAMPAIGN_WORLDS, type CampaignWorld } from "../../data/campaign/campaignTable";
import type { CharacterLook } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/icons/Icon";
import { LtrText } from "../../shell/kit/LtrText";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import type { Point } from "../../sim/types";
import { themeFor } from "../../sim/world/themes";
import { SharpWorldPicture, WorldPicture } from "../WorldPicture";
import { LevelFlag } from "./LevelFlag";
import { currentLevel, isWorldOpen, levelState, type Progress, starsOf } from "./opening";
import { type MapLayout, roadPath, roadPoints, swipedWorlds } from "./road";
import styles from "./WorldMap.module.css";

interface WorldMapProps {
  /**
   * Has to be the very object from CAMPAIGN_WORLDS, because its number is found by identity; a
   * copy would give index -1.
   */
  world: CampaignWorld;
  layout: MapLayout;
  progress: Progress;
  /** Index of the level on the card. */
  selected: number;
  /** Why it can't be played. */
  lockText: string | null;
  /** Shows how to get to another world. */
  hint: boolean;
  look: CharacterLook;
  onSelect(index: number): void;
  /** Turns to a neighbouring world: 1 goes on, -1 goes back. */
  onTurn(worlds: -1 | 1): void;
}

/** One world with its road, its five levels and the player. */
export function WorldMap({
  world,
  layout,
  progress,
  selected,
  lockText,
  hint,
  look,
  onSelect,
  onTurn,
}: WorldMapProps): ReactNode {
  const { t, dir } = useI18n();
  // Where the pointer went down, or null when no press is under way. It is a ref because a change
  // to it needs no new render.
  const pressed = useRef<Point | null>(null);
  const index = CAMPAIGN_WORLDS.indexOf(world);
  // In the order of the levels: points[i] is the place of levels[i], so a layout needs a point for
  // each level.
  const points = roadPoints(layout, dir);
  const road = roadPath(points);
  // True as well when just one level was granted; the cloud is gone then, though other flags may
  // still be locked.
  const open = isWorldOpen(world, progress);
  // When this is -1, points.at(-1) picks the last point, so the marker stands at the last flag,
  // and its arrow is left out.
  const current = currentLevel(world, progress);
  // Levels without an entry count 0, so levels with 3, 2 and no stars make 5.
  const stars = world.levels.reduce((sum, _, level) => sum + starsOf(world, level, progress), 0);
  const { ground, edge, shallow, water } = themeFor(world.id).palette;

  // Turns a press and its release into a change of world. A move from x 300 to x 220 at the same
  // height is -80 pixels: 1 world on from left to right, 1 back from right to left. Short or steep
  // moves give 0 and a release without a press gives null, so neither calls onTurn.
  function release(event: PointerEvent): void {
    const from = pressed.current;
    // Cleared at once, so that one press can't serve two releases.
    pressed.current = null;
    const worlds = from && swipedWorlds(event.clientX - from.x, event.clientY - from.y, dir);
    if (worlds) onTurn(worlds);
  }

  return (
    <div className={`${styles.frame} ${styles[layout]}`}>
      <h2 className={styles.ribbon} style={{ "--world": world.color } as CSSProperties}>
        <span>{t("cmap.world", { n: index + 1 })}</span>
        <strong>{worldName(world.id, t)}</strong>
        <span>
          <Icon name="star" className={styles.star} />
          <LtrText>{stars}/15</LtrText>
        </span>
      </h2>
      <div
        className={`${styles.map} ${open ? "" : styles.closed}`}
        style={{
          background: `radial-gradient(farthest-side, ${ground} 62%, ${edge} 64% 74%, ${shallow} 78%, ${water})`,
        }}
        onPointerDown={(event) => {
          // Client coordinates, as in release, so the difference is in CSS pixels.
          pressed.current = { x: event.clientX, y: event.clientY };
        }}
        onPointerUp={release}
        onPointerCancel={() => {
          // A cancelled pointer sends no pointerup, as when the browser takes over the touch to
          // scroll. The old start is dropped here so that a later release can't be measured from
          // it.
          pressed.current = null;
        }}
      >
        <WorldPicture key={world.id} worldId={world.id} className={styles.ground} />
        {layout === "desktop" && open && <SharpWorldPicture worldId={world.id} className={styles.ground} />}
        <div className={styles.way}>
          <svg viewBox="0 0 100 100" preserveAspectRatio="none" aria-hidden>
            <path d={road} stroke="#5d3a1e" strokeWidth={20} />
            <path d={road} stroke="#ffdf9e" strokeWidth={13} />
            <path d={road} stroke="#fffaea" strokeWidth={4} strokeDasharray="12 12" />
          </svg>
          {world.levels.map((level, i) => (
            <LevelFlag
              key={level.id}
              n={i + 1}
              level={level}
              state={levelState(world, i, progress)}
              selected={i === selected}
              at={points[i]}
              onSelect={() => onSelect(i)}
            />
          ))}
          {open && <PlayerMarker look={look} at={points.at(current)!} arrow={current >= 0} />}
        </div>
        {!open && (
          <div className={styles.cloud}>
            <CloudShape />
            <span className={styles.lock}>🔒</span>
            <p>{lockText}</p>
          </div>
        )}
        {index > 0 && <TurnButton to={-1} index={index} progress={progress} onTurn={onTurn} />}
        {index < CAMPAIGN_WORLDS.length - 1 && (
          <TurnButton to={1} index={index} progress={progress} onTurn={onTurn} />
        )}
        {hint && (
          <div className={styles.hint}>
            <span className={styles.hand} aria-hidden>
              👆
            </span>
            <p>{t("cmap.swipeHint")}</p>
          </div>
        )}
      </div>
    </div>
  );
}

/** The player's own character, beside the flag of its next level or, when all are won, of the last one. */
function PlayerMarker({ look, at, arrow }: { look: CharacterLook; at: Point; arrow: boolean }): ReactNode {
  // Takes the same percentages as the flags; the stylesheet places it by these two properties.
  return (
    <div className={styles.player} style={{ "--x": at.x, "--y": at.y } as CSSProperties}>
      {arrow && (
        <svg className={styles.arrow} viewBox="0 0 24 24" aria-hidden>
          <path d="M8 2h8v9h6L12 22 2 11h6Z" />
        </svg>
      )}
      <CharacterPreview {...look} size={64} scale={0.74} />
    </div>
  );
}

interface TurnButtonProps {
  /**
   * Added to index to find the neighbour whose lock is shown, so that neighbour must exist.
   * WorldMap sees to it by leaving the button out at either end of the list.
   */
  to: -1 | 1;
  /** Of the world on the map. */
  index: number;
  progress: Progress;
  onTurn(worlds: -1 | 1): void;
}

/** The way to a neighbouring world, at the map's side. */
function TurnButton({ to, index, progress, onTurn }: TurnButtonProps): ReactNode {
  const { t } = useI18n();
  return (
    <button
      type="button"
      data-quick
      className={`${styles.turn} ${to > 0 ? styles.next : styles.prev}`}
      aria-label={t(to > 0 ? "cmap.next" : "cmap.prev")}
      onClick={() => onTurn(to)}
    >
      <Icon name={to > 0 ? "next" : "back"} className={styles.chevron} />
      {!isWorldOpen(CAMPAIGN_WORLDS[index + to], progress) && <span className={styles.closedSign}>🔒</span>}
    </button>
  );
}

/** Centre and radius of each puff. */
const PUFFS = [
  [50, 92, 34],
  [92, 58, 42],
  [150, 46, 46],
  [210, 62, 40],
  [250, 94, 32],
  [110, 108, 38],
  [170, 112, 40],
  [214, 104, 34],
];

/**
 * Lays three copies of the same circles over each other, and their order matters. The first puff,
 * of radius 34, is drawn at 38 in ink, at 34 in pale blue and at 30 in white. Each copy covers the
 * middle of the one below, so ink is left only around the whole cloud. The white copy sits 5 units
 * higher, which leaves more blue at the bottom as shade.
 */
function CloudShape(): ReactNode {
  // The key is built from x and grown, so each puff needs an x of its own.
  const puffs = (grown: number, fill: string): ReactNode =>
    PUFFS.map(([x, y, r]) => <circle key={`${x} ${grown}`} cx={x} cy={y} r={r + grown} fill={fill} />);
  return (
    <svg viewBox="8 -8 284 168" aria-hidden>
      {puffs(4, "var(--ink)")}
      {puffs(0, "#dfeaff")}
      <g transform="translate(0 -5)">{puffs(-4, "var(--white)")}</g>
    </svg>
  );
}
