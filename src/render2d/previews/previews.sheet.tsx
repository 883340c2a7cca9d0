/*
 * Shows one page with a 256-pixel cell for each world theme, holding the picture file shipped for
 * that world and labelled with its id.
 */
import { type SheetPage, sheet } from "../../core/sheet";
import { WORLD_THEMES } from "../../sim/world/themes";
import { previewFile } from "./previews";

export default sheet({
  title: "Pictures of the worlds",
  pages: (): SheetPage[] => [
    {
      name: "all",
      cells: () =>
        Object.keys(WORLD_THEMES).map((worldId) => ({
          label: worldId,
          w: 256,
          h: 256,
          node: <img src={previewFile(worldId)} alt="" width={256} height={256} />,
        })),
    },
  ],
});
