/*
 * Renders the contents of the brief: a rule about colours, the monsters with portrait and
 * description, and the rewards of the stages. Both lists come from shared tables, so a new entry
 * there shows up here by itself. A monster's kind also forms its text keys: "ember" reads
 * `br.c.ember` for the name and `br.c.ember.p` for the description, so each kind needs both texts.
 * Coins and diamonds are left out when they are 0, while XP is shown for every stage.
 */
import type { ReactNode } from "react";
import { useI18n } from "../../i18n/I18nProvider";
import { BOSS_RUSH_STAGE_REWARDS } from "../../shell/bossRushCalls";
import { Section } from "../../shell/kit/Card";
import { LtrText } from "../../shell/kit/LtrText";
import styles from "./MonsterBrief.module.css";
import { MonsterPortraitCanvas } from "./MonsterPortraitCanvas";
import { LOBBY_ROSTER } from "./roster";

/** What each monster does, and what each stage pays. */
export function MonsterBrief(): ReactNode {
  const { t } = useI18n();
  return (
    <>
      <p className={styles.note}>{t("br.brief.colourRule")}</p>
      <ul className={styles.monsters}>
        {LOBBY_ROSTER.map((monster) => (
          <li key={monster.kind}>
            <MonsterPortraitCanvas {...monster} px={60} middle />
            <p>
              <strong>{t(`br.c.${monster.kind}`)}</strong>
              {t(`br.c.${monster.kind}.p`)}
            </p>
          </li>
        ))}
      </ul>
      <Section title={`💰 ${t("br.brief.rewards")}`}>
        <p className={styles.note}>{t("br.brief.rewardsNote")}</p>
        <ol className={styles.rewards}>
          {BOSS_RUSH_STAGE_REWARDS.map(({ stage, coins, xp, diamonds }) => (
            <li key={stage}>
              <b>{stage}</b>
              {coins > 0 && <LtrText>🪙{coins}</LtrText>}
              <LtrText>⭐{xp}</LtrText>
              {diamonds > 0 && <LtrText>💎{diamonds}</LtrText>}
            </li>
          ))}
        </ol>
      </Section>
    </>
  );
}
