import type { NamedLook } from "../../data/catalogue/look";

/** The reader of the tutorial in its tests, pictures and measurements. */
export const TEST_LOOK: NamedLook = {
  name: "Islander",
  species: "kid",
  base: "#ff5ea8",
  light: "#ffa6d1",
  hat: "",
  shirt: "",
  glasses: "",
};
