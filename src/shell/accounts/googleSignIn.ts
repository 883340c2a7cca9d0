/*
 * Signs an adult in with Google by one of two paths and turns failures into texts for the player.
 * On the phone, a fresh nonce is hashed for Google's login, and the ID token that comes back goes
 * to the backend with the nonce. On the web, the backend client sends the page to Google once the
 * provider is known to be accepted. Both paths ask `isHere` just before Google would appear, and
 * the reason in a `GoogleSignInError` picks the text shown.
 */
import { acceptsProvider, backend } from "../../core/backend";
import { isPhone } from "../../core/phone";
import type { LanguageId } from "../../i18n/languages";
import { isNotAdult } from "../family/ageGate";
import { stayHere } from "../whereabouts";
import { clientId, loadSocialLogin } from "./socialLogin";

type GoogleSignInReason = "cancelled" | "not-configured" | "failed";

export class GoogleSignInError extends Error {
  override name = "GoogleSignInError";
  readonly reason: GoogleSignInReason;

  /**
   * Without a message the reason doubles as one, so a "cancelled" error also has the message
   * "cancelled". The native path's catch relies on that.
   */
  constructor(reason: GoogleSignInReason, message: string = reason) {
    super(message);
    this.reason = reason;
  }
}

/**
 * Both records are exhaustive: a new reason or language doesn't compile until its texts are here.
 */
const GOOGLE_SIGN_IN_MESSAGES: Record<GoogleSignInReason, Record<LanguageId, string>> = {
  cancelled: {
    en: "Google sign-in was cancelled.",
    he: "ההתחברות עם Google בוטלה.",
    es: "Se canceló el inicio de sesión con Google.",
    ar: "تم إلغاء تسجيل الدخول عبر Google.",
    ru: "Вход через Google отменён.",
    uk: "Вхід через Google скасовано.",
  },
  "not-configured": {
    en: "Google sign-in isn't available in this version yet.",
    he: "ההתחברות עם Google עדיין לא זמינה בגרסה הזו.",
    es: "El inicio de sesión con Google aún no está disponible en esta versión.",
    ar: "تسجيل الدخول عبر Google غير متاح بعد في هذا الإصدار.",
    ru: "Вход через Google пока недоступен в этой версии.",
    uk: "Вхід через Google поки що недоступний у цій версії.",
  },
  failed: {
    en: "Google sign-in failed. Please try again.",
    he: "ההתחברות עם Google נכשלה. נסו שוב.",
    es: "No se pudo iniciar sesión con Google. Inténtalo de nuevo.",
    ar: "فشل تسجيل الدخول عبر Google. حاول مرة أخرى.",
    ru: "Не удалось войти через Google. Попробуй ещё раз.",
    uk: "Не вдалося увійти через Google. Спробуй ще раз.",
  },
};

/** What the player reads when signing in failed. */
export function googleSignInMessage(error: unknown, language: string): string {
  const messages = GOOGLE_SIGN_IN_MESSAGES[error instanceof GoogleSignInError ? error.reason : "failed"];
  // `language` may be any string, so only own keys count; a plain lookup of "toString" would
  // return an inherited function. Unknown languages such as "fr" get English.
  return Object.hasOwn(messages, language) ? messages[language as LanguageId] : messages.en;
}

function toHex(bytes: Uint8Array): string {
  // The padding keeps two digits per byte, so 5 becomes "05". Without it the length would vary and
  // the digest would not match.
  return Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
}

const randomNonce = (): string => toHex(crypto.getRandomValues(new Uint8Array(32)));

async function sha256Hex(text: string): Promise<string> {
  // Hashes the nonce's hex text, not the 32 bytes behind it, because that text is what the backend
  // receives.
  return toHex(new Uint8Array(await crypto.subtle.digest("SHA-256", new TextEncoder().encode(text))));
}

function isGoogleCancel(error: unknown): boolean {
  // `Object()` turns null and undefined into an empty object, so destructuring can't throw.
  const { code, message } = Object(error) as { code?: string; message?: string };
  // The pattern stops at "cancel" and so covers both "canceled" and "cancelled".
  return code === "USER_CANCELLED" || /cancel/i.test(message ?? "");
}

/** Google puts the nonce's digest into the token, and the backend compares it with the nonce itself. */
async function signInWithGoogleNative(isHere: () => boolean): Promise<"signed-in"> {
  if (!clientId()) throw new GoogleSignInError("not-configured");
  const nonce = randomNonce();
  const digest = await sha256Hex(nonce);
  const token = await loadSocialLogin()
    .then(({ login }) => {
      // Asked after loading, which may take a while. The error thrown here lands in the catch
      // below, where its message "cancelled" matches `isGoogleCancel`, so it keeps its reason and
      // isn't logged as a failure.
      if (!isHere()) throw new GoogleSignInError("cancelled");
      return login(digest);
    })
    .catch((error) => {
      if (isGoogleCancel(error)) throw new GoogleSignInError("cancelled");
      console.error("[google] native sign-in failed", error);
      throw new GoogleSignInError("failed", error?.message);
    });
  if (!token) throw new GoogleSignInError("failed", "Google returned no ID token");
  const { error } = await backend().auth.signInWithIdToken({ provider: "google", token, nonce });
  if (error) {
    console.error("[google] the ID token was refused:", error.message);
    throw new GoogleSignInError("failed", error.message);
  }
  return "signed-in";
}

/** Leaves the page for Google, which sends the player back signed in. */
async function signInWithGoogleWeb(isHere: () => boolean): Promise<"redirecting"> {
  // With the provider switched off the player would end on a page of raw data.
  if (!(await acceptsProvider("google"))) throw new GoogleSignInError("not-configured");
  // Must follow the wait above, during which the player may have gone elsewhere; the redirect
  // would pull them out of there.
  if (!isHere()) throw new GoogleSignInError("cancelled");
  const { error } = await backend().auth.signInWithOAuth({
    provider: "google",
    options: { redirectTo: window.location.origin },
  });
  if (error) throw new GoogleSignInError("failed", error.message);
  // Success here means only that the redirect has begun, so callers must not treat it as signed
  // in.
  return "redirecting";
}

/** Google's question comes to nobody who has left the page meanwhile. */
export async function signInWithGoogle(): Promise<"signed-in" | "redirecting"> {
  if (isNotAdult()) throw new GoogleSignInError("failed", "Sign-in is not available.");
  // `stayHere()` is called before anything is awaited, so leaving is measured from the moment of
  // the request.
  return isPhone() ? signInWithGoogleNative(stayHere()) : signInWithGoogleWeb(stayHere());
}
