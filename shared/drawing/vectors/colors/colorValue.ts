export type RgbColor = { type: 'rgb'; r: number; g: number; b: number; a?: number }

/** Inks in percent. */
export type Cmyk = { c: number; m: number; y: number; k: number }

/** A colour as files name it: light from 0 to 255, grey from 0 to 1, inks from 0 to 100. */
export type ColorValue = RgbColor | { type: 'gray'; gray: number } | ({ type: 'cmyk' } & Cmyk)

export type ColorStop = { offset: number; color: ColorValue }

export type GradientValue =
  /** The angle is that of CSS, in degrees. */
  | { type: 'linear'; x1: number; y1: number; x2: number; y2: number; angle?: number; stops: ColorStop[] }
  | { type: 'radial'; cx: number; cy: number; r: number; fx?: number; fy?: number; stops: ColorStop[] }
