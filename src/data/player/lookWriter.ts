/**
 * Brings the worn look to the account's row: one write at a time, so that an older look cannot overtake a newer
 * one. It lives as long as the app, since players dress and leave for a match at once.
 */
import { colorCode } from "../../core/color";
import type { LookColumns, PlayerSave } from "../types";

type Send = (columns: LookColumns) => Promise<void>;

interface LookQueue {
  /** Wears the newest look. */
  dressed: PlayerSave;
  /** The last write, whether it runs or waits. */
  last: Promise<void>;
  /** The last write has not left yet: it will take the newest look along. */
  waiting: boolean;
}

/** Null while no write waits or runs. */
let queue: LookQueue | null = null;

function lookColumns(save: PlayerSave): LookColumns {
  const { equipped } = save;
  return {
    character_id: equipped.character,
    color_id: colorCode(equipped.color, save.customColor),
    equipped_hat: equipped.hat,
    hat_color: save.hatColor,
    equipped_shirt: equipped.shirt,
    shirt_color: save.shirtColor,
    shirt_accent_color: save.shirtAccentColor,
    shirt_print_bg: save.shirtPrintBg,
    equipped_glasses: equipped.glasses,
    glasses_color: save.glassesColor,
  };
}

/** Ends, or fails, with the write that carries this look or one that replaced it. */
export function writeLook(dressed: PlayerSave, send: Send): Promise<void> {
  const own = (queue ??= { dressed, last: Promise.resolve(), waiting: false });
  own.dressed = dressed;
  if (own.waiting) return own.last;

  async function write(): Promise<void> {
    if (queue !== own) throw new Error("The account has changed");
    own.waiting = false;
    try {
      await send(lookColumns(own.dressed));
    } finally {
      if (queue === own && !own.waiting) queue = null;
    }
  }
  own.waiting = true;
  own.last = own.last.then(write, write);
  // Callers who don't care may drop the promise.
  own.last.catch(() => {});
  return own.last;
}

/** While a look is on its way, rows still tell of an older one: the save keeps the newest. */
export function withUnwrittenLook(save: PlayerSave): PlayerSave {
  if (!queue) return save;
  const { equipped, customColor, hatColor, shirtColor, shirtAccentColor, shirtPrintBg, glassesColor } =
    queue.dressed;
  return {
    ...save,
    equipped,
    customColor,
    hatColor,
    shirtColor,
    shirtAccentColor,
    shirtPrintBg,
    glassesColor,
  };
}

/** What waits belongs to an account that has left. */
export function dropUnwrittenLook(): void {
  queue = null;
}
