/*
 * Runs in the browser and draws the cells of a sheet one below another into the document, on a
 * canvas or as React elements, so that they can be photographed. `openSheet` has to come first: it
 * loads the sheet's module into `def`, which `drawSheetPage` reads. Each cell starts with its own
 * clock time and the same random numbers. What looks wrong comes back as text, and a cell that
 * throws shows its message in its box while the rest are drawn.
 */
import "@fontsource-variable/rubik";
import "@fontsource/lilita-one";
import "../../src/shell/tokens.css";
import { createElement } from "react";
import { flushSync } from "react-dom";
import { createRoot } from "react-dom/client";
import type { SheetCell, SheetDef, SheetPage } from "../../src/core/sheet";

declare global {
  interface Window {
    /** Seconds that every clock of the page shows; a script installed before all modules reads it. */
    sheetTime: number;
    /** Makes the random numbers start again. */
    sheetSeed(): void;
    openSheet(file: string): Promise<string[]>;
    drawSheetPage(name: string): Promise<string[]>;
  }
}

/** A pixel more opaque than this counts as drawn (0 to 255). */
const VISIBLE = 12;

let def: SheetDef;

window.openSheet = async (file) => {
  // Canvas text does not wait for a font that is still loading, so all declared fonts are loaded
  // before a cell can draw.
  await Promise.all([...document.fonts].map((font) => font.load()));
  def = (await import(/* @vite-ignore */ file)).default;
  document.body.className = "sheet";
  return def.pages().map((page) => page.name);
};

/** Draws a page of the open sheet and returns what looks wrong. */
window.drawSheetPage = async (name) => {
  // The name must be one that `openSheet` returned. The list is made anew for each drawing.
  const page = def.pages().find((candidate) => candidate.name === name)!;
  document.querySelector("h1")!.textContent = `${def.title}: ${name}`;
  document.body.style.background = page.background ?? "#e9edf2";
  const main = document.querySelector("main")!;
  main.replaceChildren();
  const warnings: string[] = [];
  // One cell after another, since they share the page's clock and random numbers.
  for (const cell of await page.cells()) {
    const warning = await drawCell(main, page, cell);
    if (warning) warnings.push(`${cell.label}: ${warning}`);
  }
  return warnings;
};

async function drawCell(main: Element, page: SheetPage, cell: SheetCell): Promise<string> {
  const scale = page.scale ?? 1;
  const box = Object.assign(document.createElement("div"), { className: "box" });
  box.style.width = `${cell.w * scale}px`;
  box.style.height = `${cell.h * scale}px`;
  const caption = Object.assign(document.createElement("figcaption"), { textContent: cell.label });
  caption.style.width = box.style.width;
  const figure = document.createElement("figure");
  figure.append(box, caption);
  main.append(figure);

  // Set anew for each cell, because the one before may have moved the clock and used up random
  // numbers. Without this, a picture would depend on the order of the cells.
  window.sheetTime = cell.time ?? 10;
  window.sheetSeed();
  try {
    // The `await` matters: without it, a rejected promise would leave this function past the
    // `catch`.
    return cell.draw ? await paint(box, cell, scale) : await mount(box, cell, scale);
  } catch (error) {
    const message = error instanceof Error ? error.message : String(error);
    box.append(Object.assign(document.createElement("div"), { className: "failed", textContent: message }));
    // The first stack line from the sources, shortened to its path and position: a server's origin
    // and a query such as "?t=1" become spaces, so "/src/a.ts?t=1:5:7" turns into "/src/a.ts
    // :5:7".
    const place =
      error instanceof Error ? error.stack?.split("\n").find((line) => line.includes("/src/")) : "";
    return `failed: ${message}${place?.replace(/^\s*|https?:..[^/]*|\?[^:]*/g, " ") ?? ""}`;
  }
}

async function paint(box: Element, cell: SheetCell, scale: number): Promise<string> {
  const canvas = Object.assign(document.createElement("canvas"), { className: "cell" });
  canvas.width = Math.round(cell.w * scale);
  canvas.height = Math.round(cell.h * scale);
  box.append(canvas);
  const ctx = canvas.getContext("2d", { willReadFrequently: true })!;
  // Comes after the sizes, as setting those resets the context. A cell 100 wide at scale 2 gets
  // 200 pixels but still draws from 0 to 100.
  ctx.scale(scale, scale);
  await cell.draw!(ctx, cell.w, cell.h, (seconds) => {
    window.sheetTime = seconds;
  });
  return judge(ctx.getImageData(0, 0, canvas.width, canvas.height), cell.bleed ?? false);
}

function judge({ data, width, height }: ImageData, bleed: boolean): string {
  // Four bytes per pixel, the last being opacity: in a picture 200 wide, x 3 and y 2 lead to byte
  // (2 * 200 + 3) * 4 + 3 = 1615.
  const drawn = (x: number, y: number): boolean => data[(y * width + x) * 4 + 3]! > VISIBLE;
  const sides = new Set<string>();
  let empty = true;
  for (let y = 0; y < height; y++) {
    for (let x = 0; x < width; x++) {
      if (!drawn(x, y)) continue;
      empty = false;
      if (x === 0) sides.add("left");
      if (y === 0) sides.add("top");
      if (x === width - 1) sides.add("right");
      if (y === height - 1) sides.add("bottom");
    }
  }
  // Comes before the look at `bleed`, which permits touching the edge but not an empty picture.
  if (empty) return "empty";
  return bleed || sides.size === 0 ? "" : `touches the edge (${[...sides].join(", ")})`;
}

async function mount(box: HTMLElement, cell: SheetCell, scale: number): Promise<string> {
  const host = document.createElement("div");
  Object.assign(host.style, { width: `${cell.w}px`, height: `${cell.h}px`, zoom: String(scale) });
  box.append(host);
  let failure: unknown;
  const root = createRoot(host, { onUncaughtError: (error) => (failure = error) });
  // Renders before going on, so the wait below starts with the elements in place. The wrapper has
  // no box of its own and thus leaves the layout to the host.
  flushSync(() => root.render(createElement("div", { style: { display: "contents" } }, cell.node)));
  // Effects, and pictures that load, come after the first frame.
  await new Promise((done) => setTimeout(done, 50));
  // Checked after the wait, so that errors thrown in effects meanwhile count too.
  if (failure) throw failure;
  await Promise.all([...host.querySelectorAll("img")].map((image) => image.decode().catch(() => {})));
  return host.firstElementChild?.childNodes.length ? "" : "empty";
}
