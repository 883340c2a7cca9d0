/** Plain JavaScript, like its caller `tools/setup.mjs`, which runs before the packages are there. */
import {
  accessSync,
  closeSync,
  constants,
  existsSync,
  openSync,
  readdirSync,
  realpathSync,
  statSync,
} from "node:fs";
import { dirname, isAbsolute, join, relative, resolve } from "node:path";
import { fileURLToPath } from "node:url";

const PROJECT = realpathSync(fileURLToPath(new URL("../../..", import.meta.url)));

/**
 * Tries whether this user may read and write a folder and all that stands in it, or may make it. One start with `sudo`
 * leaves files that belong to root, and what then fails looks like damaged data.
 * @param {string} folder
 * @param {RegExp} [ours] Names in the folder that count; others may well belong to somebody else.
 */
export function checkAccess(folder, ours = /^/) {
  const wanted = resolve(folder);
  const place = nearest(wanted);
  try {
    accessSync(place, constants.R_OK | constants.W_OK | constants.X_OK);
    if (place !== wanted) return;
    for (const name of readdirSync(place)) if (ours.test(name)) tryAll(join(place, name));
  } catch (cause) {
    const { code, path } = /** @type {NodeJS.ErrnoException} */ (cause);
    const isOurs = place === wanted || isInProject(place);
    if (!isOurs || (code !== "EACCES" && code !== "EPERM")) throw cause;
    throw new Error(
      `This user may not read and write ${path}, as happens after a start with sudo. Nothing is lost, so restore no ` +
        `backup. ${howToOwn(place)}\nThen start again, without sudo.`,
      { cause },
    );
  }
}

/**
 * The folder, or what stands above it where it is still missing.
 * @param {string} folder
 * @returns {string}
 */
function nearest(folder) {
  return existsSync(folder) ? folder : nearest(dirname(folder));
}

/** @param {string} path */
function tryAll(path) {
  const entry = statSync(path, { throwIfNoEntry: false });
  if (entry?.isDirectory()) {
    accessSync(path, constants.R_OK | constants.W_OK | constants.X_OK);
    for (const name of readdirSync(path)) tryAll(join(path, name));
  } else if (entry?.isFile()) {
    tryFile(path);
  } else if (entry) {
    accessSync(path, constants.W_OK); // a socket, which cannot be opened
  }
}

/** @param {string} path */
function tryFile(path) {
  try {
    closeSync(openSync(path, "r+"));
  } catch (error) {
    const { code = "" } = /** @type {NodeJS.ErrnoException} */ (error);
    // Any other error comes from a running program, or from a file that has just gone.
    if (["EACCES", "EPERM", "EROFS"].includes(code)) throw error;
  }
}

/** @param {string} place */
function isInProject(place) {
  const way = relative(PROJECT, realpathSync(place));
  return !way.startsWith("..") && !isAbsolute(way);
}

/**
 * Names the whole project, since such a start may also have built the game and installed packages.
 * @param {string} place
 */
function howToOwn(place) {
  const user = process.geteuid?.();
  // No ready command for a folder elsewhere: it may hold more than the game's data.
  if (!isInProject(place)) return `Give your user full access to "${place}" and "${PROJECT}".`;
  if (user === undefined) return `Give your user full access to "${PROJECT}".`;
  return `Make the project's folder your own:\n  sudo chown -R ${user} "${PROJECT}" && chmod -R u+rwX "${PROJECT}"`;
}
