/** The embedded database itself. Plain JavaScript, like the thread that runs it. */
import fs from "node:fs";
import { PGlite } from "@electric-sql/pglite";

/**
 * @param {{ folder: string } | { image: Blob }} source Data on the disk, or a packed copy to run in memory.
 * @param {(reason: string) => void} [gaveUp] Called when the database stops for good. It must end the thread: the
 *   library does not notice, and goes round in the same statement for ever.
 * @returns {Promise<PGlite>}
 */
export async function openEngine(source, gaveUp) {
  let lastWords = "";
  const place =
    "image" in source
      ? { loadDataDir: source.image }
      : {
          dataDir: source.folder,
          // "-F" turns flushing off, and of the ways to flush only `fsync` reaches the file layer.
          startParams: [
            ...PGlite.defaultStartParams.filter((word) => word !== "-F"),
            "-c",
            "wal_sync_method=fsync",
          ],
        };
  /** @type {import("@electric-sql/pglite").ExtensionSetup} */
  const setup = async (_engine, options) => ({
    emscriptenOpts: {
      ...options,
      onAbort: () => gaveUp?.(lastWords || "It gave no reason."),
      preRun: [...options.preRun, teachFlushing],
    },
  });
  try {
    return await PGlite.create({
      ...place,
      onStderr(line) {
        lastWords = /\b(?:FATAL|PANIC): +(.+)/.exec(line)?.[1] ?? lastWords;
        return false; // the library treats the line as ever
      },
      extensions: { server: { name: "server", setup } },
    });
  } catch (cause) {
    throw lastWords ? new Error(lastWords, { cause }) : cause;
  }
}

/**
 * The part of the library's file layer that is used here. An open file without a number of the system's is a folder.
 * @typedef {object} FileLayer
 * @property {{ fsync?: (file: { nfd?: number, node: object }) => number }} stream_ops
 * @property {(act: () => void) => void} tryFSOperation
 * @property {(node: object) => string} realPath
 */

/**
 * The file layer ignores `fsync`. It learns it before the start, since the recovery after a crash flushes too.
 * @param {{ NODEFS: FileLayer }} engine
 */
function teachFlushing({ NODEFS }) {
  NODEFS.stream_ops.fsync = ({ nfd, node }) => {
    NODEFS.tryFSOperation(() => (nfd === undefined ? flushPath(NODEFS.realPath(node)) : fs.fsyncSync(nfd)));
    return 0;
  };
}

/**
 * Waits until a file, or the list of names in a folder, is on the disk.
 * @param {string} path
 */
export function flushPath(path) {
  // Windows flushes only what is open for writing, and no folders.
  const windows = process.platform === "win32";
  if (windows && fs.statSync(path).isDirectory()) return;
  const file = fs.openSync(path, windows ? "r+" : "r");
  try {
    fs.fsyncSync(file);
  } finally {
    fs.closeSync(file);
  }
}
