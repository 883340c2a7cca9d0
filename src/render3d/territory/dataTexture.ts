import { DataTexture, LinearFilter, RedFormat, RGBAFormat } from "three";

export type ByteTexture = DataTexture & { image: { data: Uint8Array } };

/** Zeros, one or four bytes a texel, smoothly filtered. Its first row is the map's northernmost. */
export function byteTexture(w: number, h: number, channels: 1 | 4): ByteTexture {
  const texture = new DataTexture(
    new Uint8Array(w * h * channels),
    w,
    h,
    channels === 1 ? RedFormat : RGBAFormat,
  );
  texture.minFilter = texture.magFilter = LinearFilter;
  texture.needsUpdate = true;
  return texture as ByteTexture;
}
