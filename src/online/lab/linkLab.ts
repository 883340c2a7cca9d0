/** Several clients in one process: real matches and sessions on a network and a clock that a seed drives. */
import { setBackendClient } from "../../core/backend";
import { setGridSize } from "../../core/tuning";
import { steerPlayer } from "../../sim/lab/headless";
import { stepMatch } from "../../sim/match";
import type { MatchState } from "../../sim/types";
import type { SessionStatus } from "../session/peerSession";
import type { PlayerIdentity } from "../wire";
import { LabClock } from "./labClock";
import { LinkStandIn, RelayStandIn } from "./realtimeStandIn";

/** Seconds of a frame. */
export const LAB_STEP = 1 / 30;

interface LabSession {
  game: MatchState;
  status: SessionStatus;
  connect(): Promise<void>;
  tick(dt: number): void;
}

export interface LabClient<Session extends LabSession> {
  uid: string;
  game: MatchState;
  session: Session;
  link: LinkStandIn;
  /** The page is hidden: messages arrive, but no frame is drawn. */
  hidden: boolean;
  /** What the page does in each frame besides stepping and ticking. */
  onFrame(dt: number): void;
}

export class LinkLab<Session extends LabSession> {
  readonly clock: LabClock;
  readonly relay: RelayStandIn;
  private readonly all: LabClient<Session>[] = [];

  constructor(seed: number, gridSize: number) {
    setGridSize(gridSize);
    this.clock = new LabClock(seed);
    this.relay = new RelayStandIn(this.clock);
  }

  /** Clients that have neither left nor given way to another page. */
  get clients(): LabClient<Session>[] {
    return this.all.filter(({ session: { status } }) => status !== "offline" && status !== "elsewhere");
  }

  /** Adds a player, who begins to connect. While `makeSession` runs, `backend()` is that player's client. */
  add(makeSession: (me: PlayerIdentity) => Session): LabClient<Session> {
    const name = `Pilot ${this.all.length}`;
    const uid = `u:${String(this.all.length).padStart(2, "0")}`;
    const link = new LinkStandIn(this.relay);
    setBackendClient(link.client);
    const look = { name, base: "#5b7bff", light: "#a8b9ff", hat: "", species: "kid" };
    const session = makeSession({ uid, name, look });
    const client = { uid, game: session.game, session, link, hidden: false, onFrame() {} };
    this.all.push(client);
    void session.connect();
    return client;
  }

  /** Runs the matches. All players are steered, usually as bots that walk loops and cut trails. */
  play(seconds: number, steer: (game: MatchState, dt: number) => void = steerPlayer): Promise<void> {
    return this.frames(seconds, ({ game, session, onFrame }) => {
      steer(game, LAB_STEP);
      stepMatch(game, LAB_STEP);
      session.tick(LAB_STEP);
      onFrame(LAB_STEP);
    });
  }

  /** Everybody stands still while the sessions go on, so that all news is sent. */
  rest(seconds: number): Promise<void> {
    return this.frames(seconds, ({ session }) => session.tick(LAB_STEP));
  }

  /** Rests, and then lets the last messages arrive: the copies can be compared. */
  async settle(seconds = 1): Promise<void> {
    await this.rest(seconds);
    await this.frames(0.3, () => {});
  }

  close(): void {
    this.clock.close();
    setBackendClient(null);
    setGridSize(120);
  }

  private async frames(seconds: number, frame: (client: LabClient<Session>) => void): Promise<void> {
    for (let left = Math.round(seconds / LAB_STEP); left > 0; left--) {
      for (const client of this.all) {
        if (client.session.status === "playing" && !client.hidden && !client.link.isAsleep) frame(client);
      }
      await this.clock.advance(LAB_STEP * 1000);
    }
  }
}

/** Runs something in a lab and always restores the clocks. A failure names the seed that repeats it. */
export async function inLab<Session extends LabSession, Result>(
  seed: number,
  gridSize: number,
  run: (lab: LinkLab<Session>) => Promise<Result>,
): Promise<Result> {
  const lab = new LinkLab<Session>(seed, gridSize);
  try {
    return await run(lab);
  } catch (error) {
    if (error instanceof Error) error.message += ` (again with LAB_SEEDS=${seed})`;
    throw error;
  } finally {
    lab.close();
  }
}

/** The usual seeds of a test, or those of the setting `LAB_SEEDS`: one, or a range such as "1-100". */
export function labSeeds(...usual: number[]): number[] {
  const [first, last = first] = process.env.LAB_SEEDS?.split("-").map(Number) ?? [];
  return first === undefined ? usual : Array.from({ length: last - first + 1 }, (_, i) => first + i);
}
