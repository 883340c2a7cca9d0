import type { CSSProperties, ReactNode } from "react";
import { useI18n } from "../../../i18n/I18nProvider";
import { isolateLtr } from "../../../i18n/translate";
import { reviveCost } from "../../../shell/bossRushCalls";
import { Icon } from "../../../shell/icons/Icon";
import { useControllerSettings } from "../../../shell/settings/controller";
import { entityByUid } from "../../../sim/entity";
import { isAtPost, reviveMate } from "../revive";
import { memberName, type Run } from "../state";
import styles from "./ReviveStrip.module.css";

/** For a mate whose character is not in the arena. */
const ABSENT_COLOR = "#ff2d55";

/** A button for each mate who is down, in the corner opposite the dash button. They work at the post only. */
export function ReviveStrip({ run }: { run: Run }): ReactNode {
  const { t } = useI18n();
  const { dashSide, dashSize } = useControllerSettings();
  const mates = run.members.filter(({ userId, downed }) => downed && userId !== run.userId);
  if (mates.length === 0) return null;
  const atPost = isAtPost(run);
  return (
    <div
      className={`${styles.strip} ${atPost ? styles.atPost : ""}`}
      data-dash={dashSide}
      data-dash-size={dashSize}
    >
      <div className={styles.card}>
        {mates.map((mate) => {
          const color = entityByUid(run.match, `u:${mate.userId}`)?.base ?? ABSENT_COLOR;
          return (
            <button
              key={mate.userId}
              type="button"
              disabled={!atPost || run.reviving === mate.userId}
              style={{ "--mate": color } as CSSProperties}
              // A second finger makes no click while the first one steers. Only the clicks of
              // keys and screen readers count, whose `detail` is 0.
              onPointerDown={({ currentTarget }) => currentTarget.disabled || reviveMate(run, mate.userId)}
              onClick={({ detail }) => detail === 0 && reviveMate(run, mate.userId)}
            >
              <span className="visually-hidden">
                {t("br.revive.title", { name: isolateLtr(memberName(run, mate)) })}
              </span>
              <span className={styles.price}>
                <Icon name="coin" className={styles.coin} />
                {reviveCost(mate.revives)}
              </span>
              <b className={styles.badge}>{run.members.indexOf(mate) + 1}</b>
            </button>
          );
        })}
      </div>
      {!atPost && (
        <p dir="auto" className={styles.hint}>
          ✚ {t("br.revive.goToPost")}
        </p>
      )}
    </div>
  );
}
