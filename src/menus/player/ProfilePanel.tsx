/*
 * Builds the profile page from the save in the props and the user and profile in accountStore.
 * Head shows the portrait and name and swaps the name for NameEditor during editing. Level and the
 * statistics are worked out from the save at each render and keep no state. The account part
 * depends on whether a user is signed in, and the dialog for deletion is opened from there.
 */
import { type ReactNode, useState } from "react";
import { formatCount } from "../../core/numbers";
import { useStore } from "../../core/store";
import { xpForLevel } from "../../core/tuning";
import { currentLook, saveLook } from "../../data/catalogue/look";
import { accountStore } from "../../data/player/account";
import type { MatchStats, PlayerSave } from "../../data/types";
import { useI18n } from "../../i18n/I18nProvider";
import { Button } from "../../shell/kit/Button";
import { Bar, Chip, Section } from "../../shell/kit/Card";
import { LtrText } from "../../shell/kit/LtrText";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import type { PanelProps } from "../hub/panelTypes";
import { AccountSection, DeleteDialog, SignInSection } from "./AccountSection";
import { type Figure, Figures } from "./Figures";
import { NameEditor } from "./NameEditor";
import styles from "./ProfilePanel.module.css";

/**
 * ProfilePanel takes the same props plus close and passes all but close on to Head, so a prop
 * added here reaches Head by itself.
 */
type HeadProps = Pick<PanelProps, "save" | "childMode" | "kidAccount" | "rename">;

/** Who the player is and what they have done, and their account. */
export function ProfilePanel({ close, ...head }: HeadProps & Pick<PanelProps, "close">): ReactNode {
  // With a user the account section shows. Without one a grown-up is offered the sign-in, and in
  // child mode neither appears.
  const { user, profile } = useStore(accountStore);
  // Kept here and not tied to user, so the dialog stays open when the user disappears from the
  // store and the account section goes with it. Only its own onClose ends it.
  const [deleting, setDeleting] = useState(false);
  return (
    <div className={styles.panel}>
      <Head {...head} />
      <Level save={head.save} />
      <Figures figures={statistics(head.save.stats)} className={styles.statistics} />
      {user && (
        <AccountSection user={user} profileName={profile?.username} onDelete={() => setDeleting(true)} />
      )}
      {!user && !head.childMode && <SignInSection onSignedIn={close} />}
      {deleting && <DeleteDialog onClose={() => setDeleting(false)} />}
    </div>
  );
}

/**
 * A kid account gets a note in place of the edit button, which is the only way into the editor, so
 * its name cannot be changed from here.
 */
function Head({ save, childMode, kidAccount, rename }: HeadProps): ReactNode {
  const { t } = useI18n();
  // After editing, the button that comes back takes the focus.
  const [step, setStep] = useState<"shown" | "editing" | "edited">("shown");
  // This gives the values for drawing the portrait; currentLook below gives the character and
  // colour whose names are written out.
  const { species, base, light, hat } = saveLook(save);
  const { character, color } = currentLook(save);
  return (
    <div className={styles.head} data-editing={step === "editing"}>
      <div className={styles.portrait}>
        <CharacterPreview species={species} base={base} light={light} hat={hat} size={90} scale={1.1} />
      </div>
      {step === "editing" ? (
        <NameEditor
          current={save.username}
          childMode={childMode}
          rename={rename}
          onDone={() => setStep("edited")}
        />
      ) : (
        <div className={styles.identity}>
          <p className={styles.name}>
            <bdi>{save.username}</bdi>
          </p>
          <p className={styles.small}>
            <bdi>{character.name}</bdi> · <bdi>{color.name}</bdi> · {t("profile.explorer")}
          </p>
          {kidAccount ? (
            <p className={styles.small}>{t("kacc.nameLocked")}</p>
          ) : (
            <Button
              kind="plain"
              size="small"
              autoFocus={step === "edited"}
              onClick={() => setStep("editing")}
            >
              ✏️ {t("profile.edit")}
            </Button>
          )}
        </div>
      )}
    </div>
  );
}

/**
 * Takes level and xp as the save holds them. It only displays them and never raises the level
 * itself.
 */
function Level({ save: { level, xp } }: { save: PlayerSave }): ReactNode {
  const { t } = useI18n();
  // The same number is the right side of the count and the divisor of the bar. With 150 XP of 200
  // needed, the chip reads 150/200 XP and the bar gets 0.75. It must not be zero, as it divides.
  const needed = xpForLevel(level);
  // The whole count goes into one left-to-right text, so that in a right-to-left language the two
  // numbers don't change places.
  const count = (
    <Chip tone="purple">
      <LtrText>{`${xp}/${needed} XP`}</LtrText>
    </Chip>
  );
  return (
    <Section className={styles.level} icon="star" title={t("menu.level", { n: level })} end={count}>
      <Bar value={xp / needed} color="var(--purple)" />
    </Section>
  );
}

/**
 * The order of the array is the order of the tiles on screen.
 */
function statistics({ matches, wins, territory, boxes, powerUps, eliminations }: MatchStats): Figure[] {
  // A player without matches gets 0, as dividing 0 by 0 would show NaN. Otherwise the rate is a
  // whole percentage: 2 wins in 3 matches give 66.67, shown as 67%.
  const winRate = matches > 0 ? Math.round((100 * wins) / matches) : 0;
  return [
    { label: "profile.matches", icon: "play", value: formatCount(matches) },
    { label: "profile.wins", icon: "trophy", value: formatCount(wins) },
    { label: "profile.winRate", icon: "medal", value: `${winRate}%` },
    { label: "profile.territory", icon: "map", value: formatCount(territory) },
    { label: "profile.boxes", icon: "box", value: formatCount(boxes) },
    { label: "profile.powerups", icon: "bolt", value: formatCount(powerUps) },
    { label: "profile.eliminations", icon: "skull", value: formatCount(eliminations) },
  ];
}
