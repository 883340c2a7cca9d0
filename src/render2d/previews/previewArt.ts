/** Written by `npm run previews` together with the pictures: the version of the art that they show. */
export const PREVIEW_ART_ID = "0c38675f0d4c4059";
