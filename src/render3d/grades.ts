/** A world's light as it falls on sprites, which the 2D lighting never passes over. */
import { Vector3 } from "three";
import type { LightingMode } from "../sim/types";

type Triple = readonly [red: number, green: number, blue: number];

/** Linear colour is multiplied by the first, then the second is added. */
const LIGHTING_GRADES: Readonly<Record<LightingMode, { mul: Triple; add: Triple }>> = {
  sunny: { mul: [1, 1, 1], add: [0.04, 0.035, 0.02] },
  dappled: { mul: [0.81, 0.85, 0.82], add: [0.02, 0.025, 0.01] },
  glow: { mul: [0.79, 0.78, 0.83], add: [0.05, 0.04, 0.07] },
  sunset: { mul: [1, 0.95, 0.95], add: [0.06, 0.02, 0] },
  lava: { mul: [0.77, 0.74, 0.75], add: [0.04, 0.012, 0] },
  heavenly: { mul: [1, 1, 1], add: [0.1, 0.11, 0.12] },
  neon: { mul: [0.69, 0.68, 0.73], add: [0.05, 0.06, 0.09] },
  candy: { mul: [1, 1, 1], add: [0.1, 0.08, 0.08] },
  carnival: { mul: [1, 1, 1], add: [0.08, 0.07, 0.08] },
  frost: { mul: [1, 1, 1], add: [0.1, 0.12, 0.14] },
  aqua: { mul: [0.74, 0.81, 0.84], add: [0.03, 0.04, 0.04] },
  scifi: { mul: [0.71, 0.72, 0.77], add: [0.05, 0.07, 0.07] },
  moonlit: { mul: [0.65, 0.65, 0.7], add: [0.04, 0.05, 0.04] },
};

/** The grade of the world built last. Every material holds these very records. */
export const gradeUniforms = {
  gradeMul: { value: new Vector3(1, 1, 1) },
  gradeAdd: { value: new Vector3() },
};

export function setGrade(lighting: LightingMode): void {
  const { mul, add } = LIGHTING_GRADES[lighting] ?? LIGHTING_GRADES.sunny;
  gradeUniforms.gradeMul.value.set(...mul);
  gradeUniforms.gradeAdd.value.set(...add);
}
