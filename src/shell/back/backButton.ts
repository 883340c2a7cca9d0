import { useEffect, useRef } from "react";
import { onBackButton } from "../../core/phone";

/** Who hears the phone's back button first: the highest number. */
export const BACK_PRIORITY = { screen: 0, panel: 10, dialog: 15, gate: 20, confirm: 30 } as const;

/** Only an explicit false passes the event on to the next handler. */
type BackHandler = () => unknown;

interface BackHandlerEntry {
  /** Rises with every registration. */
  id: number;
  priority: number;
  handler: BackHandler;
}

const entries: BackHandlerEntry[] = [];
let lastId = 0;
let defaultHandler: (() => void) | null = null;
let installed = false;

/** Returns the function that removes the handler again. */
export function registerBackHandler(
  handler: BackHandler,
  priority: number = BACK_PRIORITY.panel,
): () => void {
  const entry: BackHandlerEntry = { id: ++lastId, priority, handler };
  entries.push(entry);
  return () => {
    const place = entries.indexOf(entry);
    if (place >= 0) entries.splice(place, 1);
  };
}

/** Hears the back button while the component is mounted and `enabled`. The handler may change with every render. */
export function useBackHandler(
  handler: BackHandler,
  enabled = true,
  priority: number = BACK_PRIORITY.panel,
): void {
  const latest = useRef(handler);
  useEffect(() => {
    latest.current = handler;
  });
  useEffect(() => {
    if (enabled) return registerBackHandler(() => latest.current(), priority);
  }, [enabled, priority]);
}

/** What happens when no handler takes the event. Returns the function that takes it away again. */
export function setDefaultBackHandler(handler: () => void): () => void {
  defaultHandler = handler;
  return () => {
    if (defaultHandler === handler) defaultHandler = null;
  };
}

/** One press of back: the newest handler of the highest priority that wants it. */
export function dispatchBackButton(): void {
  const order = [...entries].sort((a, b) => b.priority - a.priority || b.id - a.id);
  if (order.every(({ handler }) => handler() === false)) defaultHandler?.();
}

/** Starts listening to the phone's back button, once. A browser's own back button stays the browser's. */
export function installBackButton(): void {
  if (installed) return;
  installed = true;
  onBackButton(dispatchBackButton);
}

/** The open dialog that lies on top of all. */
export function topDialog(): Element | undefined {
  if (typeof document === "undefined") return;
  const open = document.querySelectorAll(
    '[role="alertdialog"][data-state="open"], [role="dialog"][data-state="open"]',
  );
  return open[open.length - 1];
}

/** Sends Escape to the dialog on top, which closes on it. False when none is open. */
function closeTopDialog(): boolean {
  const top = topDialog();
  if (!top) return false;
  const press = { key: "Escape", code: "Escape", keyCode: 27, bubbles: true, cancelable: true };
  top.dispatchEvent(new KeyboardEvent("keydown", press));
  return true;
}

registerBackHandler(closeTopDialog, BACK_PRIORITY.dialog);
