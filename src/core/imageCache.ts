/**
 * Pictures that are costly to draw, kept on the device: world previews and character portraits. Where the
 * browser's database is missing or fails, loads find nothing and stores do nothing.
 */

/**
 * Every kept picture is discarded when this tag changes. The build makes the first part from the drawing code; the word
 * can be changed by hand. Tools load this file without a build, hence the question mark.
 */
export const PREVIEW_CACHE_VERSION = `${import.meta.env?.VITE_ART_VERSION}.islander`;

const DATABASE = "quillmoor-map-previews";
const STORE = "frames";
const KEY_PREFIX = `${PREVIEW_CACHE_VERSION}|`;
const OPEN_LIMIT_MS = 3000;
const QUALITY = 0.85;

let database: Promise<IDBDatabase | null> | undefined;
let imageType: "image/webp" | "image/jpeg" | undefined;

/** Key of a picture: a world's id and the preview's size, or "snap:" with the portrait's look, and 0. */
export function previewKey(subject: string, size: string | number): string {
  return `${KEY_PREFIX}${subject}|${size}`;
}

/** Deletes what other releases left. */
function purgeStalePreviews(db: IDBDatabase): void {
  try {
    const frames = db.transaction(STORE, "readwrite").objectStore(STORE);
    frames.delete(IDBKeyRange.upperBound(KEY_PREFIX, true));
    frames.delete(IDBKeyRange.lowerBound(`${KEY_PREFIX}\uffff`));
  } catch {}
}

/** Opens the database once; without an answer in time the cache stays off for the whole run. */
export function openPreviewDb(): Promise<IDBDatabase | null> {
  database ??= new Promise((resolve) => {
    try {
      const request = indexedDB.open(DATABASE, 1);
      request.onupgradeneeded = () => {
        if (!request.result.objectStoreNames.contains(STORE)) request.result.createObjectStore(STORE);
      };
      request.onsuccess = () => {
        purgeStalePreviews(request.result);
        resolve(request.result);
      };
      request.onerror = request.onblocked = () => resolve(null);
      setTimeout(resolve, OPEN_LIMIT_MS, null);
    } catch {
      resolve(null);
    }
  });
  return database;
}

/** The stored picture file, or null. */
export async function loadPreviewBlob(key: string): Promise<Blob | null> {
  const db = await openPreviewDb();
  if (!db) return null;
  return new Promise((resolve) => {
    try {
      const request = db.transaction(STORE, "readonly").objectStore(STORE).get(key);
      request.onsuccess = () => {
        const found: unknown = request.result;
        resolve(found instanceof Blob && found.size > 0 ? found : null);
      };
      request.onerror = () => resolve(null);
    } catch {
      resolve(null);
    }
  });
}

/** Keeps a picture file under the key, in place of an older one. */
export async function storePreviewBlob(key: string, blob: Blob): Promise<void> {
  if (blob.size === 0) return;
  const db = await openPreviewDb();
  try {
    db?.transaction(STORE, "readwrite").objectStore(STORE).put(blob, key);
  } catch {}
}

/** The file type that this browser writes smallest. */
function previewImageType(): string {
  if (!imageType) {
    imageType = "image/jpeg";
    try {
      const dot = document.createElement("canvas");
      dot.width = dot.height = 1;
      if (dot.toDataURL("image/webp").startsWith("data:image/webp")) imageType = "image/webp";
    } catch {}
  }
  return imageType;
}

export function storePreviewCanvas(key: string, canvas: HTMLCanvasElement): void {
  try {
    canvas.toBlob((blob) => blob && storePreviewBlob(key, blob), previewImageType(), QUALITY);
  } catch {}
}

async function decodeByElement(blob: Blob): Promise<HTMLImageElement | null> {
  const address = URL.createObjectURL(blob);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    return image;
  } catch {
    return null;
  } finally {
    URL.revokeObjectURL(address);
  }
}

/** The picture in a file, ready to draw, or null. */
export async function decodePreviewBlob(blob: Blob): Promise<ImageBitmap | HTMLImageElement | null> {
  try {
    return await createImageBitmap(blob);
  } catch {
    return decodeByElement(blob);
  }
}

/** The stored picture, ready to draw, or null. */
export async function loadPreviewImage(key: string): Promise<ImageBitmap | HTMLImageElement | null> {
  const blob = await loadPreviewBlob(key);
  return blob && decodePreviewBlob(blob);
}
