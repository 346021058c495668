export type VectorColor =
  | { type: 'rgb'; r: number; g: number; b: number; a?: number }
  | { type: 'gray'; gray: number }
  | { type: 'cmyk'; c: number; m: number; y: number; k: number }

export type GradientStop = { offset: number; color: VectorColor }

/** A gradient whose coordinates lie in the element's own space. */
export type VectorGradient =
  | { type: 'linear'; x1: number; y1: number; x2: number; y2: number; stops: GradientStop[] }
  | { type: 'radial'; cx: number; cy: number; r: number; fx?: number; fy?: number; stops: GradientStop[] }
