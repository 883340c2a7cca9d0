/** One player of the lab: a device with its connection, and the page that is open on it. */
import { vi } from "vitest";
import type { ProfileRow } from "../../../../data/types";
import { backendOver } from "../../../../online/lab/callsStandIn";
import { type Device, LabPage, StoreStandIn } from "../../../../online/lab/labPage";
import { LinkStandIn, type RelayStandIn } from "../../../../online/lab/realtimeStandIn";
import type { RoomServer } from "../../../../online/lab/roomServer";
import type { PlaySearch } from "../../../../shell/routeSearch";
import type { MatchEntity } from "../../../../sim/types";
import type { Trouble } from "./plan";
import type { Pilot, PlayPage } from "./playPage";
import { shareModules } from "./sharedModules";

shareModules();

export class LabPlayer {
  page: LabPage;
  link: LinkStandIn;
  /** Null until the page has loaded. */
  game: PlayPage | null = null;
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

  constructor(
    readonly profile: ProfileRow,
    /** What stands in the address bar. */
    private search: PlaySearch,
    private readonly relay: RelayStandIn,
    private readonly server: RoomServer,
    private readonly pilot: Pick<Pilot, "fallsAfter" | "onCard">,
  ) {
    this.page = new LabPage(relay.clock, this.device);
    this.link = new LinkStandIn(relay);
  }

  get uid(): string {
    return `u:${this.profile.id}`;
  }

  get isHost(): boolean {
    return this.search.host === 1;
  }

  /** Whether the page draws frames. */
  get isVisible(): boolean {
    const { page } = this;
    return !page.isClosed && !page.isAsleep && !page.document.hidden;
  }

  /** Whether, besides, it is connected. */
  get isWatching(): boolean {
    const { link } = this;
    return this.isVisible && this.game?.play !== null && link.isConnected() && !link.isMuted;
  }

  /** The living entities that this client controls. */
  get living(): MatchEntity[] {
    const entities = this.game?.play?.match.entities ?? [];
    return entities.filter(({ remote, departed, alive }) => !remote && !departed && alive);
  }

  get isGone(): boolean {
    return this.game === null && this.loadsAt === Infinity;
  }

  /** Starts something that keeps the player from the game. */
  trouble(kind: Trouble["kind"], seconds: number): void {
    if (this.game?.view === "left") return;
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
    this.page.close();
    this.link.close();
    this.game = null;
    this.loadsAt = Math.max(this.offlineUntil, this.relay.clock.now + seconds * 1000);
  }

  /** Called in each frame of the lab. */
  async frame(): Promise<void> {
    const { now } = this.relay.clock;
    if (now >= this.loadsAt) {
      this.loadsAt = Infinity;
      await this.load((pilot, { PlayPage }) => {
        this.game = new PlayPage(pilot, this.search);
      });
    }
    if (this.page.document.hidden && now >= this.hiddenUntil) this.page.setHidden(false);
    this.page.frame();
  }

  /** For a player who plays no more. */
  openMenu(): Promise<void> {
    this.page.close();
    return this.load((pilot, { openMenu }) => openMenu(pilot));
  }

  private async load(open: (pilot: Pilot, modules: typeof import("./playPage")) => void): Promise<void> {
    const { relay, device, profile, server } = this;
    const page = new LabPage(relay.clock, device);
    const link = new LinkStandIn(relay);
    link.enter = (run) => void page.enter(run);
    Object.assign(this, { page, link });
    const pilot: Pilot = {
      ...this.pilot,
      profile,
      client: backendOver(link, server, profile.id),
      onAddress: (search) => {
        this.search = search;
      },
    };
    vi.resetModules();
    await page.enter(async () => open(pilot, await import("./playPage")));
  }
}
