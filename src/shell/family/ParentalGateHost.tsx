/*
 * Puts the waiting request for a grown-up on screen and settles it. The host takes the request
 * from the store in parentalGate and mounts a dialog for it, which shows either a countdown while
 * a lock runs or a multiplication with its own keypad. Each way out goes through
 * resolveParentalGate, which empties the store, so that the dialog goes away, and answers the
 * caller's promise. The count of wrong answers lives in the form, while the end of the lock is
 * kept in storage and outlasts the dialog.
 */
import { type FormEvent, type ReactNode, useEffect, useId, useState } from "react";
import { latinDigits } from "../../core/numbers";
import { useI18n } from "../../i18n/I18nProvider";
import { BACK_PRIORITY, useBackHandler } from "../back/backButton";
import { Icon } from "../icons/Icon";
import { Button } from "../kit/Button";
import { Field } from "../kit/Field";
import { Modal } from "../kit/Modal";
import styles from "./ParentalGateHost.module.css";
import {
  type GatePurpose,
  gateLockedUntil,
  lockGate,
  makeGateQuestion,
  resolveParentalGate,
  usePendingParentalGate,
} from "./parentalGate";

/**
 * The third wrong answer given to one form starts the lock; the first two only bring a new
 * question.
 */
const WRONG_ANSWERS_ALLOWED = 3;
/** Digits that fit into the field. No answer has more than three. */
const ANSWER_LENGTH = 4;
const DIGITS = ["1", "2", "3", "4", "5", "6", "7", "8", "9"];

/** Shows the question that waits for a grown-up. */
export function ParentalGateHost(): ReactNode {
  const request = usePendingParentalGate();
  // A request that replaces a waiting one has another id, so the key mounts a new dialog that
  // reads the lock again and starts with a fresh question.
  return request && <ParentalGateDialog key={request.id} purpose={request.purpose} />;
}

/**
 * Shared by the back button, the closing of the modal and both cancel buttons.
 */
const refuse = (): void => resolveParentalGate(false);

function ParentalGateDialog({ purpose }: { purpose: GatePurpose }): ReactNode {
  const { t } = useI18n();
  const titleId = useId();
  const [lockedUntil, setLockedUntil] = useState(gateLockedUntil);
  const [now, setNow] = useState(Date.now);
  // Without a lock `lockedUntil` is 0 or a time gone by, so this is false.
  const locked = lockedUntil > now;
  useBackHandler(refuse, true, BACK_PRIORITY.gate);

  // Depends on `locked` and not on `now`, so one interval lasts through all its ticks. The tick
  // that reaches the end turns `locked` false, which stops the interval and mounts a new form.
  useEffect(() => {
    if (!locked) return;
    const timer = setInterval(() => setNow(Date.now()), 500);
    return () => clearInterval(timer);
  }, [locked]);

  function lock(): void {
    setLockedUntil(lockGate());
    // No interval runs before the lock, so `now` may still be the time of mounting. Left stale
    // after 20 seconds, it would start the countdown at 80 instead of 60.
    setNow(Date.now());
  }

  return (
    <Modal layer="gate" onClose={refuse} labelledBy={titleId}>
      <Icon name="lock" className={styles.lock} />
      <h2 id={titleId}>{t("gate.title")}</h2>
      <p>{t(`gate.${purpose}`)}</p>
      {locked ? (
        <>
          <p role="status" className={styles.message}>
            {t("gate.locked", { s: Math.ceil((lockedUntil - now) / 1000) })}
          </p>
          <Button kind="plain" wide autoFocus onClick={refuse}>
            {t("gate.cancel")}
          </Button>
        </>
      ) : (
        <GateForm onLock={lock} />
      )}
    </Modal>
  );
}

/** The question with its keypad; too many wrong answers call `onLock`. */
function GateForm({ onLock }: { onLock(): void }): ReactNode {
  const { t } = useI18n();
  const [question, setQuestion] = useState(() => makeGateQuestion());
  const [answer, setAnswer] = useState("");
  const [wrongAnswers, setWrongAnswers] = useState(0);
  const [justWrong, setJustWrong] = useState(false);
  // On a touch screen the field would call up the device's own keyboard, over ours.
  const [touch] = useState(() => matchMedia("(pointer: coarse)").matches);

  function type(text: string): void {
    // Takes the whole new text, from the field or from the keypad. `latinDigits` has to come
    // first, because \D removes everything but 0 to 9. A fifth digit is cut off.
    setAnswer(latinDigits(text).replace(/\D/g, "").slice(0, ANSWER_LENGTH));
    setJustWrong(false);
  }

  function submit(event: FormEvent): void {
    event.preventDefault();
    // The check key of the keypad and the Enter key work on an empty field too; that must not
    // count as a wrong answer.
    if (!answer) return;
    if (Number(answer) === question.answer) {
      resolveParentalGate(true);
      return;
    }
    // `wrongAnswers` doesn't include this one yet: 2 + 1 locks. The lock unmounts the form, so its
    // count needs no reset.
    if (wrongAnswers + 1 === WRONG_ANSWERS_ALLOWED) {
      onLock();
      return;
    }
    setWrongAnswers(wrongAnswers + 1);
    setAnswer("");
    setQuestion(makeGateQuestion());
    setJustWrong(true);
  }

  return (
    <form className={styles.form} onSubmit={submit}>
      <p aria-live="polite" className={styles.question}>
        {t("gate.question", { a: question.a, b: question.b })}
      </p>
      <Field
        label={t("gate.answer")}
        labelInside
        placeholder="?"
        dir="ltr"
        inputMode="numeric"
        autoComplete="off"
        autoFocus={!touch}
        className={styles.answer}
        value={answer}
        onChange={(event) => type(event.target.value)}
      />
      <div data-quick dir="ltr" className={styles.keypad}>
        {DIGITS.map((digit) => (
          <Button key={digit} data-autofocus={touch && digit === "1"} onClick={() => type(answer + digit)}>
            {digit}
          </Button>
        ))}
        <Button kind="plain" aria-label={t("gate.delete")} onClick={() => type(answer.slice(0, -1))}>
          ⌫
        </Button>
        <Button onClick={() => type(`${answer}0`)}>0</Button>
        <Button type="submit" kind="go" icon="check" aria-label={t("gate.continue")} />
      </div>
      <p role="status" className={styles.message}>
        {justWrong && t("gate.wrong")}
      </p>
      <div className={styles.buttons}>
        <Button kind="plain" onClick={refuse}>
          {t("gate.cancel")}
        </Button>
        <Button type="submit" kind="go" disabled={!answer}>
          {t("gate.continue")}
        </Button>
      </div>
    </form>
  );
}
