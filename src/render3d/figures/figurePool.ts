/** Pictures that stand upright over a round shadow, as many as a frame asks for. */
import { Mesh, type MeshBasicMaterial, Sprite, type SpriteMaterial, type Texture } from "three";
import type { ShadingStep } from "../shading";
import { DRAW_ORDER } from "../space";
import type { Stage } from "../stage";

export interface Figure {
  sprite: Sprite;
  shadow: Mesh;
  /** 1 shows the picture mirrored. */
  mirrored: { value: number };
}

/** A sprite ignores the sign of its scale. */
const mirroring = (mirrored: Figure["mirrored"]): ShadingStep => ({
  uniforms: { mirrored },
  vertexHead: "uniform float mirrored;",
  vertex: "vMapUv.x = abs(mirrored - vMapUv.x);",
});

/**
 * Sizes a figure in cells; a negative width mirrors it. Its foot is at (`footU`, `footV`) of its picture, as shares from
 * the lower left corner.
 */
export function sizeFigure(figure: Figure, w: number, h: number, footU: number, footV: number): void {
  figure.mirrored.value = Number(w < 0);
  figure.sprite.scale.set(Math.abs(w), h, 1);
  figure.sprite.center.set(w < 0 ? 1 - footU : footU, footV);
}

export class FigurePool {
  private readonly figures: Figure[] = [];
  private shown = 0;
  private readonly stage: Stage;
  private readonly shadowMaterial: MeshBasicMaterial;
  private readonly makeMaterial: (map: Texture, mirror: ShadingStep) => SpriteMaterial;

  constructor(stage: Stage, shadowMaterial: MeshBasicMaterial, makeMaterial: FigurePool["makeMaterial"]) {
    this.stage = stage;
    this.shadowMaterial = shadowMaterial;
    this.makeMaterial = makeMaterial;
  }

  /** The frame's next figure, showing this picture. */
  show(map: Texture): Figure {
    const figure = (this.figures[this.shown++] ??= this.add(map));
    figure.sprite.material.map = map;
    figure.sprite.visible = figure.shadow.visible = true;
    return figure;
  }

  /** Ends the frame. */
  hideRest(): void {
    for (let i = this.shown; i < this.figures.length; i++) {
      this.figures[i].sprite.visible = this.figures[i].shadow.visible = false;
    }
    this.shown = 0;
  }

  private add(map: Texture): Figure {
    const mirrored = { value: 0 };
    const sprite = new Sprite(this.makeMaterial(map, mirroring(mirrored)));
    if (this.figures.length === 0) {
      // Drawn once even out of view: the shader is compiled then, and no later frame has to wait for that.
      sprite.frustumCulled = false;
      sprite.onAfterRender = () => {
        sprite.frustumCulled = true;
      };
    }
    const shadow = new Mesh(this.stage.discs.geometry, this.shadowMaterial);
    shadow.renderOrder = DRAW_ORDER.shadows;
    this.stage.root.add(sprite, shadow);
    return { sprite, shadow, mirrored };
  }
}
