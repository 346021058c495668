/** So many pictures are drawn in one go. */
export const pictureUnits = 8

export const blends = [
  'normal',
  'multiply',
  'screen',
  'overlay',
  'darken',
  'lighten',
  'color-dodge',
  'color-burn',
  'hard-light',
  'soft-light',
  'difference',
  'exclusion',
  'hue',
  'saturation',
  'color',
  'luminosity',
]

/** Each figure is a rectangle with room around it for its line and a soft edge. */
export const vertexShader = `#version 300 es
layout(location = 0) in vec2 corner;
layout(location = 1) in vec4 turn;
layout(location = 2) in vec2 place;
layout(location = 3) in vec4 box;
layout(location = 4) in vec4 fill;
layout(location = 5) in vec4 line;
layout(location = 6) in vec4 look;
uniform vec4 view;
uniform vec2 size;
out vec2 at;
flat out vec2 half_;
flat out vec4 fill_;
flat out vec4 line_;
flat out vec4 look_;
void main() {
  float zoom = view.z * view.w;
  float scale = max(length(turn.xy), 1e-6) * zoom;
  float room = look.w < 0.0 ? look.z * 0.5 + 1.5 / scale : 0.0;
  half_ = box.zw * 0.5;
  at = (corner * 2.0 - 1.0) * (half_ + room);
  vec2 inside = box.xy + half_ + at;
  vec2 page = vec2(turn.x * inside.x + turn.z * inside.y, turn.y * inside.x + turn.w * inside.y) + place;
  vec2 screen = (page + view.xy) * zoom;
  // Pictures of words lie on whole pixels, or they would be blurred.
  if (look.w >= 0.0 && turn.y == 0.0 && turn.z == 0.0) {
    vec2 start = (vec2(turn.x * box.x, turn.w * box.y) + place + view.xy) * zoom;
    screen += floor(start + 0.5) - start;
  }
  gl_Position = vec4(screen / size * vec2(2.0, -2.0) + vec2(-1.0, 1.0), 0.0, 1.0);
  fill_ = fill;
  line_ = line;
  look_ = look;
}`

const choosePicture = Array.from(
  { length: pictureUnits },
  (_, unit) => `if (unit == ${unit}) return texture(pictures[${unit}], place);`,
).join('\n  ')

/** Colours are mixed with the ground as style sheets say it. */
const mixing = `
float lum(vec3 c) { return dot(c, vec3(0.3, 0.59, 0.11)); }
vec3 clipColor(vec3 c) {
  float l = lum(c);
  float low = min(min(c.r, c.g), c.b);
  float high = max(max(c.r, c.g), c.b);
  if (low < 0.0) c = l + (c - l) * l / (l - low);
  if (high > 1.0) c = l + (c - l) * (1.0 - l) / (high - l);
  return c;
}
vec3 setLum(vec3 c, float l) { return clipColor(c + l - lum(c)); }
float sat(vec3 c) { return max(max(c.r, c.g), c.b) - min(min(c.r, c.g), c.b); }
vec3 setSat(vec3 c, float s) {
  float low = min(min(c.r, c.g), c.b);
  float range = sat(c);
  return range > 0.0 ? (c - low) * s / range : vec3(0.0);
}
float mixOne(float b, float s) {
  if (blend == 1) return b * s;
  if (blend == 2) return b + s - b * s;
  if (blend == 3) return b <= 0.5 ? 2.0 * b * s : 1.0 - 2.0 * (1.0 - b) * (1.0 - s);
  if (blend == 4) return min(b, s);
  if (blend == 5) return max(b, s);
  if (blend == 6) return b == 0.0 ? 0.0 : s >= 1.0 ? 1.0 : min(1.0, b / (1.0 - s));
  if (blend == 7) return b >= 1.0 ? 1.0 : s <= 0.0 ? 0.0 : 1.0 - min(1.0, (1.0 - b) / s);
  if (blend == 8) return s <= 0.5 ? 2.0 * b * s : 1.0 - 2.0 * (1.0 - b) * (1.0 - s);
  if (blend == 9) {
    if (s <= 0.5) return b - (1.0 - 2.0 * s) * b * (1.0 - b);
    float d = b <= 0.25 ? ((16.0 * b - 12.0) * b + 4.0) * b : sqrt(b);
    return b + (2.0 * s - 1.0) * (d - b);
  }
  if (blend == 10) return abs(b - s);
  return b + s - 2.0 * b * s;
}
vec3 mixed(vec3 b, vec3 s) {
  if (blend == 12) return setLum(setSat(s, sat(b)), lum(b));
  if (blend == 13) return setLum(setSat(b, sat(s)), lum(b));
  if (blend == 14) return setLum(s, lum(b));
  if (blend == 15) return setLum(b, lum(s));
  return vec3(mixOne(b.r, s.r), mixOne(b.g, s.g), mixOne(b.b, s.b));
}`

export const fragmentShader = `#version 300 es
precision highp float;
precision highp int;
uniform sampler2D pictures[${pictureUnits}];
uniform sampler2D ground;
uniform int blend;
in vec2 at;
flat in vec2 half_;
flat in vec4 fill_;
flat in vec4 line_;
flat in vec4 look_;
out vec4 color;
vec4 pictureAt(int unit, vec2 place) {
  ${choosePicture}
  return vec4(0.0);
}
${mixing}
float distanceToEdge() {
  if (look_.x > 0.5) {
    vec2 radii = max(half_, vec2(1e-4));
    float first = length(at / radii);
    float second = length(at / (radii * radii));
    return second > 0.0 ? first * (first - 1.0) / second : -min(radii.x, radii.y);
  }
  vec2 beyond = abs(at) - half_ + look_.y;
  if (look_.y <= 0.0) return max(beyond.x, beyond.y);
  return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - look_.y;
}
void main() {
  vec4 drawn;
  if (look_.w >= 0.0) {
    drawn = pictureAt(int(look_.w), at / half_ * 0.5 + 0.5) * fill_.a;
  } else {
    float edge = distanceToEdge();
    float pixel = max(length(vec2(dFdx(at.x), dFdy(at.x))), length(vec2(dFdx(at.y), dFdy(at.y))));
    drawn = vec4(fill_.rgb, 1.0) * fill_.a * clamp(0.5 - edge / pixel, 0.0, 1.0);
    float cover = line_.a * clamp(0.5 - (abs(edge) - look_.z * 0.5) / pixel, 0.0, 1.0);
    drawn = vec4(line_.rgb, 1.0) * cover + drawn * (1.0 - cover);
  }
  if (blend > 0 && drawn.a > 0.0) {
    vec3 below = texelFetch(ground, ivec2(gl_FragCoord.xy), 0).rgb;
    drawn.rgb = mixed(below, drawn.rgb / drawn.a) * drawn.a;
  }
  color = drawn;
}`
