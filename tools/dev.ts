/**
 * `npm run dev`: the sources with hot reload, and a backend that starts again when its TypeScript changes. A new
 * migration waits until Enter is pressed: a file that is still being written must not reach the data.
 */
import { join } from "node:path";
import { createServer } from "vite";
import { checkOwn, runBackend } from "./backend";
import { ROOT } from "./vite";

checkOwn("node_modules/.vite");
const backend = await runBackend({ dataDir: join(ROOT, ".quillmoor/dev") });
const vite = await createServer({
  root: ROOT,
  server: {
    port: Number(process.env.PORT ?? 5173),
    host: true,
    proxy: { "^/(auth|rest|functions|realtime)/v1/": { target: backend.url, ws: true } },
  },
});
await vite.listen();
vite.printUrls();
