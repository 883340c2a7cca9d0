import type { ReactNode, RefObject } from "react";
import type { MatchRenderer } from "../shell/matchRenderer";
import styles from "./MatchCanvas.module.css";

interface MatchCanvasProps {
  /** Takes the 2D canvas, for `startMatchLoop`. */
  canvas: RefObject<HTMLCanvasElement | null>;
  renderer: MatchRenderer;
}

/** The picture of a match, in 2D or 3D. It stands first in a positioned page that fills the window. */
export function MatchCanvas({ canvas, renderer }: MatchCanvasProps): ReactNode {
  return (
    <>
      <canvas ref={canvas} className={styles.flat} hidden={renderer.use3d} />
      {renderer.use3d && (
        // The renderer lays a canvas of its own over this one: React must have nothing to reorder in here.
        <div className={styles.gpu}>
          <canvas ref={renderer.gl3dRef} />
        </div>
      )}
    </>
  );
}
