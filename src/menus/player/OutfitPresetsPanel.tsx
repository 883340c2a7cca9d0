/*
 * Shows one card for each preset slot with a preview and buttons to save or load. The query
 * fetches the account's presets, and the cards look up theirs by slot number. Both buttons go
 * through run, which picks the matching function from work and keeps the running action and its
 * outcome in state. Saving puts the stored preset into the query cache, while loading changes the
 * player's save through setSave.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type ReactNode, useState } from "react";
import { saveLook } from "../../data/catalogue/look";
import { useI18n } from "../../i18n/I18nProvider";
import { isolateLtr } from "../../i18n/translate";
import { Button } from "../../shell/kit/Button";
import { Message } from "../../shell/kit/Card";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import type { PanelProps } from "../hub/panelTypes";
import { usePanelQuery } from "../usePanelQuery";
import { failureText } from "./failureText";
import styles from "./OutfitPresetsPanel.module.css";
import {
  getMyOutfitPresets,
  loadMyOutfitPreset,
  type OutfitPreset,
  PRESET_SLOTS,
  saveMyOutfitPreset,
  wearPreset,
} from "./outfitPresets";

type Action = "save" | "load";

/**
 * The entries are text keys, looked up by the same action names that work uses; a new action needs
 * an entry in both.
 */
const TEXTS = {
  save: { busy: "presets.savingBusy", done: "presets.saved" },
  load: { busy: "presets.loadingBusy", done: "presets.loaded" },
} as const;

/** Three slots for whole looks: keep what is worn, or put a kept one on. */
export function OutfitPresetsPanel({
  save,
  setSave,
  uid,
}: Pick<PanelProps, "save" | "setSave" | "uid">): ReactNode {
  const { t } = useI18n();
  const cache = useQueryClient();
  // The account is part of the key, so after a change of account the presets of the former one are
  // not shown.
  const key = ["outfit-presets", uid];
  const list = usePanelQuery(key, getMyOutfitPresets, uid !== null);
  // One action at a time for the whole panel: while this is set, the buttons of all slots are
  // busy, but only the pressed one changes its words.
  const [running, setRunning] = useState<{ slot: number; action: Action } | null>(null);
  // Holds a message, an error or nothing, never both, because each call of the setter replaces the
  // whole object.
  const [outcome, setOutcome] = useState<{ message?: string; error?: string }>({});
  // Until the list has come, nobody knows whether a slot is empty.
  const unknown = uid !== null && !list.data;
  // Only reported while there is no list. If a later refetch fails, the list already fetched stays
  // in use without a message.
  const listError = unknown && list.isError && failureText(list.error, t("common.error"));

  const work: Record<Action, (slot: number) => Promise<void>> = {
    async save(slot) {
      // The server's answer is kept rather than the save that was sent, so the card shows what is
      // really stored.
      const stored = await saveMyOutfitPreset(slot, save);
      // Replaces the slot's old entry: with slots 1 and 2 in the list, saving 2 leaves 1 and adds
      // the new 2. If no list is cached, the updater returns undefined and the cache stays as it
      // is. The order doesn't matter, as the cards search by slot.
      cache.setQueryData<OutfitPreset[]>(
        key,
        (all) => all && [...all.filter((one) => one.slot !== slot), stored],
      );
      // Not awaited, so the player reads of the success without waiting for the list.
      void list.refetch();
    },
    async load(slot) {
      const preset = await loadMyOutfitPreset(slot);
      // The function form dresses the save as it is after the wait; the save from this render may
      // be out of date by then.
      await setSave((current) => wearPreset(current, preset));
    },
  };

  async function run(slot: number, action: Action): Promise<void> {
    setRunning({ slot, action });
    setOutcome({});
    try {
      await work[action](slot);
      setOutcome({ message: t(TEXTS[action].done, { n: isolateLtr(String(slot)) }) });
    } catch (error) {
      setOutcome({ error: failureText(error, t("common.error")) });
    }
    // Reached after a failure too, since the catch above ends the error there; otherwise the
    // buttons would stay busy.
    setRunning(null);
  }

  const button = (slot: number, action: Action, possible: boolean): ReactNode => (
    <Button
      kind={action === "save" ? "gold" : "go"}
      size="small"
      disabled={!possible}
      busy={running !== null}
      onClick={() => run(slot, action)}
    >
      {t(running?.slot === slot && running.action === action ? TEXTS[action].busy : `presets.${action}`)}
      <span className="visually-hidden">{t(`presets.${action}Aria`, { n: slot })}</span>
    </Button>
  );

  return (
    <div className={styles.panel}>
      <div className={styles.words}>
        <p className={styles.hint}>{t("presets.hint")}</p>
        <Message>{outcome.error ?? listError}</Message>
        <Message tone={uid ? "good" : "info"}>{uid ? outcome.message : t("presets.signIn")}</Message>
      </div>
      <ul className={styles.slots}>
        {PRESET_SLOTS.map((slot) => {
          // Undefined for an empty slot and also while the list is unknown. Loading is disabled in
          // both cases, and the card's text tells them apart.
          const preset = list.data?.find((one) => one.slot === slot);
          return (
            <li key={slot} className={styles.slot} data-empty={!preset}>
              <h3>{t("presets.slot", { n: slot })}</h3>
              <div className={styles.stage}>
                {preset && (
                  <CharacterPreview
                    {...saveLook(wearPreset(save, preset))}
                    size={58}
                    scale={0.7}
                    animate={false}
                  />
                )}
                {!preset && (unknown ? "…" : t("presets.empty"))}
              </div>
              {button(slot, "save", uid !== null)}
              {button(slot, "load", preset !== undefined)}
            </li>
          );
        })}
      </ul>
    </div>
  );
}
