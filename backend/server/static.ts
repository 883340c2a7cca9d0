import { readFile, stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { extname, join, sep } from "node:path";
import { promisify } from "node:util";
import { gzip } from "node:zlib";

const pack = promisify(gzip);

const TYPES = new Map([
  [".html", "text/html; charset=utf-8"],
  [".js", "text/javascript; charset=utf-8"],
  [".css", "text/css; charset=utf-8"],
  [".json", "application/json; charset=utf-8"],
  [".webmanifest", "application/manifest+json; charset=utf-8"],
  [".txt", "text/plain; charset=utf-8"],
  [".svg", "image/svg+xml"],
  [".png", "image/png"],
  [".jpg", "image/jpeg"],
  [".webp", "image/webp"],
  [".ico", "image/x-icon"],
  [".woff2", "font/woff2"],
  [".wasm", "application/wasm"],
  [".mp3", "audio/mpeg"],
  [".ogg", "audio/ogg"],
]);

/** A file of the built game, as it is sent. */
interface GameFile {
  type: string;
  plain: Buffer;
  /** Null where packing gains nothing. */
  packed: Buffer | null;
}

/**
 * Serves the built game from `dist`; addresses without a file name are pages and all get index.html. The few
 * megabytes of a build stay in memory, each file read and packed once, so that many requests cost little.
 */
export function gameFiles(dist: string) {
  const page = join(dist, "index.html");
  const kept = new Map<string, { version: string; file: Promise<GameFile> }>();

  async function find(path: string): Promise<GameFile | null> {
    const found = await stat(path).catch(() => null);
    if (!found?.isFile()) return null;
    // The size too: a build may be writing the file at this moment.
    const version = `${found.mtimeMs} ${found.size}`;
    const known = kept.get(path);
    if (known?.version === version) return known.file;
    // A new build has other names, and nobody would ask for the old ones again.
    if (path === page) kept.clear();
    const file = read(path);
    kept.set(path, { version, file });
    file.catch(() => kept.delete(path));
    return file;
  }

  return async (req: IncomingMessage, res: ServerResponse, path: string): Promise<void> => {
    if (req.method !== "GET" && req.method !== "HEAD") return refuse(res, 405, "Only GET is possible here.");
    const isPage = extname(path) === "" || path === "/index.html";
    const wanted = isPage ? page : join(dist, path);
    const file = wanted.startsWith(dist + sep) && !wanted.includes("\0") ? await find(wanted) : null;
    if (!file && isPage) return refuse(res, 503, "The game is not built yet. Run: npm run build");
    if (!file) return refuse(res, 404, "Not found.");
    const packed = /\bgzip\b/.test(String(req.headers["accept-encoding"])) ? file.packed : null;
    const body = packed ?? file.plain;
    res.writeHead(200, {
      "content-type": file.type,
      "content-length": body.length,
      vary: "accept-encoding",
      ...(packed && { "content-encoding": "gzip" }),
      // The build puts a hash of the content into the names under /assets.
      "cache-control":
        !isPage && path.startsWith("/assets/") ? "public, max-age=31536000, immutable" : "no-cache",
      "x-content-type-options": "nosniff",
    });
    res.end(req.method === "HEAD" ? undefined : body);
  };
}

async function read(path: string): Promise<GameFile> {
  const plain = await readFile(path);
  const type = TYPES.get(extname(path).toLowerCase()) ?? "application/octet-stream";
  return { type, plain, packed: /^text|json|svg/.test(type) ? await pack(plain) : null };
}

function refuse(res: ServerResponse, status: number, text: string): void {
  res.writeHead(status, { "content-type": "text/plain; charset=utf-8" }).end(text);
}
