/*
 * Shows the player's figure beside the facts of the equipped character and the coin balance. The
 * figure is built by fittingLook from the save and the items being tried on, while name, colour,
 * rarity and family come from currentLook of the save alone. Trying something on therefore changes
 * the picture but not the text. The card keeps no state of its own and passes a press on the
 * collection button up.
 */
import type { ReactNode } from "react";
import { characterFamily } from "../../data/catalogue/characters";
import { currentLook } from "../../data/catalogue/look";
import { FAMILY_EMOJI } from "../../data/catalogue/species";
import type { PlayerSave } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { Chip } from "../../shell/kit/Card";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import styles from "./HeroCard.module.css";
import { Amount } from "./money/Amount";
import { RarityChip, rarityTint } from "./RarityChip";
import { fittingLook, type TryOn } from "./wardrobe";

interface HeroCardProps {
  save: PlayerSave;
  tryOn: TryOn;
  onCollection(): void;
}

/** The shop's mirror: the player in what they try on, and the coins they have for it. */
export function HeroCard({ save, tryOn, onCollection }: HeroCardProps): ReactNode {
  const { t } = useI18n();
  const { character, color } = currentLook(save);
  // The family id picks both the emoji and the translation key, so a new family needs an entry in
  // each.
  const family = characterFamily(character);
  return (
    <div className={styles.card} style={rarityTint(character.rarity)}>
      <div className={styles.stage}>
        <CharacterPreview {...fittingLook(save, tryOn)} size={96} scale={1.1} />
      </div>
      <div className={styles.facts}>
        <h3>{character.name}</h3>
        <p>{t("wardrobe.colorOf", { name: color.name })}</p>
        <RarityChip rarity={character.rarity} />
        <p>
          {FAMILY_EMOJI[family]} {t(`family.${family}`)}
        </p>
      </div>
      <div className={styles.side}>
        <Chip>
          <Amount currency="coins" value={save.coins} />
        </Chip>
        <Button kind="purple" size="small" onClick={onCollection}>
          {t("shop.myCollection")}
        </Button>
      </div>
    </div>
  );
}
