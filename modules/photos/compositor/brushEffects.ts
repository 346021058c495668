/** What a brush can do to a layer without changing its pixels. */
export const brushEffects = [
  ...(['blur', 'brighten', 'darken', 'saturate', 'desaturate', 'contrast'] as const),
  ...(['sharpen', 'noise', 'distort', 'halftone'] as const),
] as const
export type BrushEffect = (typeof brushEffects)[number]
