/** Land as the 2D view paints it, pixel by pixel. Colours are sRGB here, as on a canvas; lengths are world pixels. */
import { GRID } from "../../core/tuning";
import { FIELD_TEXELS_PER_CELL } from "./borderField";

/**
 * The transpose gathers one channel of all four texels in each vector: owners, distances, then the
 * two parts of the normal. A stored distance of 0.25 decodes to 32 * 0.25 - 8 = 0, the border
 * itself. Each owner among the texels gets its own blend, and the greatest distance wins. With A
 * at 1.5 and weight 0.75 beside B at 0.5 and weight 0.25, A gets 1.125 - 0.125 = 1 and B gets -1,
 * so the place is A's. The normal blends just the winner's texels, whose weights are scaled to sum
 * to 1.
 */
const NEAREST_BORDER = /* glsl */ `
  uniform sampler2D fieldTex;

  struct Border {
    // Id + 1; 0 where no land is near.
    int owner;
    // Positive inside.
    float d;
    vec2 normal;
  };

  // Blends four texels by hand: owners cannot be averaged.
  Border nearestBorder(vec2 p) {
    vec2 at = p * ${FIELD_TEXELS_PER_CELL}.0 - 0.5;
    ivec2 low = max(ivec2(floor(at)), 0);
    ivec2 high = min(ivec2(floor(at)) + 1, textureSize(fieldTex, 0) - 1);
    mat4 texels = transpose(mat4(
      texelFetch(fieldTex, low, 0), texelFetch(fieldTex, ivec2(high.x, low.y), 0),
      texelFetch(fieldTex, ivec2(low.x, high.y), 0), texelFetch(fieldTex, high, 0)));
    vec4 owners = texels[0];
    Border border = Border(0, -99.0, vec2(0.0));
    if (owners == vec4(0.0)) return border;

    vec2 t = fract(at);
    vec4 weights = vec4(1.0 - t.x, t.x, 1.0 - t.x, t.x) * vec4(1.0 - t.y, 1.0 - t.y, t.y, t.y);
    vec4 own = 32.0 * texels[1] - 8.0;
    // Inside another's land is outside of one's own; the grass beside it is outside of both.
    vec4 foreign = mix(own, -max(own, 0.5), step(0.0, own));
    for (int i = 0; i < 4; i++) {
      if (owners[i] == 0.0) continue;
      vec4 mine = vec4(equal(owners, vec4(owners[i])));
      float d = dot(weights, mix(foreign, own, mine));
      if (d <= border.d) continue;
      vec4 share = weights * mine / max(dot(weights, mine), 0.0001);
      border = Border(int(owners[i] * 255.0 + 0.5), d, 2.0 * vec2(dot(share, texels[2]), dot(share, texels[3])) - 1.0);
    }
    return border;
  }`;

/**
 * The order of the layers in landLook matters. First the ground takes the owner's hue at its own
 * brightness, so its relief stays visible, and then some of the plain base colour. The marker
 * comes next, and the light rims and the bevel cover it near the border. At d = 5 and pixel = 1
 * just the wide rim applies, with 30 % of the light colour. The ground is put back outside after
 * these, and the dark outline comes last because it lies on both sides of the border. Blurs grow
 * with pixel, so edges stay smooth at any zoom. Marker 0 leaves the land plain.
 */
const LAND_LOOK = /* glsl */ `
  uniform float tintA;

  // 1 below the limit and 0 above it, smoothed over blur to each side.
  float below(float limit, float value, float blur) {
    return 1.0 - smoothstep(limit - blur, limit + blur, value);
  }

  float brightness(vec3 color) {
    return dot(color, vec3(0.3, 0.59, 0.11));
  }

  // A canvas's blend mode "color".
  vec3 withBrightness(vec3 hue, float l) {
    vec3 color = hue + l - brightness(hue);
    float low = min(color.r, min(color.g, color.b));
    float high = max(color.r, max(color.g, color.b));
    if (low < 0.0) color = l + (color - l) * l / (l - low);
    if (high > 1.0) color = l + (color - l) * (1.0 - l) / (high - l);
    return color;
  }

  // Dots, stripes or crosses tell apart owners of like colours; one tile a cell.
  vec3 withMarker(vec3 color, int marker, vec2 p, float pixel) {
    vec2 tile = fract(p) * 20.0;
    if (marker == 1) {
      float fromDot = min(distance(tile, vec2(5.0)), distance(tile, vec2(15.0)));
      return mix(color, vec3(0.078, 0.063, 0.196), 0.32 * below(2.2, fromDot, 0.5 * pixel));
    }
    vec2 off = abs(tile - 10.0);
    float outside = marker == 2
      ? 0.7071 * abs(mod(tile.x + tile.y + 10.0, 20.0) - 10.0) - 1.2
      : max(min(off.x, off.y) - 0.8, max(off.x, off.y) - 7.0);
    return mix(color, vec3(1.0), 0.45 * below(0.0, outside, 0.5 * pixel));
  }

  vec3 landLook(vec3 ground, vec3 base, vec4 light, Border border, vec2 p, float pixel) {
    vec3 color = mix(mix(ground, withBrightness(base, brightness(ground)), 0.92), base, tintA);
    int marker = int(3.0 * light.a + 0.5);
    if (marker > 0) color = withMarker(color, marker, p, pixel);
    color = mix(color, light.rgb, 0.3 * below(9.0, border.d, pixel));
    color = mix(color, light.rgb, 0.55 * below(3.5, border.d, pixel));

    float bevel = below(2.6, border.d, pixel);
    float toSun = dot(border.normal, vec2(-0.7071));
    color = mix(color, vec3(1.0), 0.9 * bevel * smoothstep(0.15, 0.6, toSun));
    color = mix(color, 0.58 * base, bevel * smoothstep(0.15, 0.6, -toSun));

    color = mix(color, ground, below(0.0, border.d, 0.5 * pixel));
    return mix(color, vec3(0.102, 0.071, 0.235), 0.6 * below(0.8, abs(border.d), 0.5 * pixel));
  }`;

/** The stops of `paintWaveStops`, premultiplied. */
const WAVE_LOOK = /* glsl */ `
  uniform sampler2D freshTex;
  uniform bool waveOn;
  uniform vec2 waveO;
  uniform float waveR, waveBand, waveFront, waveGlaze, waveVeil;

  float ramp(float from, float to, float x) {
    return saturate((x - from) / max(to - from, 0.0001));
  }

  vec4 waveLook(float x, vec3 base, vec3 light) {
    float r = max(0.001, waveR);
    float back = max(0.0, r - waveBand);
    float rim = max(back, r - 0.55);
    vec4 mid = vec4(mix(base, light, 0.45), 1.0) * waveFront;
    vec4 look = mix(vec4(light, 1.0) * waveGlaze, mid * min(0.6, 1.6 * waveGlaze), ramp(0.0, back, x));
    look = mix(look, mid * 0.55, ramp(back, rim, x));
    look = mix(look, vec4(0.95 * waveFront), ramp(rim, r, x));
    return mix(look, vec4(1.0, 0.98, 0.925, 1.0) * waveVeil, ramp(r, r + 0.8, x));
  }`;

/**
 * The parts are joined in this order because GLSL needs a function declared before its use. Places
 * further out than 2 plus a pixel return early, since the outline ends at 0.8 plus half a pixel.
 * The light is taken off in sRGB and put back after painting: with mul 0.5 and add 0.2, a lit 0.5
 * is ground 0.6, and land painted 0.8 ends as 0.6. The floor of 0.02 keeps the division finite
 * where hardly any ground shows through. The wave is premultiplied, so fresh scales its colour and
 * alpha together. The palette is fetched by texel, as filtering would mix neighbouring owners.
 */
export const TERRITORY_HEAD = /* glsl */ `
  ${NEAREST_BORDER}
  ${LAND_LOOK}
  ${WAVE_LOOK}
  uniform sampler2D palTex, lightMul, lightAdd;
  uniform vec2 gridSize;
  const int LOCAL_PLAYER = 1;

  // Takes and gives linear colour; p is in cells, pixel the width of one on the screen.
  vec3 withTerritory(vec3 lit, vec2 p, float pixel) {
    Border border = nearestBorder(p);
    if (border.owner == 0 || border.d <= -2.0 - pixel) return lit;
    vec3 base = texelFetch(palTex, ivec2(border.owner, 0), 0).rgb;
    vec4 light = texelFetch(palTex, ivec2(border.owner, 1), 0);
    vec3 mul = 2.0 * textureLod(lightMul, p / gridSize, 0.0).rgb;
    vec3 add = 2.0 * textureLod(lightAdd, p / gridSize, 0.0).rgb - 1.0;

    vec3 ground = saturate((sRGBTransferOETF(vec4(lit, 1.0)).rgb - add) / max(mul, 0.02));
    vec3 color = landLook(ground, base, light, border, p, pixel);
    if (waveOn && border.owner == LOCAL_PLAYER) {
      float fresh = textureLod(freshTex, p / gridSize, 0.0).r * (1.0 - below(0.0, border.d, 0.5 * pixel));
      vec4 wave = fresh * waveLook(distance(p, waveO), base, light.rgb);
      color = color * (1.0 - wave.a) + wave.rgb;
    }
    return sRGBTransferEOTF(vec4(saturate(color * mul + add), 1.0)).rgb;
  }`;

/** Follows the ground's own step, whose `vGround` and `water` it reads. */
export const TERRITORY_STEP = /* glsl */ `
  float pixel = ${GRID.cell}.0 * max(length(dFdx(vGround.xz)), length(dFdy(vGround.xz)));
  if (water < 1.0) {
    diffuseColor.rgb = mix(withTerritory(diffuseColor.rgb, vGround.xz, pixel), diffuseColor.rgb, water);
  }`;
