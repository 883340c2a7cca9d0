/** The embedded database itself. Plain JavaScript, like the thread that runs it. */
import fs from "node:fs";
import { PGlite } from "@electric-sql/pglite";

/**
 * @param {{ folder: string } | { image: Blob }} source Data on the disk, or a packed copy to run in memory.
 * @returns {Promise<PGlite>}
 */
export function openEngine(source) {
  if ("image" in source) return PGlite.create({ loadDataDir: source.image });
  return PGlite.create({
    dataDir: source.folder,
    // "-F" turns flushing off, and of the ways to flush only `fsync` reaches the file layer.
    startParams: [
      ...PGlite.defaultStartParams.filter((word) => word !== "-F"),
      "-c",
      "wal_sync_method=fsync",
    ],
    extensions: { flushing: { name: "flushing", setup: withFlushing } },
  });
}

/** The file layer ignores `fsync`. It learns it before the start, since the recovery after a crash flushes too. */
async function withFlushing(_engine, options) {
  const teach = ({ NODEFS }) => {
    NODEFS.stream_ops.fsync = ({ nfd, node }) => {
      NODEFS.tryFSOperation(() => (nfd === undefined ? flushPath(NODEFS.realPath(node)) : fs.fsyncSync(nfd)));
      return 0;
    };
  };
  return { emscriptenOpts: { ...options, preRun: [...options.preRun, teach] } };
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
