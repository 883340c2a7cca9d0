/*
 * Keeps everybody's colours in one small texture for the ground's shader, comparing each entity
 * with what was last written for its id, so that a frame without changes uploads nothing.
 */
import { hexToRgb } from "../../core/color";
import { MAX_ENTITIES } from "../../sim/entity";
import type { MatchEntity } from "../../sim/types";
import { byteTexture } from "./dataTexture";

/**
 * Owners are stored as id + 1, so column 0, which means no owner, stays zero.
 */
const COLUMNS = MAX_ENTITIES + 1;
const LAST_MARKER = 3;

/** Everybody's colours, in column id + 1: the base colour in the first row, the light one and the marker below. */
export class Palette {
  readonly texture = byteTexture(COLUMNS, 2, 4);
  private readonly written: Pick<MatchEntity, "base" | "light" | "marker">[] = [];

  update(entities: readonly MatchEntity[]): void {
    for (const { id, base, light, marker } of entities) {
      const known = this.written[id];
      if (known?.base === base && known.light === light && known.marker === marker) continue;
      this.written[id] = { base, light, marker };
      const { data } = this.texture.image;
      data.set([...hexToRgb(base), 255], 4 * (id + 1));
      // The marker travels in alpha as a share of 255: marker 2 becomes 170, which the shader
      // turns back into 3 * 170 / 255 = 2. Higher markers count as 3.
      data.set(
        [...hexToRgb(light), (255 * Math.min(marker, LAST_MARKER)) / LAST_MARKER],
        4 * (COLUMNS + id + 1),
      );
      this.texture.needsUpdate = true;
    }
  }
}
