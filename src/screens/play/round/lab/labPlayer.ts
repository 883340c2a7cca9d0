/** One player of the lab. */
import type { ProfileRow } from "../../../../data/types";
import { backendOver } from "../../../../online/lab/callsStandIn";
import { PagePlayer, type TroubleKind } from "../../../../online/lab/pagePlayer";
import type { RelayStandIn } from "../../../../online/lab/realtimeStandIn";
import type { RoomServer } from "../../../../online/lab/roomServer";
import type { PlaySearch } from "../../../../shell/routeSearch";
import type { MatchEntity } from "../../../../sim/types";
import type { Pilot, PlayPage } from "./playPage";

export class LabPlayer extends PagePlayer<PlayPage> {
  constructor(
    readonly profile: ProfileRow,
    /** What stands in the address bar. */
    private search: PlaySearch,
    relay: RelayStandIn,
    private readonly server: RoomServer,
    private readonly habits: Pick<Pilot, "fallsAfter" | "onCard">,
  ) {
    super(relay);
  }

  /**
   * Has the form of the entities' uids, with which the lab compares it: profile id "ana" gives
   * "u:ana".
   */
  get uid(): string {
    return `u:${this.profile.id}`;
  }

  get isHost(): boolean {
    return this.search.host === 1;
  }

  /** Whether the page draws frames of a round and is connected. */
  get isWatching(): boolean {
    const { link } = this;
    return this.isVisible && this.game?.play !== null && link.isConnected() && !link.isMuted;
  }

  /** The living entities that this client controls. */
  get living(): MatchEntity[] {
    const entities = this.game?.play?.match.entities ?? [];
    // Computer players that this client moves count too, so the list can outlast the player's own
    // entity.
    return entities.filter(({ remote, departed, alive }) => !remote && !departed && alive);
  }

  /**
   * A missing game alone isn't enough: seat 2 starts without one, but with loadsAt at 200 its page
   * is still to come.
   */
  get isGone(): boolean {
    return this.game === null && this.loadsAt === Infinity;
  }

  override trouble(kind: TroubleKind, seconds: number): void {
    // Troubles that fall due after the player has left the room are dropped; a page without a game
    // still gets them.
    if (this.game?.view !== "left") super.trouble(kind, seconds);
  }

  /** For a player who plays no more. */
  openMenu(): Promise<void> {
    this.page.close();
    return this.load(async () => (await import("./playPage")).openMenu(this.pilot()));
  }

  protected async open(): Promise<PlayPage> {
    // Imported here and not at the top, because each page needs its own copy of the game's module
    // variables.
    const { PlayPage } = await import("./playPage");
    return new PlayPage(this.pilot(), this.search);
  }

  private pilot(): Pilot {
    const { profile, habits, link, server } = this;
    return {
      ...habits,
      profile,
      client: backendOver(link, server, profile.id),
      // The page reports each round it moves on to, so a later open starts there and not in the
      // first round.
      onAddress: (search) => {
        this.search = search;
      },
    };
  }
}
