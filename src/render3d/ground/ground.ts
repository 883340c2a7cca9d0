/** The island with everybody's land on it, and the sea around. */
import { type BufferGeometry, Mesh, MeshBasicMaterial, Path, Shape, ShapeGeometry, Vector2 } from "three";
import { GRID } from "../../core/tuning";
import { groundStyleFor } from "../../render2d/ground/groundStyles";
import { landField } from "../../sim/world/shore";
import { debugSwitches } from "../settings";
import { shade } from "../shading";
import { DRAW_ORDER } from "../space";
import type { Layer, Stage } from "../stage";
import { buildTerritory } from "../territory/territory";
import { GroundWindow } from "./groundWindow";
import { reliefGeometry } from "./relief";
import { createLavaTexture, fadedEdges, OPEN_SEA, paintedGround, seaFunctions } from "./shaders";

/** Five maps across. It has a hole where the ground covers it: those pixels would be shaded twice. */
function seaGeometry(): BufferGeometry {
  const { w, h } = GRID;
  // The shape's y is the map's y negated, because the turn onto the ground flips it. Positive
  // growth moves the edges outwards, negative growth inwards.
  const corners = (growX: number, growY: number): Vector2[] => [
    new Vector2(-growX, growY),
    new Vector2(w + growX, growY),
    new Vector2(w + growX, -h - growY),
    new Vector2(-growX, -h - growY),
  ];
  // From -2w to 3w, which is five widths.
  const sea = new Shape(corners(2 * w, 2 * h));
  // The hole begins one cell inside the map's edge, so sea and ground overlap there and leave no
  // gap.
  sea.holes.push(new Path(corners(-1, -1)));
  return new ShapeGeometry(sea).rotateX(-Math.PI / 2).translate(0, -0.02, 0);
}

export function buildGround(stage: Stage): Layer {
  const { world, root } = stage;
  const { surface } = groundStyleFor(world.theme);
  // Null on any other surface; it is made here so that `dispose` can free it.
  const lava = surface === "lava" ? createLavaTexture() : null;
  const waves = seaFunctions(stage, surface, lava);
  // Either this layer exists, or the window is told by its second argument that there is none.
  const territory = debugSwitches.paintedTerritory() ? null : buildTerritory(stage);
  const window = new GroundWindow(stage, territory === null);

  // Sea and island share the same `waves`, so the water runs on across the seam. Neither writes
  // depth; their render order decides which covers the other.
  const sea = new Mesh(seaGeometry(), shade(new MeshBasicMaterial({ depthWrite: false }), waves, OPEN_SEA));
  sea.renderOrder = DRAW_ORDER.sea;
  const island = new Mesh(
    reliefGeometry(landField(world.land)),
    shade(
      new MeshBasicMaterial({ vertexColors: true, depthWrite: false }),
      waves,
      paintedGround(window.texture),
      territory?.shading ?? {},
      fadedEdges(window.centre),
    ),
  );
  island.renderOrder = DRAW_ORDER.ground;
  root.add(sea, island);

  return {
    update(state) {
      window.update(state);
      territory?.update(state);
    },
    workAhead: (state, spent, budget) => window.workAhead(state, spent, budget),
    dispose() {
      window.dispose();
      territory?.dispose();
      lava?.dispose();
    },
  };
}
