/** Written by `npm run previews` together with the pictures: the version of the art that they show. */
export const PREVIEW_ART_ID = "13ab87fcf6908a16";
