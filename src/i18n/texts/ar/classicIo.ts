/*
 * Arabic wording for choosing a classic IO map and for its win screen.
 */
import type { Translation } from "../../translation";
import type { CLASSIC_IO_TEXTS as ENGLISH } from "../en/classicIo";

/**
 * The goal of 85% is written out in `cio.worldSub`, `cio.takeIt`, `cio.goal` and `cio.sub`, with
 * no placeholder, so a new goal means changing all four together.
 */
export const CLASSIC_IO_TEXTS: Translation<typeof ENGLISH> = {
  "cio.worldSub": "أول من يبلغ 85% من الخريطة يربحها - ويقف عليها",
  "cio.playing": "يلعبون الآن: {n}",
  "cio.empty": "لا أحد يلعب الآن",
  "cio.yours": "أنت آخر الفائزين",
  "cio.holds": "آخر الفائزين: {name}",
  "cio.needStars": "النجوم الناقصة: {n}",
  "cio.keepIt": "اربح مجددًا لتبقى عليها",
  "cio.takeIt": "ابلغ 85% وتصبح الخريطة لك",
  "cio.free": "لم يفز أحد هنا بعد - كن الأول",
  "cio.enter": "ادخل",
  "cio.goal": "الهدف 85%",
  "cio.youWin": "لقد فزت!",
  "cio.wins": "الفائز {name}!",
  "cio.sub": "أول من بلغ 85% من الخريطة",
  "cio.reward": "\u200e+{n} عملة",
  "cio.onMap": "شخصيتك تقف الآن على هذه الخريطة",
  "cio.nextRound": "جولة جديدة بعد {n}",
};
