/*
 * Draws the lands as a map of hexagons whose places are percentages, so that they follow the size
 * of the map. The map is a stack of layers with one element for each land: rim and sand, then the
 * buttons, then holders, live counts and the arrow. All of them take their place from the same
 * array by index, which keeps them aligned. The selection belongs to the page: a click reports an
 * id through onSelect, and the new `selected` comes back as a prop.
 */
import { type CSSProperties, type ReactNode, useEffect, useMemo, useRef } from "react";
import { rowLook } from "../../../data/catalogue/look";
import type { WinnerLook } from "../../../online/worlds/winners";
import { Icon } from "../../../shell/icons/Icon";
import { CharacterSnapshot } from "../../../shell/portraits/CharacterSnapshot";
import { WorldPicture } from "../../WorldPicture";
import styles from "./AonWorld.module.css";
import { type LandView, placeLands } from "./lands";

interface AonWorldProps {
  lands: readonly LandView[];
  /**
   * With undefined no button is pressed and nothing is scrolled.
   */
  selected: string | undefined;
  /**
   * Called for locked lands too, whose card then tells what opens them.
   */
  onSelect(id: string): void;
}

/** Lands as an island of hexagons, with who won them last and who plays there now. */
export function AonWorld({ lands, selected, onSelect }: AonWorldProps): ReactNode {
  // Places depend on the number of lands alone, so new live counts or winners don't compute them
  // again.
  const { aspect, places } = useMemo(() => {
    const { aspect, boxes } = placeLands(lands.length);
    // The index is that of the list and not the stage: where an unknown world was left out, stage
    // 3 can have index 1.
    const places = boxes.map(({ left, top, width, height }) => ({
      left: `${left}%`,
      top: `${top}%`,
      width: `${width}%`,
      height: `${height}%`,
    }));
    return { aspect, places };
  }, [lands.length]);

  const map = useRef<HTMLDivElement>(null);
  // Runs after the render, when aria-pressed already marks the new land, so this query depends on
  // that attribute staying on the buttons. It runs on the first render as well, which brings the
  // land selected at the start into view. "nearest" moves nothing if the button is fully visible.
  useEffect(() => {
    if (selected) map.current?.querySelector("[aria-pressed=true]")?.scrollIntoView({ block: "nearest" });
  }, [selected]);

  /** One element for each land, drawn above the earlier layers. */
  const layer = (className: string, content?: (land: LandView) => ReactNode): ReactNode => (
    <div aria-hidden className={styles.layer}>
      {lands.map((land, index) => (
        <div key={land.id} className={className} style={places[index]}>
          {content?.(land)}
        </div>
      ))}
    </div>
  );

  // The cast is needed because CSSProperties has no key for a custom property such as --aspect.
  return (
    <div ref={map} className={styles.map} style={{ "--aspect": aspect } as CSSProperties}>
      {layer(styles.rim)}
      {layer(styles.sand)}
      {lands.map(({ id, stage, name, state, holder }, index) => (
        <button
          key={id}
          type="button"
          className={styles.land}
          style={places[index]}
          data-state={state}
          aria-label={[stage, name, holder?.name].filter(Boolean).join(" - ")}
          aria-pressed={id === selected}
          onClick={() => onSelect(id)}
        >
          <span className={styles.face}>
            <WorldPicture worldId={id} />
          </span>
          <b className={styles.stage}>{stage}</b>
          {state === "locked" && !holder && <Icon name="lock" className={styles.lock} />}
        </button>
      ))}
      {layer(
        styles.marks,
        ({ holder, state }) =>
          holder && (
            <>
              {holder.look && (
                <span className={`${styles.portrait} ${state === "locked" ? styles.faded : ""}`}>
                  <LookPortrait look={holder.look} />
                </span>
              )}
              <span className={`${styles.tag} ${holder.me ? styles.mine : ""}`}>
                <Icon name="crown" />
                <bdi>{holder.name}</bdi>
              </span>
            </>
          ),
      )}
      {layer(styles.marks, ({ live }) => (
        <span className={`${styles.live} ${live > 0 ? styles.lit : ""}`}>
          <i />
          {live > 0 && live}
        </span>
      ))}
      {layer(
        styles.marks,
        ({ state }) =>
          state === "next" && (
            <svg viewBox="0 0 60 56" className={styles.arrow} aria-hidden>
              <path d="M18 0h24v28h18L30 56 0 28h18Z" />
            </svg>
          ),
      )}
    </div>
  );
}

/** A winner's portrait, from the look that the server has stored. It has its largest size, and pages make it smaller. */
export function LookPortrait({ look }: { look: WinnerLook }): ReactNode {
  // The look is spread first, so the size and scale given here win over any that it might hold.
  return <CharacterSnapshot {...rowLook(look)} size={90} scale={1} />;
}
