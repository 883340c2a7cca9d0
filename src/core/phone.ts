/**
 * The phone bridge: what the game asks of the native app around it, whose code is no part of this project. In a browser
 * everything here does nothing. Native plugins stay inside this file: they look like promises, so returning one from an
 * async function would call it.
 */
import { App } from "@capacitor/app";
import { Capacitor, registerPlugin } from "@capacitor/core";

interface DisplayRatePlugin {
  set(options: { hz: number }): Promise<{ hz?: number }>;
  thermal(): Promise<{ status?: number }>;
  /** On while a match is drawn, when quick answers from the network matter more than the battery. */
  lowLatencyNet(options: { on: boolean }): Promise<void>;
}

interface ReviewPlugin {
  requestReview(): Promise<void>;
}

interface SocialLoginPlugin {
  initialize(options: { google: { webClientId: string; mode: "online" } }): Promise<void>;
  login(options: { provider: "google"; options: { nonce: string } }): Promise<{
    result?: { idToken?: string | null };
  }>;
  logout(options: { provider: "google" }): Promise<void>;
}

const displayRatePlugin = registerPlugin<DisplayRatePlugin>("DisplayRate");
const reviewPlugin = registerPlugin<ReviewPlugin>("InAppReview");
const socialLoginPlugin = registerPlugin<SocialLoginPlugin>("SocialLogin");

export const isPhone = (): boolean => Capacitor.isNativePlatform();

/** "android", "ios" or "web". */
export const phonePlatform = (): string => Capacitor.getPlatform();

async function onPhone<T>(call: () => Promise<T>): Promise<T | undefined> {
  return isPhone() ? call() : undefined;
}

/** The screen's refresh rate and the device's heat. Answers are undefined outside the phone shell. */
export const displayRate = {
  set: (hz: number) => onPhone(() => displayRatePlugin.set({ hz })),
  thermal: () => onPhone(() => displayRatePlugin.thermal()),
  lowLatencyNet: (on: boolean) => onPhone(() => displayRatePlugin.lowLatencyNet({ on })),
};

/** Asks the platform to show its review dialog; whether it does is its own business. */
export const requestReview = () => onPhone(() => reviewPlugin.requestReview());

/** The platform's own sign-in with a Google account. `initialize` comes first. */
export const googleLogin = {
  initialize: (webClientId: string) =>
    onPhone(() => socialLoginPlugin.initialize({ google: { webClientId, mode: "online" } })),
  /** Returns the ID token for the nonce, or undefined when there is none. */
  login: (nonce: string) =>
    onPhone(async () => {
      const answer = await socialLoginPlugin.login({ provider: "google", options: { nonce } });
      return answer.result?.idToken ?? undefined;
    }),
  logout: () => onPhone(() => socialLoginPlugin.logout({ provider: "google" })),
};

type AppListener = ReturnType<typeof App.addListener>;

const stopListening = (listener: AppListener) => () => {
  listener.then((handle) => handle.remove()).catch(() => {});
};

const nothingToStop = (): void => {};

/** Calls the listener at every press of the phone's back button, until the returned function is called. */
export function onBackButton(listener: () => void): () => void {
  return isPhone() ? stopListening(App.addListener("backButton", () => listener())) : nothingToStop;
}

/** Tells the listener whenever the app comes to the front (true) or leaves it (false). */
export function onAppActive(listener: (active: boolean) => void): () => void {
  if (!isPhone()) return nothingToStop;
  return stopListening(App.addListener("appStateChange", ({ isActive }) => listener(isActive)));
}

/** The installed app's version and build, as its store knows them. */
export const appInfo = () => onPhone(() => App.getInfo());

export const exitApp = () => onPhone(() => App.exitApp());
