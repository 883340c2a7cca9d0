/*
 * Draws the panel of one mode: its rule, a ranking, the player's own best and the button that
 * starts a run. One query feeds both the ranking and the best in the footer. It stays off without
 * a `uid`, so a guest gets a notice in place of the ranking but can still press start.
 */
import { useNavigate } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { fetchOneChanceBoard, ONE_CHANCE_MAPS } from "../../data/campaign/oneChance";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { Chip } from "../../shell/kit/Card";
import { LobbyArt } from "../hub/art/LobbyArt";
import type { PanelProps } from "../hub/panelTypes";
import { PanelNotice } from "../PanelNotice";
import styles from "./OneChancePanel.module.css";
import { type PortraitSizes, Ranking } from "./Ranking";
import { useBoard } from "./useBoard";

const SIZES: PortraitSizes = {
  winner: { size: 62, scale: 0.64 },
  podium: { size: 50, scale: 0.53 },
  list: { size: 32, scale: 0.39 },
};

/** The rule of ONE CHANCE, who came farthest, and the way into a run. */
export function OneChancePanel({ uid, close }: Pick<PanelProps, "uid" | "close">): ReactNode {
  const { t } = useI18n();
  const navigate = useNavigate();
  // The answer holds `me`, the player's own entry, so `uid` belongs in the key: another account
  // must not be shown this one's best.
  const { data, isError } = useBoard(["one-chance-board", uid], fetchOneChanceBoard, uid !== null);
  const me = data?.me;
  // The question mark means that the best is not known yet, because a signed-in player's answer is
  // still missing. A guest, or an answer without `me`, gets the text for having none.
  const noBest = uid && !data ? "?" : t("oc.noBest");

  function start(): void {
    close();
    void navigate({ to: "/play" });
  }

  function board(): ReactNode {
    if (!uid) return <PanelNotice icon="trophy">{t("oc.signIn")}</PanelNotice>;
    // An error counts even when an earlier answer is still held, so a failed refresh replaces the
    // ranking with the notice. The footer goes on showing the best from the held answer.
    if (isError || !data) {
      return (
        <PanelNotice icon="trophy" state={isError ? "failed" : "loading"}>
          {t(isError ? "oc.failed" : "oc.loading")}
        </PanelNotice>
      );
    }
    if (data.top.length === 0) return <PanelNotice icon="trophy">{t("oc.empty")}</PanelNotice>;
    // `me` is renamed because the name is already taken by the player's own entry outside. A `map`
    // of 7 leaves the row and returns as the worded score for 7, and a missing look becomes an
    // empty one.
    const players = data.top.map(({ map, me: mine, look, ...entry }) => ({
      ...entry,
      score: t("oc.map", { n: map }),
      mine,
      look: look ?? {},
    }));
    return <Ranking players={players} sizes={SIZES} />;
  }

  return (
    <div className={styles.panel}>
      <header className={styles.head}>
        <div className={styles.art}>
          <LobbyArt kind="onechance" />
        </div>
        <div>
          <h3>{t("oc.ask")}</h3>
          <p>{t("oc.rule")}</p>
        </div>
      </header>
      <ul className={styles.chips}>
        <Chip as="li" tone="pink">
          ❤ {t("oc.life")}
        </Chip>
        <Chip as="li" tone="green">
          🗺 {t("oc.maps", { n: ONE_CHANCE_MAPS.length })}
        </Chip>
        <Chip as="li" tone="gold">
          🏆 {t("oc.top")}
        </Chip>
      </ul>
      {board()}
      <footer className={styles.foot}>
        <p className={styles.best}>
          {t("oc.best")}
          <strong>
            {me ? t("oc.map", { n: me.map }) : noBest} {me && <bdi>{t("oc.rank", { n: me.rank })}</bdi>}
          </strong>
        </p>
        <Button kind="go" size="large" className={styles.start} onClick={start}>
          {t("oc.start")} <small>{t("oc.from")}</small>
        </Button>
      </footer>
    </div>
  );
}
