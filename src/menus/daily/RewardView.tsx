import type { CSSProperties, ReactNode } from "react";
import { COLORS } from "../../data/catalogue/colorCatalogue";
import type { RewardEntry } from "../../data/player/colorPass";
import { useI18n } from "../../i18n/I18nProvider";
import { Icon } from "../../shell/icons/Icon";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import type { PortraitProps } from "../../shell/portraits/portraitFit";
import { characterLook } from "../shop/wardrobe";
import styles from "./RewardView.module.css";
import { DUPLICATE_COINS, rewardLabel } from "./rewards";

/** The figure that models what can be worn. */
const REWARD_PREVIEW_LOOK = { base: "#7fb8ff", light: "#c8e2ff", species: "kid" };

/** An id alone is the code of a hat, a shirt or glasses in their own colours. */
function rewardLook({ category, item_id }: RewardEntry): PortraitProps {
  const id = item_id ?? "";
  if (category === "characters") return characterLook(id);
  return {
    ...REWARD_PREVIEW_LOOK,
    hat: category === "hats" ? id : "",
    shirt: category === "shirts" ? id : "",
    glasses: category === "glasses" ? id : "",
  };
}

function RewardPicture({ reward }: { reward: RewardEntry }): ReactNode {
  if (reward.category !== "colors") {
    return <CharacterPreview {...rewardLook(reward)} size={56} scale={1} animate={false} />;
  }
  const color = COLORS.find(({ id }) => id === reward.item_id);
  const background = color ? `linear-gradient(${color.light}, ${color.base})` : "#ccc";
  return <span className={styles.swatch} style={{ background }} />;
}

interface RewardViewProps {
  reward: RewardEntry;
  /** An item that the player has already; it pays `dupe` coins instead. */
  owned?: boolean;
  dupe?: number;
}

/** One reward of the calendar or the pass. Its cell sets the size by its font. */
export function RewardView({ reward, owned = false, dupe = DUPLICATE_COINS }: RewardViewProps): ReactNode {
  const label = rewardLabel(reward, useI18n().t);
  const isItem = reward.kind === "item";
  return (
    <span className={styles.reward} role="img" aria-label={label} title={isItem ? label : undefined}>
      {isItem ? (
        <RewardPicture reward={reward} />
      ) : (
        <>
          <Icon name={reward.kind === "coins" ? "coin" : "diamond"} className={styles.icon} />
          {reward.amount}
        </>
      )}
      {owned && (
        <span className={styles.dupe}>
          <Icon name="coin" />
          {dupe}
        </span>
      )}
    </span>
  );
}

/** Ticks off the positioned parent. */
export function CollectedMark(): ReactNode {
  return <Icon name="check" title={useI18n().t("dm.claimed")} className={styles.collected} />;
}

const FLIGHTS = Array.from({ length: 10 }, (_, i) => ({
  "--turn": `${i * 36}deg`,
  "--reach": i % 2 === 0 ? "62px" : "46px",
}));

/** Coins or diamonds that fly out of the middle of the positioned parent, once. A new key plays it again. */
export function RewardBurst({ kind }: Pick<RewardEntry, "kind">): ReactNode {
  return (
    <span className={styles.burst}>
      {FLIGHTS.map((flight) => (
        <Icon
          key={flight["--turn"]}
          name={kind === "coins" ? "coin" : "diamond"}
          style={flight as CSSProperties}
        />
      ))}
    </span>
  );
}
