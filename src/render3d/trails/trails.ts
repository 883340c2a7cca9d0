/** Every open trail, as a ribbon of slime in its owner's colour. */
import { BufferGeometry, Mesh, type MeshBasicMaterial, Vector3 } from "three";
import { TRAIL_DASHES } from "../../render2d/land/trails";
import { shownPosition } from "../../sim/entity";
import type { MatchEntity } from "../../sim/types";
import { decalMaterial } from "../materials";
import { shade } from "../shading";
import { DRAW_ORDER } from "../space";
import type { Layer, Stage } from "../stage";
import { layRibbon } from "./ribbon";
import { type SlimeInputs, slimeShading, slimeTexture } from "./slime";

interface TrailRibbon {
  mesh: Mesh<BufferGeometry, MeshBasicMaterial>;
  inputs: SlimeInputs;
  /** The colour that its material was given. */
  base: string;
}

function showTrail(ribbon: TrailRibbon, entity: MatchEntity): void {
  const { mesh, inputs } = ribbon;
  if (ribbon.base !== entity.base) {
    ribbon.base = entity.base;
    mesh.material.color.set(entity.base);
  }
  const dashes = TRAIL_DASHES[entity.marker];
  inputs.dash.value.set(dashes[0] ?? 0, dashes[1] ?? 0, entity.marker === 3 ? 0.8 : 0.58);
  inputs.trailLen.value = layRibbon(mesh.geometry, entity, shownPosition(entity));
  mesh.visible = true;
}

export function buildTrails({ root, camTarget }: Stage): Layer {
  const slime = slimeTexture();
  const trailTime = { value: 0 };
  /** In the order of the entities that have a trail. */
  const ribbons: TrailRibbon[] = [];

  function addRibbon(): TrailRibbon {
    const inputs = { trailTime, trailLen: { value: 0 }, dash: { value: new Vector3() } };
    const mesh = new Mesh(new BufferGeometry(), shade(decalMaterial(slime), slimeShading(inputs)));
    // Sorted by distance, two that cross would change places as they grow.
    mesh.renderOrder = DRAW_ORDER.trails + ribbons.length / 10_000;
    root.add(mesh);
    return { mesh, inputs, base: "" };
  }

  /** Too short to be seen. The first frame compiles the shader for it, and no later one has to wait for that. */
  function addPoint(): void {
    const { x, z: y } = camTarget;
    const ribbon = addRibbon();
    layRibbon(ribbon.mesh.geometry, { trail: [], trailPts: [x, y, x, y] }, { x, y });
    ribbons.push(ribbon);
  }

  return {
    update({ entities, fxTime }) {
      trailTime.value = fxTime;
      let shown = 0;
      for (const entity of entities) {
        if (!entity.departed && entity.trail.length > 0)
          showTrail((ribbons[shown++] ??= addRibbon()), entity);
      }
      while (shown < ribbons.length) ribbons[shown++].mesh.visible = false;
      if (ribbons.length === 0) addPoint();
    },
  };
}
