/** The players of a run. Mates learn of a new stage seconds apart, so all they tell names the stage on their board. */
import type { Fields } from "../../online/wire";
import type { IoMessage } from "../../online/worlds/protocol";
import { IoWorldSession } from "../../online/worlds/session";

export class RunSession extends IoWorldSession {
  /** On this client's board. */
  stage = 0;

  override send(message: IoMessage): void {
    super.send(Object.assign(message, { stage: this.stage }));
  }

  /** Land of another stage counts for nothing. Peers with an older version of the game name none. */
  protected override read(fields: Fields): void {
    const { t, stage = this.stage } = fields;
    if (stage === this.stage) super.read(fields);
    else if (t !== "own") super.read({ ...fields, owned: [], runs: [] });
  }
}
