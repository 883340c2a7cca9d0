import type { TestProject } from "vitest/node";
import { buildForRun } from "../tools/build";

declare module "vitest" {
  interface ProvidedContext {
    /** Folder of the built game. */
    dist: string;
  }
}

/** Builds the game once for all test files. */
export default function build(project: TestProject): () => void {
  // Without an address the game leaves a link out.
  for (const page of ["HOME_PAGE", "PRIVACY", "ACCOUNT_DELETION"]) {
    process.env[`VITE_${page}_URL`] = "https://example.org/";
  }
  const { dist, remove } = buildForRun();
  project.provide("dist", dist);
  return remove;
}
