/*
 * Shows the tutorial as a book, one page at a time, with a playing scene beside its text. The
 * index in state picks a record from the page list, and that record decides the scene, the text
 * keys and the number of points. The dots and the back and next buttons all go through one
 * function, which also notes the direction of the turn for the styles. On the last page the next
 * button gives way to one that closes the book.
 */
import { type ReactNode, useState } from "react";
import { type NamedLook, saveLook } from "../../data/catalogue/look";
import { loadSave } from "../../data/player/save";
import { useI18n } from "../../i18n/I18nProvider";
import type { TextId, TextKey } from "../../i18n/translate";
import { Button } from "../../shell/kit/Button";
import type { TutorialSceneName } from "./scenes";
import styles from "./TutorialBook.module.css";
import { TutorialScene } from "./TutorialScene";

interface TutorialPage {
  /** Names its texts: "tutorial.<key>.title", ".p1" and ".p2". */
  key: TextId<"tutorial.", ".title">;
  scene: TutorialSceneName;
  /** Some pages have one more point. */
  third?: TextKey;
}

/**
 * The array order is the reading order. Each key also serves as a React key, so it must not occur
 * twice.
 */
const TUTORIAL_PAGES: readonly TutorialPage[] = [
  { key: "move", scene: "howToPlay" },
  { key: "capture", scene: "capture" },
  { key: "trail", scene: "trailDanger" },
  { key: "eliminated", scene: "eliminated", third: "tutorial.eliminated.p3" },
  { key: "life", scene: "oneLife", third: "tutorial.life.p3" },
  { key: "box", scene: "rushBox", third: "tutorial.box.p3" },
  { key: "rewards", scene: "rewards", third: "tutorial.rewards.p3" },
  { key: "dash", scene: "dash" },
  { key: "campaign", scene: "campaign", third: "tutorial.campaign.p3" },
  { key: "io", scene: "io", third: "tutorial.io.p3" },
];

function ownLook(): NamedLook {
  const save = loadSave();
  return { ...saveLook(save), name: save.username };
}

/** A picture book whose photographs are scenes of the real game, played by the reader's own character. */
export function TutorialBook({ onClose }: { onClose(): void }): ReactNode {
  const { t } = useI18n();
  // Read once, on the first render. TutorialScene starts again whenever it gets a new look object,
  // so calling ownLook on every render would restart the scene at each one.
  const [look] = useState(ownLook);
  const [{ index, turn }, setPlace] = useState({ index: 0, turn: "none" });
  const { key, scene, third } = TUTORIAL_PAGES[index];
  // The page "life" gives tutorial.life.p1 and tutorial.life.p2, and its third point then adds
  // tutorial.life.p3.
  const points: TextKey[] = [`tutorial.${key}.p1`, `tutorial.${key}.p2`];
  if (third) points.push(third);
  const isLast = index === TUTORIAL_PAGES.length - 1;

  // Pressing the dot of the open page changes nothing. From index 2, the dot for index 4 turns
  // forward and the one for 0 backward. There is no range check here: the back button is disabled
  // at 0, and the last page has no next button.
  function turnTo(next: number): void {
    if (next !== index) setPlace({ index: next, turn: next > index ? "forward" : "backward" });
  }

  // The photo and the article carry the page's key, so React replaces both on a turn. The old
  // scene's effect is cleaned up before the new one starts, which matters because all scenes step
  // one shared match.
  return (
    <div className={styles.book} data-turn={turn}>
      <div className={styles.picturePage}>
        <div key={key} className={styles.photo}>
          <TutorialScene scene={scene} look={look} />
        </div>
      </div>
      <div className={styles.textPage}>
        <span className={styles.ribbon} />
        <article key={key} className={styles.text}>
          <p className={styles.kicker}>
            {t("tutorial.pageOf", { n: index + 1, total: TUTORIAL_PAGES.length })}
          </p>
          <h2 className={styles.title}>{t(`tutorial.${key}.title`)}</h2>
          <ol className={styles.points}>
            {points.map((point, n) => (
              <li key={point}>
                <span className={styles.number}>{n + 1}</span>
                {t(point)}
              </li>
            ))}
          </ol>
        </article>
        <nav data-quick className={styles.dots} aria-label={t("tutorial.pages")}>
          {TUTORIAL_PAGES.map((page, n) => (
            <button
              key={page.key}
              type="button"
              aria-label={t("tutorial.goPage", { n: n + 1 })}
              aria-current={n === index ? "step" : undefined}
              onClick={() => turnTo(n)}
            />
          ))}
        </nav>
        <div className={styles.buttons}>
          <Button
            data-quick
            kind="plain"
            size="small"
            icon="back"
            disabled={index === 0}
            onClick={() => turnTo(index - 1)}
          >
            {t("common.back")}
          </Button>
          {isLast ? (
            <Button kind="gold" size="small" icon="check" onClick={onClose}>
              {t("tutorial.gotIt")}
            </Button>
          ) : (
            <Button data-quick kind="go" size="small" iconAfter="next" onClick={() => turnTo(index + 1)}>
              {t("tutorial.next")}
            </Button>
          )}
        </div>
      </div>
    </div>
  );
}
