/*
 * Draws the selected player's profile as a panel of tiles, with two notes below for what is owned
 * and unlocked. It only reads the desk store and changes nothing. With nobody selected a short
 * prompt takes its place. While the desk is switching, the player still held in `selected` stays
 * on view in a style of its own.
 */
import type { ReactNode } from "react";
import { useStore } from "../../core/store";
import { MAX_STARS } from "../../data/campaign/campaignTable";
import { countStars } from "../../data/player/progress";
import { Card } from "../../shell/kit/Card";
import { type Desk, isSwitching } from "../desk/desk";
import { Note, Panel } from "../kit/Panel";
import styles from "./PlayerCard.module.css";
import { StatTile, StatTiles } from "./StatTile";

/**
 * Gives "" for an empty list, which is falsy, so a caller can put a dash in its place with `||`.
 */
const listed = (ids: readonly string[]): string => ids.join(", ");

/** What the selected player has. */
export function PlayerCard({ desk }: { desk: Desk }): ReactNode {
  const state = useStore(desk);
  // Has to come before `selected` is taken apart, and after the hook, which must run on every
  // render.
  if (!state.selected) return <Card className={styles.nobody}>Select a player to manage.</Card>;
  const { profile, email } = state.selected;
  // The kid flag is tested first, so an email is never shown for such an account. `||` rather than
  // `??` makes an empty email read as "no email" too.
  const account = profile.is_kid ? "Kid account · player name + password, no email" : email || "no email";
  // The stars are joined into a text such as "12 / 90", so `StatTile` shows them as they are,
  // while the plain numbers get its formatting.
  return (
    <Panel
      title={profile.username}
      icon="users"
      end={<Note>{account}</Note>}
      className={isSwitching(state) ? styles.leaving : ""}
    >
      <StatTiles>
        <StatTile label="LEVEL" value={profile.level} />
        <StatTile label="XP" value={profile.xp} />
        <StatTile label="COINS" value={profile.coins} tone="gold" />
        <StatTile label="DIAMONDS" value={profile.diamonds} tone="sky" />
        <StatTile label="⭐ STARS" value={`${countStars(profile.campaign_stars)} / ${MAX_STARS}`} />
        <StatTile label="MATCHES" value={profile.matches} />
        <StatTile label="WINS" value={profile.wins} />
        <StatTile label="EQUIPPED SHIRT" value={profile.equipped_shirt ?? "—"} />
        <StatTile label="EQUIPPED GLASSES" value={profile.equipped_glasses ?? "—"} />
      </StatTiles>
      <div>
        <Note>
          <b>Hats:</b> {listed(profile.owned_hats) || "—"} · <b>Shirts:</b> {listed(profile.owned_shirts)} ·{" "}
          <b>Glasses:</b> {listed(profile.owned_glasses)}
        </Note>
        <Note>
          <b>Maps:</b> {listed(profile.unlocked_worlds) || "—"} · <b>Campaign:</b>{" "}
          {listed(profile.campaign_unlocks) || "—"}
        </Note>
      </div>
    </Panel>
  );
}
