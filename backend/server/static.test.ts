/*
 * Starts the real server on a temporary build folder and checks that a file is packed once, served
 * from memory and read anew after a change. Both tests share the server and the folder, and the
 * second overwrites files that the first reads, so their order matters.
 */
import { randomBytes } from "node:crypto";
import { once } from "node:events";
import { mkdtempSync, readdirSync, rmSync, writeFileSync } from "node:fs";
import { connect } from "node:net";
import { tmpdir } from "node:os";
import { join } from "node:path";
import * as zlib from "node:zlib";
import { afterAll, beforeAll, expect, it, vi } from "vitest";
import { type RunningServer, startServer } from "./main";

// The spy keeps the real zlib at work and only records the calls.
vi.mock("node:zlib", { spy: true });

const CODE = randomBytes(2 ** 20).toString("hex");

let dist: string;
let server: RunningServer;
beforeAll(async () => {
  dist = mkdtempSync(join(tmpdir(), "quillmoor-dist-"));
  writeFileSync(join(dist, "index.html"), "the page");
  writeFileSync(join(dist, "app.js"), CODE);
  server = await startServer({ dist });
});
afterAll(async () => {
  await server.close();
  rmSync(dist, { recursive: true });
});

const get = async (path: string) => (await fetch(server.url + path)).text();
const openFiles = () => readdirSync("/dev/fd").length;

it("packs a file once, and keeps none open for who asks much and reads nothing", async () => {
  const before = openFiles();
  const greedy = Array.from({ length: 20 }, () => connect(server.port, "127.0.0.1").pause());
  // Five requests on each of 20 sockets that read nothing: a file held open for each answer could
  // add up to 100.
  for (const socket of greedy)
    socket.write("GET /app.js HTTP/1.1\r\nHost: a\r\nAccept-Encoding: gzip\r\n\r\n".repeat(5));
  for (let i = 0; i < 5; i++) expect(await get("/app.js")).toBe(CODE);
  await Promise.all(greedy.map((socket) => once(socket.destroy(), "close")));
  await get("/app.js");
  expect(openFiles() - before).toBeLessThan(10);
  const packings = [zlib.gzip, zlib.createGzip].map((pack) => vi.mocked(pack).mock.calls.length);
  expect(packings).toEqual([1, 0]);
});

it("notices a new build", async () => {
  expect(await get("/room/QM-1234")).toBe("the page");
  writeFileSync(join(dist, "index.html"), "the new page");
  // Both texts differ in length from the old ones, so the change shows even if the file's time
  // does not move.
  writeFileSync(join(dist, "app.js"), "the new code");
  expect([await get("/"), await get("/app.js")]).toEqual(["the new page", "the new code"]);
});
