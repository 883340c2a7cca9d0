import { type Browser, chromium, type Page } from "playwright-core";
import type { ScreenName, Visitor } from "../src/core/sheet";
import { isKidUsername, kidEmail } from "../src/data/names/kidNames";
import { findChromium } from "./programs.mjs";

const touch = (width: number, height: number) => ({
  viewport: { width, height },
  hasTouch: true,
  isMobile: true,
});

const SCREENS = {
  small: touch(320, 568),
  phone: touch(390, 844),
  landscape: touch(844, 390),
  tablet: touch(768, 1024),
  tabletWide: touch(1024, 768),
  desktop: { viewport: { width: 1440, height: 900 } },
} satisfies Record<ScreenName, object>;

/**
 * Starts the machine's own Chromium. 3D is drawn in software, so that it works everywhere; 2D stays off that road,
 * where a canvas takes thirty times as long.
 */
export async function launchBrowser(): Promise<Browser> {
  const executablePath = findChromium();
  if (!executablePath)
    throw new Error("Chromium is missing: install it, or name it in the setting CHROMIUM.");
  return chromium.launch({
    executablePath,
    // The sandbox refuses to start for root.
    chromiumSandbox: process.getuid?.() !== 0,
    args: [
      "--use-angle=swiftshader",
      "--enable-unsafe-swiftshader",
      "--disable-accelerated-2d-canvas",
      "--disable-gpu-rasterization",
      "--disable-gpu-compositing",
      "--autoplay-policy=no-user-gesture-required",
    ],
  });
}

/** What the phone puts into the page, as far as the game's back button needs it. */
interface PhoneWindow {
  androidBridge: object;
  pressBack(): void;
  Capacitor: {
    PluginHeaders: object[];
    nativeCallback?(plugin: string, method: string, options: { eventName: string }, call: () => void): void;
    nativePromise?(): Promise<void>;
  };
}

/** Runs in the page before the game. Leaving the app shows an empty page. */
function beginPhoneApp(): void {
  const phone = window as unknown as PhoneWindow;
  const methods = [{ name: "addListener" }, { name: "exitApp", rtype: "promise" }];
  phone.androidBridge = {};
  phone.Capacitor = { PluginHeaders: [{ name: "App", methods }] };
  phone.Capacitor.nativeCallback = (_plugin, _method, { eventName }, call) => {
    if (eventName === "backButton") phone.pressBack = call;
  };
  phone.Capacitor.nativePromise = async () => window.location.assign("about:blank");
}

/** A blank page on a device of its own, whose player is known to the game at `baseURL`. */
export async function newVisitor(
  browser: Browser,
  baseURL: string,
  screen: ScreenName,
  { firstVisit, account, app, language, child }: Visitor,
  deviceScaleFactor = 1,
): Promise<Page> {
  const context = await browser.newContext({
    ...SCREENS[screen],
    deviceScaleFactor,
    baseURL,
    locale: language ?? "en-US",
  });
  const stored: [key: string, text: string][] = [];
  if (!firstVisit) {
    const year = child ? new Date().getFullYear() - 8 : 1990;
    stored.push(["quillmoor.ageGate.v1", JSON.stringify({ year, month: 1, answeredAt: "" })]);
    stored.push(["quillmoor.starter.v1", "sunny"]);
  }
  if (account) stored.push(["quillmoor.auth", await signIn(baseURL, account)]);
  await context.addInitScript((items) => {
    // Later pages of this visit keep what the game has written since.
    for (const [key, text] of items) if (localStorage.getItem(key) === null) localStorage.setItem(key, text);
  }, stored);
  if (app) await context.addInitScript(beginPhoneApp);
  return context.newPage();
}

/** Signs in, the first time with a new account, and returns the session as the game stores it. */
async function signIn(baseURL: string, name: string): Promise<string> {
  const kid = isKidUsername(name);
  const email = kid ? kidEmail(name) : `${name}@example.org`;
  const body = JSON.stringify({
    email,
    username: name,
    password: kid ? "a secret word" : `secret of ${name}`,
  });
  const ask = (path: string) =>
    fetch(`${baseURL}/${path}`, {
      method: "POST",
      // Each from an address of its own, so that a crowd does not meet the limits of one.
      headers: {
        apikey: "local",
        "content-type": "application/json",
        "x-forwarded-for": `device-of-${name}`,
      },
      body,
    });
  if (kid) await ask("functions/v1/kid-signup");
  let answer = await ask("auth/v1/token?grant_type=password");
  if (!answer.ok && !kid) answer = await ask("auth/v1/signup");
  if (!answer.ok) throw new Error(`No account for ${name}: ${await answer.text()}`);
  return answer.text();
}
