/*
 * Lays the props out on pages for looking at. Each world theme gets a page of the prop types it
 * places, without repeats, on its own ground colour, and a last page takes what no theme lists.
 * The first import has to stay, because loading it registers the painters.
 */
import "./props/all";
import { type SheetPage, sheet } from "../core/sheet";
import { WORLD_THEMES } from "../sim/world/themes";
import { hasOverlay, propCells, propIds } from "./testPropCells";

const INK = "rgba(28,40,52,0.62)";

function propsPage(name: string, ids: readonly string[], background: string): SheetPage {
  return {
    name,
    scale: 2,
    background,
    cells: () => ids.flatMap((id) => propCells(id, name, INK, hasOverlay(id) ? [10, 10.8] : [10])),
  };
}

/** Props that no world places. */
function unplaced(): string[] {
  const placed = new Set(
    Object.values(WORLD_THEMES).flatMap(({ objects }) => objects.map(({ type }) => type)),
  );
  return propIds().filter((id) => !placed.has(id));
}

export default sheet({
  title: "Props",
  pages: () => [
    ...Object.values(WORLD_THEMES).map(({ id, objects, palette }) =>
      propsPage(id, [...new Set(objects.map(({ type }) => type))], palette.ground),
    ),
    propsPage("unplaced", unplaced(), "#8cc06e"),
  ],
});
