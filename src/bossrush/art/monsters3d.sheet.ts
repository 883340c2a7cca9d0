/*
 * Shows boss rush stages in play through the shared 3D view helper: stages 4 and 7 share a phone
 * page, and stage 10 fills a desktop page.
 */
import { sheet } from "../../core/sheet";
import { bothViews } from "../../render3d/view3d.sheet";
import { stageInPlay } from "./monsters.sheet";

const stage = (number: number, size: number[]) =>
  bothViews(`stage ${number}`, size, () => stageInPlay(number));

export default sheet({
  title: "The boss rush in 3D, with shots and revive post",
  pages: () => [
    { name: "phone", scale: 1.5, cells: () => [...stage(4, [350, 720]), ...stage(7, [350, 720])] },
    { name: "desktop", scale: 1.5, cells: () => stage(10, [740, 520]) },
  ],
});
