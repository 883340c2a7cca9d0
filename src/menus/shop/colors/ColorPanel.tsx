/*
 * Lets the player try colours in a live preview, buy those that cost coins and save one to the
 * look. A press on a swatch runs pick, which buys the colour first if needed and then only changes
 * the local choice; keep is what writes the choice to the save. The worn colour comes from the
 * save on each render, and the difference between the two decides whether there is something to
 * save. Failed purchases and failed saves have separate messages, shown beside the part they
 * belong to.
 */
import { type ReactNode, useState } from "react";
import { COLOR_FAMILIES, type ColorFamily, CUSTOM_COLOR_ID } from "../../../core/color";
import { formatCount } from "../../../core/numbers";
import { characterAccent } from "../../../data/catalogue/characters";
import {
  COLORS,
  type ColorDef,
  LEVEL_REWARD_COLORS,
  resolveColor,
} from "../../../data/catalogue/colorCatalogue";
import { useI18n } from "../../../i18n/I18nProvider";
import { Icon } from "../../../shell/icons/Icon";
import { Button } from "../../../shell/kit/Button";
import { Chip, Message } from "../../../shell/kit/Card";
import { useFlash } from "../../../shell/kit/useFlash";
import type { PanelProps } from "../../hub/panelTypes";
import { FilterChips } from "../FilterChips";
import { Amount } from "../money/Amount";
import { buyItem, changeLook } from "../money/purchases";
import { rarityTint } from "../RarityChip";
import { shopItem } from "../shopItem";
import { ownsItem, swapItem } from "../wardrobe";
import { ColorLivePreview } from "./ColorLivePreview";
import styles from "./ColorPanel.module.css";
import { shades } from "./shades";

/** The colours that are bought or earned. */
const SPECIAL = "SPECIAL";
/**
 * A price of 0 means free. A negative price marks a colour that cannot be bought, so it is not
 * counted here either.
 */
const FREE_COLORS = COLORS.filter(({ price }) => price === 0).length;
const SAVED_MS = 1200;
const SAMPLES = ["character", "trail", "territory"] as const;

/** A colour's id, and the shade that counts when the id is "custom". */
interface Choice {
  /**
   * The hex is carried along even while a catalogue colour is chosen, but has no effect then.
   */
  id: string;
  hex: string;
}

interface ColorPanelProps extends Pick<PanelProps, "save" | "setSave" | "uid"> {
  /**
   * Leaves out colours the player does not own, and with them the coin balance.
   */
  ownedOnly?: boolean;
}

/** Chooses the colour of the player's body, trail and land. */
export function ColorPanel({ save, setSave, uid, ownedOnly = false }: ColorPanelProps): ReactNode {
  const { t } = useI18n();
  const worn: Choice = { id: save.equipped.color, hex: save.customColor };
  // Starts from the worn colour and then goes its own way; a later change of the save does not
  // move it.
  const [choice, setChoice] = useState(worn);
  const [family, setFamily] = useState<ColorFamily | typeof SPECIAL>("Reds");
  const [justSaved, flashSaved] = useFlash(SAVED_MS);
  // The id of the colour being paid for. It marks that swatch as busy and blocks a second
  // purchase.
  const [buying, setBuying] = useState<string | null>(null);
  const [failure, setFailure] = useState("");
  const [notSaved, setNotSaved] = useState("");

  const ownHex = characterAccent(save.equipped.character);
  const isCustom = choice.id === CUSTOM_COLOR_ID;
  // A failed save keeps this true even if choice and worn agree, so the button stays available for
  // another try. Shades are compared for custom colours only, because a catalogue colour ignores
  // the hex.
  const dirty = notSaved !== "" || choice.id !== worn.id || (isCustom && choice.hex !== worn.hex);
  const shown = resolveColor(choice.id, choice.hex);
  const offered = COLORS.filter((color) => !ownedOnly || ownsItem(save, "colors", color));
  // Any price other than 0 puts a colour under SPECIAL, whatever family its entry names, so each
  // colour appears under one chip.
  const familyOf = (color: ColorDef): typeof family => (color.price === 0 ? color.family : SPECIAL);
  // With ownedOnly and no bought or earned colour there would be nothing under the special chip,
  // so it is left out.
  const hasSpecial = offered.some((color) => familyOf(color) === SPECIAL);

  function nameOf({ id, hex }: Choice): string {
    // Compared without regard to case, so "#12AB34" and "#12ab34" are the same shade. The
    // character's own shade gets a name of its own instead of the one resolveColor gives.
    const isOwn = id === CUSTOM_COLOR_ID && hex.toLowerCase() === ownHex.toLowerCase();
    return isOwn ? t("color.characterOwn") : resolveColor(id, hex).name;
  }

  // An owned colour is chosen at once. Any other must be paid for first, and a purchase that fails
  // leaves the choice as it was.
  async function pick(color: ColorDef): Promise<void> {
    const item = shopItem(save, "colors", color);
    setFailure("");
    if (!item.owned) {
      // Nothing happens while another purchase runs, for a colour that is not sold, or without
      // enough coins: a price of 500 with 300 coins ends here without a message.
      if (buying || item.price < 0 || item.price > save.coins) return;
      setBuying(color.id);
      const { ok, text } = await buyItem({ uid, setSave }, item);
      setBuying(null);
      if (!ok) return setFailure(text);
    }
    // The updater form reads the latest hex, since the choice may have changed while the purchase
    // was awaited.
    setChoice(({ hex }) => ({ id: color.id, hex }));
  }

  async function keep(): Promise<void> {
    // The change is given as a function of the current save, so it does not write back values from
    // an older render. The stored custom shade is replaced only when a custom colour is chosen.
    const { ok, text } = await changeLook(setSave, (now) => ({
      ...swapItem(now, "colors", choice.id),
      customColor: isCustom ? choice.hex : now.customColor,
    }));
    // Set on success too, so an empty text clears the message of an earlier failure.
    setNotSaved(text);
    if (ok) flashSaved();
  }

  // For 1200 ms after a save the button says so, even if another colour is picked meanwhile; then
  // the label depends on dirty. It is busy when there is nothing to save and that moment has
  // passed.
  return (
    <div className={styles.panel}>
      <div className={styles.choice} style={shades(shown)}>
        <ColorLivePreview save={save} base={shown.base} light={shown.light} />
        <div className={styles.facts}>
          <h3>{nameOf(choice)}</h3>
          <bdi dir="ltr" className={styles.hex}>
            {shown.base.toUpperCase()}
          </bdi>
          {SAMPLES.map((sample) => (
            <p key={sample} className={styles.sample}>
              {t(`color.${sample}`)}
              <i className={styles[sample]} />
            </p>
          ))}
        </div>
        <Button kind="go" size="small" busy={!dirty && !justSaved} onClick={keep}>
          {t(justSaved ? "color.saved" : dirty ? "color.save" : "color.savedState")}
        </Button>
        <Button kind="plain" size="small" onClick={() => setChoice({ id: CUSTOM_COLOR_ID, hex: ownHex })}>
          {t("color.reset")}
        </Button>
        <div className={styles.foot}>
          <Message>{notSaved}</Message>
          <p className={styles.note}>{t("color.equipped", { name: nameOf(worn) })}</p>
        </div>
      </div>
      <div className={styles.palette}>
        <FilterChips
          value={family}
          options={hasSpecial ? [...COLOR_FAMILIES, SPECIAL] : COLOR_FAMILIES}
          label={(id) => t(id === SPECIAL ? "color.special" : `colorFamily.${id}`)}
          onPick={setFamily}
        />
        <div className={styles.swatches}>
          {offered
            .filter((color) => familyOf(color) === family)
            .map((color) => (
              <Swatch
                key={color.id}
                color={color}
                owned={ownsItem(save, "colors", color)}
                chosen={color.id === choice.id}
                busy={color.id === buying}
                onPress={pick}
              />
            ))}
        </div>
        <Message isAnswer>{failure}</Message>
        {family === SPECIAL && !ownedOnly && (
          <Chip className={styles.coins}>
            {t("shop.balance")} <Amount currency="coins" value={save.coins} />
          </Chip>
        )}
        <p className={styles.note}>{t("color.hint", { n: FREE_COLORS })}</p>
      </div>
    </div>
  );
}

interface SwatchProps {
  color: ColorDef;
  owned: boolean;
  chosen: boolean;
  /**
   * True while this very colour is being paid for.
   */
  busy: boolean;
  onPress(color: ColorDef): void;
}

function Swatch({ color, owned, chosen, busy, onPress }: SwatchProps): ReactNode {
  const { t } = useI18n();
  const { id, name, price, rarity, unlock } = color;
  // Undefined for a colour that is no level reward; its unlock text is used then.
  const level = LEVEL_REWARD_COLORS[id];
  const earnedBy = level ? t("wardrobe.levelLock", { n: level }) : unlock;
  // For a colour not owned, a price above 0 is shown in coins, and otherwise the way to earn it.
  // The rarity mark depends on the price alone, so it stays after the colour is owned.
  return (
    <button
      type="button"
      className={styles.swatch}
      style={{ ...shades(color), ...rarityTint(rarity) }}
      title={owned ? name : `${name} · ${price > 0 ? `🪙 ${formatCount(price)}` : earnedBy}`}
      aria-pressed={chosen}
      aria-busy={busy}
      data-owned={owned}
      onClick={() => onPress(color)}
    >
      <i className={styles.dot} />
      {!owned && <Icon name="lock" className={styles.lock} />}
      {price !== 0 && <i className={styles.rarity} />}
      {name}
      {!owned && <b>{price > 0 ? <Amount currency="coins" value={price} /> : earnedBy}</b>}
    </button>
  );
}
