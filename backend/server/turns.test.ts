/*
 * Checks the order, the limit and the failures of takeTurns.
 */
import { expect, it } from "vitest";
import { takeTurns } from "./turns";

it("lets a newcomer pass a long line, refuses a line that is too long, and outlives a failure", async () => {
  const turns = takeTurns({ atOnce: 1, waiting: 4 });
  const order: string[] = [];
  const answers = await Promise.allSettled(
    [..."aaaaaab"].map((caller) =>
      turns.take(caller, async () => {
        if (order.push(caller) === 1) throw new Error("the first fails");
      }),
    ),
  );
  // The first runs at once and four wait, so the sixth is refused; b follows the second a.
  expect(order.join("")).toBe("aabaaa");
  expect(answers[5]).toMatchObject({ reason: { status: 429 } });
});
