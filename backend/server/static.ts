import { createReadStream } from "node:fs";
import { readFile, stat } from "node:fs/promises";
import type { IncomingMessage, ServerResponse } from "node:http";
import { extname, join, sep } from "node:path";
import { pipeline } from "node:stream/promises";
import { createGzip } from "node:zlib";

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

/** Serves the built game from `dist`; addresses without a file name are pages and all get index.html. */
export function gameFiles(dist: string) {
  return async (req: IncomingMessage, res: ServerResponse, path: string): Promise<void> => {
    if (req.method !== "GET" && req.method !== "HEAD") return refuse(res, 405, "Only GET is possible here.");
    const isPage = extname(path) === "" || path === "/index.html";
    if (!isPage) {
      const file = join(dist, path);
      if (path.includes("\0") || !file.startsWith(dist + sep)) return refuse(res, 404, "Not found.");
      const found = await stat(file).catch(() => null);
      if (!found?.isFile()) return refuse(res, 404, "Not found.");
      const type = TYPES.get(extname(path).toLowerCase()) ?? "application/octet-stream";
      const packs = /^text|json|svg/.test(type) && /\bgzip\b/.test(String(req.headers["accept-encoding"]));
      res.writeHead(200, {
        "content-type": type,
        vary: "accept-encoding",
        ...(packs ? { "content-encoding": "gzip" } : { "content-length": found.size }),
        // The build puts a hash of the content into the names under /assets.
        "cache-control": path.startsWith("/assets/") ? "public, max-age=31536000, immutable" : "no-cache",
        "x-content-type-options": "nosniff",
      });
      if (req.method === "HEAD") res.end();
      else {
        const packer = packs ? [createGzip()] : [];
        await pipeline([createReadStream(file), ...packer, res]).catch(() => res.destroy());
      }
      return;
    }
    const page = await readFile(join(dist, "index.html"), "utf8").catch(() => null);
    if (page === null) return refuse(res, 503, "The game is not built yet. Run: npm run build");
    res.writeHead(200, { "content-type": "text/html; charset=utf-8", "cache-control": "no-cache" });
    res.end(req.method === "HEAD" ? undefined : page);
  };
}

function refuse(res: ServerResponse, status: number, text: string): void {
  res.writeHead(status, { "content-type": "text/plain; charset=utf-8" }).end(text);
}
