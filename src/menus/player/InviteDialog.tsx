/*
 * Shows a decorative stage to everybody and, to a signed-in player, the own invite link, its
 * counts and a form for a friend's code. OwnInvite fetches the invite data once when it mounts and
 * hands the code to OwnLink and the counts to Figures. Redeem keeps its own state: typed text is
 * normalized, parsed, claimed, and then answered with a message. A claim does not touch the
 * fetched counts, for those belong to the player's own code.
 */
import { type FormEvent, type ReactNode, useEffect, useState } from "react";
import { formatCount } from "../../core/numbers";
import { saveLook } from "../../data/catalogue/look";
import { inviteLink, normalizeInviteCode, parseInviteCode } from "../../data/player/invites";
import { loadSave } from "../../data/player/save";
import { useI18n } from "../../i18n/I18nProvider";
import { isolateLtr, type TextKey } from "../../i18n/translate";
import { useIsNotAdult } from "../../shell/family/ageGate";
import { Icon, stripLeadingEmoji } from "../../shell/icons/Icon";
import { Button } from "../../shell/kit/Button";
import { Chip, Divider, Message } from "../../shell/kit/Card";
import { Field } from "../../shell/kit/Field";
import { Modal } from "../../shell/kit/Modal";
import { CharacterPreview } from "../../shell/portraits/CharacterPreview";
import type { InviteDialogProps } from "../hub/panelTypes";
import { Figures } from "./Figures";
import styles from "./InviteDialog.module.css";
import { claimInvite, claimTextKey, getMyInvite, INVITE_COINS, type InviteInfo } from "./inviteCalls";
import { useLinkSharing } from "./linkSharing";

/**
 * The number of colours is free, since the pieces below take them in turn.
 */
const CONFETTI_COLORS = ["#ff4f9a", "#ffd84a", "#4fc3ff", "#7be35a", "#b98cff"];
/**
 * The twelve pieces stand from 6% to 94% of the width, as 6 + 8 * 11 = 94. Colours start over
 * after the fifth piece. The negative delays put each piece at another point of its animation from
 * the first frame, the last one 3.41 seconds in. The left value also serves as the key, so it must
 * differ from piece to piece.
 */
const CONFETTI = Array.from({ length: 12 }, (_, i) => ({
  left: `${6 + 8 * i}%`,
  background: CONFETTI_COLORS[i % CONFETTI_COLORS.length],
  animationDelay: `${-0.31 * i}s`,
}));

/** The player's own invite link with what it has brought, and a field for a friend's code. */
export function InviteDialog({ signedIn, isKid, onClose }: InviteDialogProps): ReactNode {
  const { t } = useI18n();
  // Either sign, isKid or this one, is enough to hide the code form. The own link and its counts
  // stay visible to a signed-in player in both cases.
  const notAdult = useIsNotAdult();
  return (
    <Modal title={stripLeadingEmoji(t("invite.title"))} onClose={onClose}>
      <p className={styles.small}>{t("invite.description")}</p>
      <Stage />
      {signedIn ? (
        <OwnInvite mayRedeem={!isKid && !notAdult} />
      ) : (
        <Message tone="info">{t("invite.signIn")}</Message>
      )}
    </Modal>
  );
}

/** The player hands a present to a friend. */
function Stage(): ReactNode {
  const { t } = useI18n();
  // The initializer function runs only on mounting, so the save is not loaded again at each
  // render. A change of outfit while the dialog is open does not show here.
  const [look] = useState(() => saveLook(loadSave()));
  return (
    <div aria-hidden className={styles.stage}>
      {CONFETTI.map((piece) => (
        <span key={piece.left} className={styles.confetti} style={piece} />
      ))}
      <Chip icon="coin" tone="gold" className={styles.reward}>
        {t("invite.rewardChip", { n: isolateLtr(`+${INVITE_COINS}`) })}
      </Chip>
      <div className={styles.friends}>
        <CharacterPreview {...look} size={104} scale={1.25} />
        <Icon name="gift" className={styles.present} />
        <CharacterPreview base="#3fb6ff" light="#9edcff" size={104} scale={1.25} />
      </div>
    </div>
  );
}

function OwnInvite({ mayRedeem }: { mayRedeem: boolean }): ReactNode {
  const { t } = useI18n();
  // One state holds either the data or a word for why there is none, so after the two early
  // returns TypeScript knows that info is an InviteInfo.
  const [info, setInfo] = useState<InviteInfo | "loading" | "failed">("loading");
  useEffect(() => {
    // The second argument catches a failed call; without it the dialog would stay at the loading
    // text. Nothing here asks again until the component mounts anew.
    getMyInvite().then(setInfo, () => setInfo("failed"));
  }, []);
  if (info === "loading") return <Message tone="info">{t("common.loading")}</Message>;
  if (info === "failed") return <Message>{t("invite.loadError")}</Message>;
  return (
    <>
      <OwnLink code={info.code} />
      <Figures
        figures={[
          { label: "invite.joined", icon: "users", value: formatCount(info.invitedCount) },
          { label: "invite.earned", icon: "coin", value: formatCount(info.coinsEarned) },
        ]}
      />
      {mayRedeem && <Redeem />}
    </>
  );
}

function OwnLink({ code }: { code: string }): ReactNode {
  const { t } = useI18n();
  // Without a code no link is built, and share in useLinkSharing then goes to copy instead of
  // opening the share sheet.
  const { written, copied, copy, share } = useLinkSharing(code && inviteLink(code), t("invite.shareText"));
  return (
    <section className={styles.block}>
      <h3>{t("invite.yourLink")}</h3>
      {written}
      <div className={styles.buttons}>
        <Button kind="go" size="small" icon="users" onClick={share}>
          {t("invite.share")}
        </Button>
        <Button size="small" icon={copied ? "check" : "cards"} aria-live="polite" onClick={copy}>
          {t(copied ? "invite.copied" : "invite.copy")}
        </Button>
      </div>
    </section>
  );
}

function Redeem(): ReactNode {
  const { t } = useI18n();
  const [typed, setTyped] = useState("");
  const [claiming, setClaiming] = useState(false);
  // The code is kept beside the text key because the message names it, and the field may be
  // emptied or hold something else by then.
  const [result, setResult] = useState<{ good: boolean; key: TextKey; code: string } | null>(null);
  // Derived from the text at each render, so it cannot fall out of step with the field. While it
  // is falsy the button is disabled, yet Enter still reaches redeem.
  const code = parseInviteCode(typed);

  // Runs for the form's submit event as well as for a click on the button, so both ways share the
  // same checks.
  async function redeem(event: FormEvent): Promise<void> {
    event.preventDefault();
    // The Enter key can submit the form again while a claim is under way; this keeps a second call
    // from starting.
    if (claiming) return;
    // The typed text is shown back here, for there is no parsed code to name.
    if (!code) return setResult({ good: false, key: "invite.claim.invalid", code: typed });
    setClaiming(true);
    setResult(null);
    // A failed call becomes an answer without an award, so the steps below still run, a message
    // appears and claiming is set back.
    const answer = await claimInvite(code).catch(() => ({ awarded: false, reason: "" }));
    setResult({ good: answer.awarded, key: claimTextKey(answer), code });
    // Only a granted code is cleared; a refused one stays for correcting. Setting the state
    // directly does not run onChange, so the good news remains on screen.
    if (answer.awarded) setTyped("");
    setClaiming(false);
  }

  // The button doesn't submit the form: disabled, it would silence the Enter key too.
  return (
    <form className={styles.block} onSubmit={redeem}>
      <Divider />
      <h3>{t("invite.haveCode")}</h3>
      <p className={styles.small}>{t("invite.haveCodeHint")}</p>
      <div className={styles.redeem}>
        <Field
          label={t("invite.haveCode")}
          labelInside
          placeholder={t("invite.codePlaceholder")}
          value={typed}
          dir="ltr"
          autoCapitalize="characters"
          autoComplete="off"
          autoCorrect="off"
          spellCheck={false}
          onChange={(event) => {
            setTyped(normalizeInviteCode(event.target.value));
            // The last answer was about the former text and would mislead beside an edited code.
            setResult(null);
          }}
        />
        <Button kind="gold" size="small" disabled={!code} busy={claiming} onClick={redeem}>
          {t(claiming ? "common.loading" : "invite.useCode")}
        </Button>
      </div>
      {result && (
        <Message isAnswer tone={result.good ? "good" : "bad"}>
          {t(result.key, { code: isolateLtr(result.code) })}
        </Message>
      )}
    </form>
  );
}
