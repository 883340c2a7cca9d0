import { type ReactNode, useState } from "react";
import { type NamedLook, saveLook } from "../../data/catalogue/look";
import { loadSave } from "../../data/player/save";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import type { TutorialSceneName } from "./scenes";
import styles from "./TutorialBook.module.css";
import { TutorialScene } from "./TutorialScene";

interface TutorialPage {
  /** Names its texts: "tutorial.<key>.title", ".p1" and so on. */
  key: string;
  scene: TutorialSceneName;
  points: 2 | 3;
}

const TUTORIAL_PAGES: readonly TutorialPage[] = [
  { key: "move", scene: "howToPlay", points: 2 },
  { key: "capture", scene: "capture", points: 2 },
  { key: "trail", scene: "trailDanger", points: 2 },
  { key: "eliminated", scene: "eliminated", points: 3 },
  { key: "life", scene: "oneLife", points: 3 },
  { key: "box", scene: "rushBox", points: 3 },
  { key: "rewards", scene: "rewards", points: 3 },
  { key: "dash", scene: "dash", points: 2 },
  { key: "campaign", scene: "campaign", points: 3 },
  { key: "io", scene: "io", points: 3 },
];

function ownLook(): NamedLook {
  const save = loadSave();
  return { ...saveLook(save), name: save.username };
}

/** A picture book whose photographs are scenes of the real game, played by the reader's own character. */
export function TutorialBook({ onClose }: { onClose(): void }): ReactNode {
  const { t } = useI18n();
  const [look] = useState(ownLook);
  const [{ index, turn }, setPlace] = useState({ index: 0, turn: "none" });
  const { key, scene, points } = TUTORIAL_PAGES[index];
  const isLast = index === TUTORIAL_PAGES.length - 1;

  function turnTo(next: number): void {
    if (next !== index) setPlace({ index: next, turn: next > index ? "forward" : "backward" });
  }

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
            {[1, 2, 3].slice(0, points).map((n) => (
              <li key={n}>
                <span className={styles.number}>{n}</span>
                {t(`tutorial.${key}.p${n}`)}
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
