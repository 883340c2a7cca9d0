/*
 * Builds a sheet with one page for each prop id, handing `propCells` four numbers where
 * `hasOverlay` holds and one otherwise.
 */
import "./props/all";
import { sheet } from "../core/sheet";
import { hasOverlay, propCells, propIds } from "./testPropCells";

export default sheet({
  title: "One prop, large",
  pages: () =>
    propIds().map((id) => ({
      name: id,
      scale: 4,
      background: "#8cc06e",
      cells: () =>
        propCells(id, "summer", "rgba(28,40,52,0.62)", hasOverlay(id) ? [10, 10.4, 10.8, 11.6] : [10]),
    })),
});
