/*
 * Draws the card of the best score: the percentage, the day on which it was set and the players
 * who took part. The names come with the record itself, while the portraits need a second request
 * that starts once the participants are known. Until a player's row arrives, or if it never does,
 * the name stands beside an empty avatar.
 */
import { type ReactNode, useEffect, useState } from "react";
import { rowLook } from "../../../data/catalogue/look";
import { mapDisplayName } from "../../../data/names/names";
import { useI18n } from "../../../i18n/I18nProvider";
import { type CrewRow, fetchCrew, type HeroesBest, NO_HEROES_BEST } from "../../../online/worlds/heroesCalls";
import { Icon } from "../../../shell/icons/Icon";
import { Card } from "../../../shell/kit/Card";
import { LtrText } from "../../../shell/kit/LtrText";
import { CharacterPreview } from "../../../shell/portraits/CharacterPreview";
import styles from "./RecordCard.module.css";

/** The best round of all times and who played it. `best` is null while it loads. */
export function RecordCard({ best }: { best: HeroesBest | null }): ReactNode {
  const { t, lang } = useI18n();
  // The substitute only keeps the fields readable while the record loads. The card tests `best`
  // itself to choose between the loading text and the story.
  const { percent, participants, achievedAt } = best ?? NO_HEROES_BEST;
  const crew = useCrew(participants);
  const story =
    percent > 0 && achievedAt
      ? t("heroes.setOn", { date: new Date(achievedAt).toLocaleDateString([lang, "en"]) })
      : t("heroes.noRecord");
  return (
    <Card as="section" className={styles.record}>
      <h2>
        <Icon name="trophy" className={styles.trophy} />
        {t("heroes.bestScore")}
      </h2>
      <strong className={styles.percent}>
        <LtrText>{percent.toFixed(1)}%</LtrText>
      </strong>
      <p>{best ? story : t("common.loading")}</p>
      {participants.length > 0 && (
        <ul aria-label={t("heroes.recordTeam")} className={styles.crew}>
          {participants.map(({ id, name }) => (
            <li key={id}>
              <RecordHolderAvatar row={crew.find((row) => row.id === id)} />
              <bdi>{mapDisplayName(`u:${id}`, name)}</bdi>
            </li>
          ))}
        </ul>
      )}
    </Card>
  );
}

function RecordHolderAvatar({ row }: { row?: CrewRow }): ReactNode {
  return (
    <span className={styles.avatar}>
      {row && <CharacterPreview {...rowLook(row)} size={36} scale={0.44} animate={false} />}
    </span>
  );
}

function useCrew(participants: HeroesBest["participants"]): CrewRow[] {
  const [crew, setCrew] = useState<CrewRow[]>([]);
  // The joined text is what the effect depends on: a new array with the same ids in the same order
  // gives the same text and causes no second request.
  const ids = participants.map(({ id }) => id).join();
  useEffect(() => {
    if (!ids) return;
    // The cleanup clears this, so a late answer for an earlier list can't replace the crew of a
    // newer one.
    let current = true;
    fetchCrew(ids.split(",")).then(
      (rows) => current && setCrew(rows),
      () => {}, // the names stand without their portraits
    );
    return () => {
      current = false;
    };
  }, [ids]);
  return crew;
}
