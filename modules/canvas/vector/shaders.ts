/** So many pictures are drawn in one go. */
export const pictureUnits = 8

/**
 * The place in this list is the number that the shader compares with its blend uniform, so a new
 * entry or another order needs the same change in mixOne and mixed. Numbers 1 to 11 are mixed
 * channel by channel, with exclusion as the last return, and 12 to 15 take the colour as a whole.
 * Normal, at 0, has no branch and would come out as exclusion: it belongs in a shader without
 * mixing.
 */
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

/** Of a figure: its turn, place, box, fill, line and look, four numbers each. */
export const stride = 24
/**
 * The texture of figures has to be filled with this same width. A figure takes 24 / 4 = 6 texels,
 * so a row has 1536, which fits the 2048 that WebGL 2 promises at least; 512 figures would not.
 * Figure 300 starts at texel 44 * 6 = 264 of row 1. Six vertices share a figure: 12 to 17 read the
 * one at first + 2.
 */
export const figuresInRow = 256

/**
 * Each figure is a rectangle with room around it for its line and a soft edge. All of them are one list of triangles, whose
 * corners look up their figure: without a graphics card, instances take many times as long.
 */
export const vertexShader = `#version 300 es
precision highp float;
precision highp int;
uniform highp sampler2D figures;
uniform int first;
uniform vec4 view;
uniform vec2 size;
out vec2 at;
flat out vec2 half_;
flat out vec4 fill_;
flat out vec4 line_;
flat out vec4 look_;
void main() {
  int figure = first + gl_VertexID / 6;
  ivec2 found = ivec2(figure % ${figuresInRow} * ${stride / 4}, figure / ${figuresInRow});
  vec4 turn = texelFetch(figures, found, 0);
  vec2 place = texelFetch(figures, found + ivec2(1, 0), 0).xy;
  vec4 box = texelFetch(figures, found + ivec2(2, 0), 0);
  fill_ = texelFetch(figures, found + ivec2(3, 0), 0);
  line_ = texelFetch(figures, found + ivec2(4, 0), 0);
  vec4 look = texelFetch(figures, found + ivec2(5, 0), 0);
  int side = gl_VertexID % 6;
  vec2 corner = vec2(side == 1 || side > 3, side == 2 || side == 3 || side == 5);
  float zoom = view.z * view.w;
  float scale = max(min(length(turn.xy), length(turn.zw)), 1e-6) * zoom;
  float room = look.w < 0.0 ? look.z * 0.5 + 1.0 / scale : 0.0;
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
  look_ = look;
}`

/**
 * GLSL ES 3.00 takes only constant indices for an array of samplers, so a unit known while drawing
 * needs one written-out line for each sampler. The lines and the length of the array both come
 * from pictureUnits and can't drift apart. WebGL 2 promises a fragment shader at least 16 texture
 * units, so eight pictures leave room for the ground.
 */
const choosePicture = Array.from(
  { length: pictureUnits },
  (_, unit) => `if (unit == ${unit}) return texture(pictures[${unit}], place);`,
).join('\n  ')

/** Colours are mixed with the ground as style sheets say it. */
const mixing = `
uniform sampler2D ground;
uniform int blend;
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

/**
 * Colours arrive multiplied with their opacity, but the formulas need them plain: 0.25 at opacity
 * 0.5 is 0.5, multiplied with a ground of 0.8 gives 0.4, and goes out as 0.2. The check keeps
 * empty pixels from a division by zero. The ground is read at the very pixel being drawn, so it
 * has to be a texture that lines up with the target and is not the target itself. Figures of one
 * draw call don't see each other in it.
 */
const mixWithGround = `if (color.a > 0.0) {
    vec3 below = texelFetch(ground, ivec2(gl_FragCoord.xy), 0).rgb;
    color.rgb = mixed(below, color.rgb / color.a) * color.a;
  }`

/** What a batch of figures holds. */
export type Contents = 'shapes' | 'pictures' | 'mixed'

/**
 * The fourth number of a look chooses the way: below 0 a shape is drawn, from 0 on it is the unit
 * of a picture. Positions run from -half_ to half_ and are turned into 0 to 1, so the middle reads
 * at 0.5; pictures get no extra room in the vertex shader and stay within that range. All four
 * channels are multiplied with the opacity, so textures must hold colours already multiplied with
 * theirs. A unit beyond the last sampler draws nothing.
 */
const pictureCode = `
uniform sampler2D pictures[${pictureUnits}];
vec4 pictureAt(int unit, vec2 place) {
  ${choosePicture}
  return vec4(0.0);
}`

/** Without a graphics card all that a shader holds takes time, also what a figure doesn't need: so each kind has its own. */
export const fragmentShader = (contents: Contents) => `#version 300 es
precision highp float;
precision highp int;
in vec2 at;
flat in vec2 half_;
flat in vec4 fill_;
flat in vec4 line_;
flat in vec4 look_;
out vec4 color;
${contents === 'shapes' ? '' : pictureCode}
${contents === 'mixed' ? mixing : ''}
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
vec4 shape() {
  float edge = distanceToEdge();
  float pixel = max(length(vec2(dFdx(at.x), dFdy(at.x))), length(vec2(dFdx(at.y), dFdy(at.y))));
  vec4 area = vec4(fill_.rgb, 1.0) * fill_.a * clamp(0.5 - edge / pixel, 0.0, 1.0);
  float cover = line_.a * clamp(0.5 - (abs(edge) - look_.z * 0.5) / pixel, 0.0, 1.0);
  return vec4(line_.rgb, 1.0) * cover + area * (1.0 - cover);
}
void main() {
  ${contents === 'shapes' ? 'color = shape();' : 'color = look_.w < 0.0 ? shape() : pictureAt(int(look_.w), at / half_ * 0.5 + 0.5) * fill_.a;'}
  ${contents === 'mixed' ? mixWithGround : ''}
}`
