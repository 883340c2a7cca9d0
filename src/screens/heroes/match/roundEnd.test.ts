import { beforeEach, expect, test, vi } from "vitest";
import { labSeeds } from "../../../online/lab/linkLab";
import { playEnd } from "./lab/endLab";

// Calls get lost here.
beforeEach(() => void vi.spyOn(console, "warn").mockImplementation(() => {}));

test.each(labSeeds(1, 2, 3, 4, 5, 6, 7, 8))(
  "all who stayed to the end of a round are paid alike, seed %i",
  async (seed) => expect(await playEnd(seed)).toEqual([]),
  // A range of seeds may share the machine.
  600_000,
);
