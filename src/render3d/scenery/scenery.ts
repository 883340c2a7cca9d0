/** The props of a world: all billboards in one draw, their cast shadows in another, their contact shadows in a third. */
import {
  BufferGeometry,
  Float32BufferAttribute,
  InstancedMesh,
  Matrix4,
  Mesh,
  MeshBasicMaterial,
  NoBlending,
} from "three";
import { GRID } from "../../core/tuning";
import { freeCanvas } from "../../scenery/baking";
import type { DecoItem } from "../../sim/types";
import { canvasTexture, silhouetteMaterial, softLight } from "../materials";
import { QUALITY } from "../settings";
import { type ShadingStep, shade } from "../shading";
import { BILLBOARD_UP, DRAW_ORDER, LAND_TOP, SHADOW_DIRECTION, SHADOW_LENGTH } from "../space";
import type { Layer, Stage } from "../stage";
import { PROP_CELL } from "./atlasLayout";
import { type PropPicture, paintPropAtlas } from "./propAtlas";

/** A billboard's reach from its foot, in cells. */
const SIDE = PROP_CELL.w / 2 / GRID.cell;
const ABOVE = PROP_CELL.foot / GRID.cell;
const BELOW = (PROP_CELL.h - PROP_CELL.foot) / GRID.cell;

/** Cells by which a billboard's top sways, by a word in the prop's type. The first that matches counts. */
const SWAYS = Object.entries({
  palm: 0.12,
  tree: 0.06,
  pine: 0.05,
  bush: 0.03,
  flower: 0.05,
  grass: 0.06,
  fern: 0.05,
});

const HAS_CONTACT_SHADOW = /tree|palm|hut|rock|bush|umbrella|pine|tower|house/;

/** Where a point `up` cells above a prop's foot lies, as seen from the foot on the ground. */
type Rise = (up: number) => readonly [x: number, y: number, z: number];

const upright: Rise = (up) => [0, LAND_TOP + BILLBOARD_UP.y * up, BILLBOARD_UP.z * up];
const castOnGround: Rise = (up) => [
  SHADOW_DIRECTION.x * SHADOW_LENGTH * up,
  LAND_TOP + 0.012,
  SHADOW_DIRECTION.z * SHADOW_LENGTH * up,
];

function quadsGeometry(pictures: readonly PropPicture[], rise: Rise): BufferGeometry {
  const position: number[] = [];
  const uvs: number[] = [];
  const uvRect: number[] = [];
  const sway: number[] = [];
  const foot: number[] = [];
  const triangles: number[] = [];
  pictures.forEach(({ item, uv }, n) => {
    const [left, bottom, right, top] = uv;
    const amplitude = SWAYS.find(([word]) => item.type.includes(word))?.[1] ?? 0;
    for (const [side, up, u, v] of [
      [-SIDE, -BELOW, left, bottom],
      [SIDE, -BELOW, right, bottom],
      [SIDE, ABOVE, right, top],
      [-SIDE, ABOVE, left, top],
    ]) {
      const [x, y, z] = rise(up);
      position.push(item.x + side + x, y, item.y + z);
      uvs.push(u, v);
      uvRect.push(...uv);
      sway.push(up > 0 ? amplitude : 0, 6.28 * item.p + 0.3 * item.x);
      foot.push(item.x, item.y, item.s * ABOVE);
    }
    triangles.push(4 * n, 4 * n + 1, 4 * n + 2, 4 * n, 4 * n + 2, 4 * n + 3);
  });
  return new BufferGeometry()
    .setIndex(triangles)
    .setAttribute("position", new Float32BufferAttribute(position, 3))
    .setAttribute("uv", new Float32BufferAttribute(uvs, 2))
    .setAttribute("uvRect", new Float32BufferAttribute(uvRect, 4))
    .setAttribute("sway", new Float32BufferAttribute(sway, 2))
    .setAttribute("foot", new Float32BufferAttribute(foot, 3));
}

function swaying({ clock }: Stage): ShadingStep {
  return {
    uniforms: { wind: clock },
    vertexHead: "uniform float wind;\nattribute vec2 sway;",
    vertex:
      "transformed.x += sway.x * (0.7 * sin(1.3 * wind + sway.y) + 0.5 * sin(0.55 * wind + 1.7 * sway.y));",
  };
}

/** Hands the picture's rectangle on as `vRect`. */
const OWN_RECT: ShadingStep = {
  vertexHead: "attribute vec4 uvRect;\nvarying vec4 vRect;",
  vertex: "vRect = uvRect;",
  fragmentHead: "varying vec4 vRect;",
};

/** A prop just in front of the followed entity keeps three pixels of eight: that needs no sorting, as blending would. */
function seeThrough({ camTarget }: Stage): ShadingStep {
  return {
    uniforms: { focus: { value: camTarget } },
    vertexHead: "uniform vec3 focus;\nattribute vec3 foot;\nvarying float vHides;",
    vertex: /* glsl */ `
      float ahead = foot.y - focus.z;
      vHides = float(ahead >= 0.2 && ahead <= 0.6 * foot.z + 1.0 && abs(foot.x - focus.x) <= 2.6);`,
    fragmentHead: "varying float vHides;",
    discard: /* glsl */ `
      ivec2 pixel = ivec2(gl_FragCoord.xy);
      if (vHides > 0.5 && ((pixel.x + pixel.y) % 2 == 0 || pixel.y % 4 == 0)) discard;`,
  };
}

function contactShadows({ discs }: Stage, items: readonly DecoItem[]): InstancedMesh {
  const mesh = new InstancedMesh(discs.geometry, discs.softInstanced, items.length);
  const matrix = new Matrix4();
  items.forEach(({ x, y, s }, i) => {
    mesh.setMatrixAt(i, matrix.makeScale(s, 1, 0.55 * s).setPosition(x + 0.1, LAND_TOP + 0.01, y + 0.05));
  });
  mesh.renderOrder = DRAW_ORDER.shadows;
  return mesh;
}

/** Nothing changes afterwards but inside the shaders. */
export function buildScenery(stage: Stage): Layer {
  const { world, root, renderer } = stage;
  if (world.deco.length === 0) return {};

  const { canvas, pictures } = paintPropAtlas(world);
  const map = canvasTexture(canvas);
  map.anisotropy = QUALITY.anisotropy;
  const material = shade(
    new MeshBasicMaterial({ map, alphaTest: 0.5, alphaToCoverage: true }),
    swaying(stage),
    OWN_RECT,
    softLight(canvas.width, canvas.height, "vRect"),
    seeThrough(stage),
  );
  // Solid, but drawn in turn with the see-through things: shadows and trails would lie over what is below its foot.
  material.setValues({ transparent: true, blending: NoBlending });
  // The GPU's copy is enough.
  renderer.initTexture(map);
  freeCanvas(canvas);

  const shadows = new Mesh(quadsGeometry(pictures, castOnGround), silhouetteMaterial(map, swaying(stage)));
  shadows.renderOrder = DRAW_ORDER.shadows;
  const billboards = new Mesh(quadsGeometry(pictures, upright), material);
  billboards.renderOrder = DRAW_ORDER.props;
  root.add(billboards, shadows);

  const bulky = pictures.map(({ item }) => item).filter(({ type }) => HAS_CONTACT_SHADOW.test(type));
  if (bulky.length > 0) root.add(contactShadows(stage, bulky));
  return {};
}
