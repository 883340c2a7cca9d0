import type { ReactNode, RefObject } from "react";
import type { MatchRenderer } from "../shell/matchRenderer";
import styles from "./MatchPage.module.css";

interface MatchPageProps {
  /** Takes the 2D canvas, for `startMatchLoop`. */
  canvas: RefObject<HTMLCanvasElement | null>;
  renderer: MatchRenderer;
  /** Shown over the match. */
  children: ReactNode;
}

/** A page that the picture of a match fills, in 2D or 3D. */
export function MatchPage({ canvas, renderer, children }: MatchPageProps): ReactNode {
  return (
    <main className={styles.page}>
      <canvas ref={canvas} className={styles.flat} hidden={renderer.use3d} />
      {renderer.use3d && (
        // The renderer lays a canvas of its own over this one: React must have nothing to reorder in here.
        <div className={styles.gpu}>
          <canvas ref={renderer.gl3dRef} />
        </div>
      )}
      {children}
    </main>
  );
}
