import { waitAtMost } from "../../../core/patience";
import { type RowChange, watchRows } from "../../../core/rowFeeds";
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
  updateRoomSettings,
} from "../../../online/rooms/api";
import { setRoomPrivacy, startOnlineMatch } from "../../../online/rooms/calls";
import { countDownTo } from "../../../online/rooms/countDown";
import { roundSearch } from "../../../online/rooms/plan";
import { forgetRoomPin, recallRoomPin, rememberRoomPin } from "../../../online/rooms/roomPin";
import type { TeamId } from "../../../online/rooms/teams";
import { syncServerClock } from "../../../online/serverClock";
import { pageHidden } from "../../../shell/pageHidden";
import type { PlaySearch } from "../../../shell/routeSearch";
import { ownRoomLook } from "../player";
import { OFFLINE, problemOf } from "../problems";

/** The server frees a seat that was not written for three minutes. */
const HEARTBEAT_MS = 60_000;
const RETRY_MS = 2000;
/** A silent server keeps nobody in the lobby for longer. */
const LEAVE_WAIT_MS = 2000;

interface LobbyView {
  /** Null until the player is known to have a seat in it. */
  room: Room | null;
  /** In seat order. */
  players: readonly RoomPlayer[];
  /** As this tab remembers it. */
  pin: string | null;
  /** Seconds to the start; null before the host has started. */
  countdown: number | null;
  /** Stands in place of the room, for good; for `t`. */
  stopMessage: string | null;
}

interface LobbyExits {
  toHub(): void;
  toRound(search: PlaySearch): void;
}

/**
 * One player's stay in the waiting room, from its address to the start of the round. The feed only says that
 * something has changed: what is shown comes from reads, one after the other, so that no older state overtakes a newer.
 */
export class Lobby {
  readonly view = createStore<LobbyView>(() => ({
    room: null,
    players: [],
    pin: recallRoomPin(this.code),
    countdown: null,
    stopMessage: null,
  }));

  private readonly code: string;
  private readonly userId: string;
  private readonly exits: LobbyExits;
  private following = true;
  private disposed = false;
  private leaving = false;
  private counting = false;
  /** What ends with the following. */
  private readonly stops: (() => void)[] = [];
  private heartbeat: ReturnType<typeof setTimeout> | undefined;
  private retry: ReturnType<typeof setTimeout> | undefined;
  /** The last read that was asked for, and whether it still waits for its turn. */
  private reads = Promise.resolve();
  private readWaits = false;

  constructor(code: string, userId: string, exits: LobbyExits) {
    this.code = code;
    this.userId = userId;
    this.exits = exits;
    void syncServerClock();
    void this.open();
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
    return this.write(
      (roomId) => setPlayerTeam(roomId, this.userId, team),
      () => "room.teamFailed",
    );
  }

  changeSettings(settings: RoomSettings): Promise<void> {
    return this.write((roomId) => updateRoomSettings(roomId, settings), problemOf);
  }

  start(): Promise<void> {
    return this.write(
      (roomId) => startOnlineMatch({ data: { roomId } }),
      (error) => problemOf(error, "room.startFailed"),
    );
  }

  /** Locks the room with a PIN, or opens it with null. A failure is thrown and changes nothing. */
  async setPin(pin: string | null): Promise<void> {
    const roomId = this.view.get().room?.id;
    if (!roomId) return;
    const room = await setRoomPrivacy({ data: { roomId, isPrivate: pin !== null, pin: pin ?? undefined } });
    if (pin === null) forgetRoomPin(this.code);
    else rememberRoomPin(this.code, pin);
    this.show({ room, pin });
  }

  /** A guest frees the seat; the host closes the room. */
  async leave(): Promise<void> {
    if (this.leaving) return;
    this.leaving = true;
    this.stopFollowing();
    const { room } = this.view.get();
    if (room) {
      if (this.isHost) forgetRoomPin(this.code);
      // A read under way may be taking the seat again.
      const left = this.reads.then(() =>
        this.isHost ? closeRoom(room.id) : leaveRoom(room.id, this.userId),
      );
      await waitAtMost(LEAVE_WAIT_MS, left);
    }
    if (!this.disposed) this.exits.toHub();
  }

  /** The page is gone. The seat stays: the round needs it, and so does a page that is loaded again. */
  dispose(): void {
    this.disposed = true;
    this.stopFollowing();
  }

  /** The player has walked off without Leave. A guest's seat would hold up the start; a host may come back. */
  abandon(): void {
    this.dispose();
    if (!this.isHost) void this.leave();
  }

  private async write(
    request: (roomId: string) => Promise<void>,
    messageOf: (error: unknown) => string,
  ): Promise<void> {
    const roomId = this.view.get().room?.id;
    if (!roomId || !this.following) return;
    await request(roomId).then(
      () => this.refresh(roomId),
      (error) => this.stop(messageOf(error)),
    );
  }

  // ---------------------------------------------------------------- following the room

  private async open(): Promise<void> {
    try {
      const room = await getRoomByCode(this.code);
      if (!room) return this.stop("room.closed");
      await this.accept(room, await listPlayers(room.id));
      if (this.following) this.follow(room.id);
    } catch (error) {
      this.stop(problemOf(error));
    }
  }

  private follow(roomId: string): void {
    const refresh = (): void => void this.refresh(roomId);
    // Deletes come from every room of the server.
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
      pageHidden.subscribe((hidden) => !hidden && this.beat()),
    );
    this.beat();
  }

  private beat(): void {
    void this.writeReady(this.ownSeat?.is_ready ?? false);
  }

  /** Every write of the flag is a heartbeat, so none can follow close upon a press and take it back. */
  private writeReady(ready: boolean): Promise<void> {
    clearTimeout(this.heartbeat);
    if (this.following) this.heartbeat = setTimeout(() => this.beat(), HEARTBEAT_MS);
    return this.write((roomId) => setReady(roomId, this.userId, ready), problemOf);
  }

  /** Reads room and seats again. A burst of changes shares one read. */
  private refresh(roomId: string): Promise<void> {
    if (this.readWaits) return this.reads;
    this.readWaits = true;
    this.reads = this.reads.then(() => {
      this.readWaits = false;
      return this.read(roomId);
    });
    return this.reads;
  }

  private async read(roomId: string): Promise<void> {
    if (!this.following) return;
    clearTimeout(this.retry);
    try {
      const [room, players] = await Promise.all([getRoomByCode(this.code), listPlayers(roomId)]);
      // The code of a closed room is free for another.
      if (room?.id === roomId) await this.accept(room, players);
      else this.stop("room.hostClosed");
    } catch {
      // A failed read says nothing about room or seat, but the change behind it may have been the start.
      if (this.following) this.retry = setTimeout(() => this.refresh(roomId), RETRY_MS);
    }
  }

  /** Shows what a read has found, if the player has a seat in it. */
  private async accept(room: Room, players: readonly RoomPlayer[]): Promise<void> {
    if (!this.following) return;
    if (!players.some(({ user_id }) => user_id === this.userId)) return this.takeSeat(room);
    this.show({ room, players });
    if (room.status === "playing" && room.match_started_at) this.countIn(room, room.match_started_at);
  }

  private async takeSeat(room: Room): Promise<void> {
    if (!room.is_public) {
      this.stopFollowing();
      return this.exits.toHub();
    }
    try {
      await joinRoom(room, this.userId, ownRoomLook());
    } catch (error) {
      if (problemOf(error) === OFFLINE) throw error;
      return this.stop(problemOf(error));
    }
    await this.accept(room, await listPlayers(room.id));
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

  private show(change: Partial<LobbyView>): void {
    this.view.set({ ...this.view.get(), ...change });
  }

  private stop(stopMessage: string): void {
    if (!this.following) return;
    this.stopFollowing();
    this.show({ stopMessage, countdown: null });
  }

  private stopFollowing(): void {
    this.following = false;
    clearTimeout(this.heartbeat);
    clearTimeout(this.retry);
    for (const stop of this.stops.splice(0)) stop();
  }
}
