// @vitest-environment jsdom
import { beforeEach, expect, test, vi } from "vitest";
import { drawPortrait, type Portrait, portraitEntity } from "./portraitFit";
import { requestSnapshot, snapshotUrls } from "./snapshots";

// Only the drawing is replaced; `portraitEntity` stays real, since `portrait` below calls it.
vi.mock("./portraitFit", async (original) => ({ ...(await original()), drawPortrait: vi.fn() }));
const draw = vi.mocked(drawPortrait);

function portrait(species: string): Portrait {
  const look = { species, base: "#ff5ea8", light: "#ffa6d1", hat: "", shirt: "", glasses: "" };
  // The species alone is the key here. `snapshotUrls` is not emptied between tests, so each test
  // needs species of its own.
  return { entity: portraitEntity(look, "HAPPY"), size: 50, scale: 1, center: false, key: species };
}

beforeEach(() => {
  draw.mockClear();
  const canvas = HTMLCanvasElement.prototype;
  vi.spyOn(canvas, "getContext").mockReturnValue({ scale() {} } as unknown as RenderingContext);
  // Without a blob, `renderSnapshot` falls back to `toDataURL` and stores nothing on the device.
  vi.spyOn(canvas, "toBlob").mockImplementation((done) => done(null));
  vi.spyOn(canvas, "toDataURL").mockReturnValue("data:picture");
});

test("a portrait that cannot be drawn fails alone, and may be asked for again", async () => {
  // Throws for the first draw only. Both requests for "first" share one waiting promise, so both
  // fail; "second" has its own entry in the queue.
  draw.mockImplementationOnce(() => {
    throw new Error("broken");
  });
  const answers = [portrait("first"), portrait("first"), portrait("second")].map((wanted) =>
    requestSnapshot(wanted, 1),
  );
  expect(await Promise.allSettled(answers)).toMatchObject([
    { status: "rejected", reason: { message: "broken" } },
    { status: "rejected", reason: { message: "broken" } },
    { status: "fulfilled", value: "data:picture" },
  ]);
  // The failure left no address behind and its waiter was removed, so this draws anew.
  expect(await requestSnapshot(portrait("first"), 1)).toBe("data:picture");
});

test("all who ask for the same portrait get one picture", async () => {
  await Promise.all([requestSnapshot(portrait("fox"), 1), requestSnapshot(portrait("fox"), 1)]);
  // By now the waiter is gone; `snapshotUrls` answers.
  await requestSnapshot(portrait("fox"), 1);
  expect(draw).toHaveBeenCalledTimes(1);
  expect(snapshotUrls.get("fox")).toBe("data:picture");
});
