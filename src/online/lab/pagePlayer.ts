/** A player of a lab whose page can be hidden, cut off and loaded anew, with the device on which it is open. */
import { vi } from "vitest";
import { type Device, LabPage, StoreStandIn } from "./labPage";
import { LinkStandIn, type RelayStandIn } from "./realtimeStandIn";
import { shareModules } from "./sharedModules";

shareModules();

/**
 * "cut off" has no network at all, "late" loads the page only some time after the others, "gone" closes the tab, and
 * "clock set" sets the device's clock ahead by the seconds that other troubles last.
 */
export type TroubleKind =
  "hidden" | "cut off" | "socket lost" | "asleep" | "late" | "reloaded" | "gone" | "clock set";

export abstract class PagePlayer<Game extends object> {
  page: LabPage;
  link: LinkStandIn;
  /** Null until the page has loaded. */
  game: Game | null = null;
  /** Lab time at which the page loads next. */
  loadsAt = Infinity;
  /** Lab time until which the player was last kept from the game. */
  awayUntil = 0;
  private offlineUntil = 0;
  private hiddenUntil = 0;
  private readonly device: Device = {
    localStorage: new StoreStandIn(),
    sessionStorage: new StoreStandIn(),
    clockError: Math.floor((Math.random() - 0.5) * 120_000),
  };

  constructor(private readonly relay: RelayStandIn) {
    this.page = new LabPage(relay.clock, this.device);
    this.link = new LinkStandIn(relay);
  }

  /** Imports the game, whose modules are new for each page, and begins it. */
  protected abstract open(): Promise<Game>;

  /** Whether the page draws frames. */
  get isVisible(): boolean {
    const { page } = this;
    return !page.isClosed && !page.isAsleep && !page.document.hidden;
  }

  /** Starts something that keeps the player from the game. */
  trouble(kind: TroubleKind, seconds: number): void {
    if (kind === "clock set") {
      this.device.clockError += seconds * 1000;
      return;
    }
    if (kind === "late" || kind === "reloaded" || kind === "gone") {
      this.unload(seconds);
      this.awayUntil = this.loadsAt;
      return;
    }
    // The other kinds befall an open page, and the next one starts without them.
    if (!this.game) return;
    const { page, link } = this;
    const end = this.relay.clock.now + seconds * 1000;
    this.awayUntil = Math.max(this.awayUntil, end);
    if (kind === "hidden") {
      this.hiddenUntil = Math.max(this.hiddenUntil, end);
      page.setHidden(true);
    } else if (kind === "cut off") {
      this.offlineUntil = Math.max(this.offlineUntil, end);
      link.cutOff(seconds);
    } else if (kind === "socket lost") {
      link.close(seconds);
    } else {
      page.sleep(seconds);
      link.sleep(seconds);
    }
  }

  /** Closes the page, and loads it again after so many seconds. */
  unload(seconds: number): void {
    const { page } = this;
    if (!page.isAsleep) page.enter(() => page.window.dispatchEvent(new Event("pagehide")));
    page.close();
    this.link.close();
    this.game = null;
    this.loadsAt = Math.max(this.offlineUntil, this.relay.clock.now + seconds * 1000);
  }

  /** Called in each frame of the lab. */
  async frame(): Promise<void> {
    const { now } = this.relay.clock;
    if (now >= this.loadsAt) {
      this.loadsAt = Infinity;
      await this.load(async () => {
        this.game = await this.open();
      });
    }
    if (this.page.document.hidden && now >= this.hiddenUntil) this.page.setHidden(false);
    this.page.frame();
  }

  /** Runs `open` on a new page. */
  protected async load(open: () => Promise<void>): Promise<void> {
    const page = new LabPage(this.relay.clock, this.device);
    const link = new LinkStandIn(this.relay);
    link.enter = (run) => void page.enter(run);
    Object.assign(this, { page, link });
    vi.resetModules();
    await page.enter(open);
  }
}
