import { setAlarm } from "../../../core/alarm";
import { waitAtMost } from "../../../core/patience";
import { type RowChange, watchRows } from "../../../core/rowFeeds";
import { callUntilAnswered, IMPATIENT_TRIES, Refusal } from "../../../core/rpc";
import { createStore } from "../../../core/store";
import {
  closeRoom,
  getRoomByCode,
  joinRoom,
  leaveRoom,
  listPlayers,
  type Room,
  type RoomPlayer,
  type RoomSettings,
  setPlayerTeam,
  setReady,
  settingColumns,
  updateRoomSettings,
} from "../../../online/rooms/api";
import { setRoomPrivacy, startOnlineMatch } from "../../../online/rooms/calls";
import { countDownTo } from "../../../online/rooms/countDown";
import { roundSearch } from "../../../online/rooms/plan";
import { forgetRoomPin, recallRoomPin, rememberRoomPin } from "../../../online/rooms/roomPin";
import type { TeamId } from "../../../online/rooms/teams";
import { serverClockNow, syncServerClock } from "../../../online/serverClock";
import { pageHidden } from "../../../shell/pageHidden";
import type { PlaySearch } from "../../../shell/routeSearch";
import { ownRoomLook } from "../player";
import { OFFLINE, type Problem, problemOf } from "../problems";
import { Reader } from "./reader";
import { newWish, type Wish, want } from "./wish";

/** A seat without a heartbeat for so long belongs to a closed or sleeping tab. The start ignores it. */
const QUIET_MS = 60_000;
/** Short enough that an open page never seems quiet, even when a write needs a retry. */
const HEARTBEAT_MS = 45_000;
/** Leaving waits no longer than this for a silent server. */
const LEAVE_WAIT_MS = 2000;

interface LobbyView {
  /** Null until the player is known to have a seat in it. */
  room: Room | null;
  /** In seat order. */
  players: readonly RoomPlayer[];
  /** Players for whose READY the start waits. */
  awaited: number;
  /** The room's PIN, if this tab remembers it. */
  pin: string | null;
  /** The host has pressed START. */
  starting: boolean;
  /** Seconds to the start; null before the host has started. */
  countdown: number | null;
  /** Shown instead of the room. */
  stopMessage: Problem | null;
}

interface LobbyExits {
  /** With the code of a private room, the hub asks for its PIN. */
  toHub(lockedCode?: string): void;
  toRound(search: PlaySearch): void;
}

/**
 * One player's stay in the waiting room, from its address to the start of the round. It shows the rows as
 * last read: the feed only says that something has changed, and a read tells whether a write without an
 * answer has arrived. So network failures end nothing. Only a refusal by the server does, or a closed room.
 */
export class Lobby {
  readonly view = createStore<LobbyView>(() => ({
    room: null,
    players: [],
    awaited: 0,
    pin: recallRoomPin(this.code),
    starting: false,
    countdown: null,
    stopMessage: null,
  }));

  private following = true;
  private disposed = false;
  private leaving = false;
  private counting = false;
  /** Called when the lobby stops following the room. */
  private readonly stops: (() => void)[] = [];

  /** Known from the first read on. */
  private roomId = "";
  /** As they were read last, once the player has a seat. */
  private rows: { room: Room; players: readonly RoomPlayer[] } | null = null;
  private readonly settings = this.wish<RoomSettings>(updateRoomSettings);
  private readonly ready = this.wish<Pick<RoomPlayer, "is_ready">>((roomId, { is_ready = false }) =>
    setReady(roomId, this.userId, is_ready),
  );
  private readonly team = this.wish<{ team: TeamId }>(async (roomId, { team }) => {
    if (team) await setPlayerTeam(roomId, this.userId, team);
  });
  /** Set while a seat is being taken. */
  private seating: Promise<void> | null = null;
  private readonly reader = new Reader(
    () => this.readRows(),
    ([room, players]) => this.accept(room, players),
    // A failed read says nothing about room or seat, and a single one isn't worth a message.
    (reads) => reads > 1 && this.showOffline(),
  );

  private stopHeartbeat = (): void => {};
  private stopAwaiting = (): void => {};

  constructor(
    private readonly code: string,
    private readonly userId: string,
    private readonly exits: LobbyExits,
  ) {
    this.reader.refresh();
  }

  get isHost(): boolean {
    return this.view.get().room?.host_id === this.userId;
  }

  get ownSeat(): RoomPlayer | undefined {
    return this.view.get().players.find(({ user_id }) => user_id === this.userId);
  }

  // ---------------------------------------------------------------- what the player does

  toggleReady(): Promise<void> {
    return this.writeReady(!this.ownSeat?.is_ready);
  }

  moveToTeam(team: TeamId): Promise<void> {
    return this.want(this.team, { team }, () => "room.teamFailed");
  }

  changeSettings(settings: RoomSettings): Promise<void> {
    return this.want(this.settings, settings);
  }

  async start(): Promise<void> {
    if (this.view.get().starting) return;
    this.show({ starting: true });
    try {
      // The round is played with the settings that the host sees.
      await this.settings.writing;
      await callUntilAnswered(async () => {
        if (this.following && !this.counting) await startOnlineMatch({ data: { roomId: this.roomId } });
      });
      this.readAnew();
    } catch (error) {
      this.show({ starting: false });
      if (error instanceof Refusal) this.stop(problemOf(error, "room.startFailed"));
    }
  }

  /** Locks the room with a PIN, or opens it with null. A failure is thrown and changes nothing. */
  async setPin(pin: string | null): Promise<void> {
    const data = { roomId: this.roomId, isPrivate: pin !== null, pin: pin ?? undefined };
    await callUntilAnswered(() => setRoomPrivacy({ data }), IMPATIENT_TRIES);
    if (pin === null) forgetRoomPin(this.code);
    else rememberRoomPin(this.code, pin);
    this.show({ pin });
    if (this.rows) this.rows.room = { ...this.rows.room, is_public: pin === null };
    this.showRows();
    this.readAnew();
  }

  /** A guest frees the seat; the host closes the room. */
  async leave(): Promise<void> {
    if (this.leaving) return;
    this.leaving = true;
    // Behind a fault of the line the room still stands, and a host may come back to it.
    await waitAtMost(LEAVE_WAIT_MS, this.giveUp(!this.view.get().stopMessage));
    if (!this.disposed) this.exits.toHub();
  }

  /** Called when the page goes. The seat stays: the round needs it, and so does a page that is reloaded. */
  dispose(): void {
    this.disposed = true;
    this.stopFollowing();
  }

  /** The player left the page without "Leave". A guest's seat would hold up the start; a host may return. */
  abandon(): void {
    this.disposed = true;
    if (!this.leaving) void this.giveUp(false);
  }

  /** Stops the lobby and frees a guest's seat. A host's room is closed only if `closes`. */
  private async giveUp(closes: boolean): Promise<void> {
    this.stopFollowing();
    const { room: shown, stopMessage } = this.view.get();
    // After a refusal or the end of the room there is nothing to give up.
    if (stopMessage && stopMessage !== OFFLINE) return;
    await this.seating;
    // Players are seated on the way into the lobby, and may leave before it has read its room.
    const read = () => getRoomByCode(this.code);
    const room = shown ?? (await callUntilAnswered(read).catch(() => null));
    if (room && room.host_id !== this.userId) return leaveRoom(room.id, this.userId);
    if (!room || !closes) return;
    forgetRoomPin(this.code);
    await closeRoom(room.id);
  }

  private wish<Columns>(write: (roomId: string, wanted: Partial<Columns>) => Promise<void>): Wish<Columns> {
    return newWish(async (wanted) => {
      if (!this.following) return;
      await write(this.roomId, wanted);
      this.reader.outdate();
    });
  }

  private async want<Columns>(
    wish: Wish<Columns>,
    change: Partial<Columns>,
    messageOf = (error: Refusal) => problemOf(error),
  ): Promise<void> {
    if (!this.following || !this.rows) return;
    const written = want(wish, change);
    this.showRows();
    try {
      await written;
      this.reader.refresh();
    } catch (error) {
      if (error instanceof Refusal) this.stop(messageOf(error));
    }
  }

  // ---------------------------------------------------------------- following the room

  private follow(roomId: string): void {
    const refresh = (): void => this.reader.refresh();
    // Deletions arrive from all rooms of the server, whatever the filter.
    const onSeat = (change: RowChange<RoomPlayer>): void => {
      if (change.eventType !== "DELETE" || change.old.room_id === roomId) refresh();
    };
    const onRoom = (change: RowChange<Room>): void => {
      if (change.eventType !== "DELETE") refresh();
      else if (change.old.id === roomId) this.stop("room.hostClosed");
    };
    const feeds = [
      { table: "room_players", filter: `room_id=eq.${roomId}`, onChange: onSeat },
      { table: "rooms", filter: `id=eq.${roomId}`, onChange: onRoom },
    ];
    this.stops.push(
      watchRows(`room-${roomId}`, feeds, refresh),
      // A phone stops all timers while the player passes the code on in another app.
      pageHidden.subscribe((hidden) => {
        if (hidden) return;
        refresh();
        this.beat();
      }),
    );
    this.beat();
  }

  private beat(): void {
    void syncServerClock().then(() => this.showRows());
    void this.writeReady(this.ownSeat?.is_ready ?? false);
  }

  /** Every write of the flag is a heartbeat. */
  private writeReady(is_ready: boolean): Promise<void> {
    this.stopHeartbeat();
    if (this.following) this.stopHeartbeat = setAlarm(() => this.beat(), HEARTBEAT_MS);
    return this.want(this.ready, { is_ready });
  }

  private readAnew(): void {
    this.reader.outdate();
    this.reader.refresh();
  }

  private async readRows(): Promise<[Room | null, RoomPlayer[]]> {
    if (this.roomId) return Promise.all([getRoomByCode(this.code), listPlayers(this.roomId)]);
    const room = await getRoomByCode(this.code);
    return [room, room ? await listPlayers(room.id) : []];
  }

  /** Shows what a read has found, if the player has a seat in it. */
  private accept(room: Room | null, players: readonly RoomPlayer[]): void {
    // The code of a closed room may belong to another one by now.
    if (!room || (this.roomId && room.id !== this.roomId)) {
      return this.stop(this.roomId ? "room.hostClosed" : "room.closed");
    }
    this.roomId = room.id;
    const seat = players.find(({ user_id }) => user_id === this.userId);
    if (!seat || seat.left_at) return this.takeSeat(room, seat !== undefined);
    // What the server has taken stands in these rows.
    for (const wish of [this.settings, this.ready, this.team]) if (!wish.writing) wish.wanted = {};
    const isFirst = !this.rows;
    this.rows = { room, players };
    this.showRows();
    if (isFirst) this.follow(room.id);
    if (room.status === "playing" && room.match_started_at) this.countIn(room, room.match_started_at);
  }

  /** `isOld`: the player has left it, and needs no PIN to take it back. */
  private takeSeat(room: Room, isOld: boolean): void {
    if (!room.is_public && !isOld && room.host_id !== this.userId) {
      this.stopFollowing();
      return this.exits.toHub(room.code);
    }
    this.seating ??= joinRoom(room, this.userId, ownRoomLook())
      .then(
        () => this.readAnew(),
        (error) => {
          if (error instanceof Refusal) return this.stop(problemOf(error));
          this.showOffline();
          this.reader.readLater();
        },
      )
      .finally(() => {
        this.seating = null;
      });
  }

  private countIn(room: Room, startedAt: string): void {
    if (this.counting) return;
    this.counting = true;
    const onSeconds = (countdown: number): void => {
      if (countdown !== this.view.get().countdown) this.show({ countdown });
      if (countdown > 0) return;
      this.stopFollowing();
      this.exits.toRound(roundSearch(room, this.isHost));
    };
    this.stops.push(countDownTo(startedAt, onSeconds));
  }

  // ---------------------------------------------------------------- what the player sees

  /** Shows the rows as last read, with the player's own pending changes on top. */
  private showRows(): void {
    if (!this.rows || !this.following) return;
    const own = { ...this.ready.wanted, ...this.team.wanted };
    const players = this.rows.players.map((seat) =>
      seat.user_id === this.userId ? { ...seat, ...own } : seat,
    );
    this.show({
      room: { ...this.rows.room, ...settingColumns(this.settings.wanted) },
      players,
      awaited: this.countAwaited(players),
      stopMessage: null,
    });
  }

  /** Counts the players for whom the start waits, and again when the next one may have gone quiet. */
  private countAwaited(players: readonly RoomPlayer[]): number {
    const now = serverClockNow();
    const patience = players
      .filter(({ is_ready }) => !is_ready)
      .map(({ user_id, seen_at }) =>
        user_id === this.userId ? QUIET_MS : Math.min(QUIET_MS, Date.parse(seen_at) + QUIET_MS - now),
      )
      .filter((ms) => ms > 0);
    this.stopAwaiting();
    if (patience.length > 0) this.stopAwaiting = setAlarm(() => this.showRows(), Math.min(...patience));
    return patience.length;
  }

  private show(change: Partial<LobbyView>): void {
    this.view.set({ ...this.view.get(), ...change });
  }

  /** Only while there is no room to show. The room appears by itself after a reconnect. */
  private showOffline(): void {
    if (this.following && !this.rows) this.show({ stopMessage: OFFLINE });
  }

  private stop(stopMessage: Problem): void {
    if (!this.following) return;
    this.stopFollowing();
    this.show({ stopMessage, countdown: null });
  }

  private stopFollowing(): void {
    this.following = false;
    this.stopHeartbeat();
    this.reader.stop();
    this.stopAwaiting();
    for (const stop of this.stops.splice(0)) stop();
  }
}
