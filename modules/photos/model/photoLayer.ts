import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import type { Fitted } from './fitted'
import type { Painted } from './painted'

export type Rgb = [red: number, green: number, blue: number]

export type LayerType = 'raster-layer' | 'text' | 'group' | 'shape' | 'path' | 'adjustment-layer' | 'smart-object'

/** Those that browsers draw, then those that are worked out pixel by pixel. */
export const canvasModes = [
  ...(['normal', 'darken', 'multiply', 'color-burn', 'lighten', 'screen', 'color-dodge', 'overlay'] as const),
  ...(['soft-light', 'hard-light', 'difference', 'exclusion', 'hue', 'saturation', 'color', 'luminosity'] as const),
]
export const computedModes = [
  ...(['linear-burn', 'subtract', 'divide', 'vivid-light', 'linear-light', 'pin-light', 'hard-mix'] as const),
]
export type ComputedMode = (typeof computedModes)[number]
export type BlendMode = (typeof canvasModes)[number] | ComputedMode

export type ColorStop = { offset: number; r: number; g: number; b: number; a?: number }
export type BrushedEffect = {
  id: string
  enabled: boolean
  maskDataUrl?: string
  type?: string
  strength?: number
}

type Switched<Settings = object> = { enabled: boolean } & Settings
export type DirectedBlur = Switched<{
  blurStrength: number
  /** The sharp place or line, as shares of the layer's box. */
  x?: number
  y?: number
  /** How far from it the blur is full, as a share of the box. */
  radius?: number
  /** Of a linear blur, in degrees. */
  angle?: number
}>

/** Colours are written as "#1f3f6e". */
export type LayerEffects = {
  blur?: Switched<{ radius: number }>
  shadow?: Switched<{
    offsetX: number
    offsetY: number
    blur: number
    spread?: number
    color: string
    /** 0 to 1. */
    opacity: number
  }>
  innerShadow?: Switched<{ offsetX?: number; offsetY?: number; blur?: number; color?: string; opacity?: number }>
  fill?: Switched<{ color?: string; opacity?: number }>
  /** 0 to 100. */
  noise?: Switched<{ amount?: number }>
  /** The distance of the dots in pixels. */
  halftone?: Switched<{ size?: number }>
  warpTransform?: Switched
  gradientOverlay?: Switched<{
    gradientType?: string
    stops: ColorStop[]
    x1: number
    y1: number
    x2: number
    y2: number
  }>
  /** Its opacity runs to 100. */
  stroke?: Switched<{ color: string; opacity: number; width: number; position: 'outside' | 'inside' | 'center' }>
  spotBlur?: DirectedBlur
  spotBlurs?: DirectedBlur[]
  linearBlur?: DirectedBlur
  linearBlurs?: DirectedBlur[]
  effectsBrush?: Switched<{ maskDataUrl?: string; type?: string; strength?: number; stack?: BrushedEffect[] }>
}

export type PathCommand =
  | { type: 'M' | 'L'; x: number; y: number }
  | { type: 'C'; x1: number; y1: number; x2: number; y2: number; x: number; y: number }
  | { type: 'Q'; x1: number; y1: number; x: number; y: number }
  | { type: 'A'; rx: number; ry: number; rotation: number; largeArc: boolean; sweep: boolean; x: number; y: number }
  | { type: 'Z' }

export const shapeKinds = ['rectangle', 'ellipse', 'line', 'polygon', 'star'] as const
export type ShapeKind = (typeof shapeKinds)[number]

export type ShapeData = {
  kind: string
  fillColor: Rgb | null
  strokeColor: Rgb | null
  strokeWidth: number
  /** Of polygons, and the points of stars. */
  corners?: number
}

/** How a line is drawn; round without it. */
export type LineForm = {
  cap: 'butt' | 'round' | 'square'
  join: 'miter' | 'round' | 'bevel'
  /** Lengths of strokes and gaps, in the units of the path. */
  dash?: number[]
}

export type PathData = {
  commands: PathCommand[]
  fillRule: 'nonzero' | 'evenodd'
  fillColor: Rgb | null
  strokeColor: Rgb | null
  /** 0 to 1; all of the colour without it. */
  fillOpacity?: number
  strokeOpacity?: number
  strokeWidth?: number
  line?: LineForm
  sourceWidth: number
  sourceHeight: number
}

export type TextStyle = { bold: boolean; italic: boolean; color?: string; fontFamily?: string; fontSize?: number }

/** Characters from `start` up to `end` that look different from the rest. */
export type StyleRun = TextStyle & { start: number; end: number }

export const decorations = ['none', 'underline', 'strikethrough', 'overline'] as const
export type TextDecoration = (typeof decorations)[number]

export const warpTypes = [
  ...(['arc', 'arc-lower', 'arc-upper', 'bulge', 'shell-lower', 'shell-upper', 'flag', 'wave'] as const),
  ...(['fish', 'rise', 'fisheye', 'inflate', 'squeeze', 'twist'] as const),
]
export type WarpType = (typeof warpTypes)[number]

/** How a text is bent, in percent from -100 to 100. */
export type TextWarp = { enabled: boolean; type: WarpType; bend: number; distortH: number; distortV: number }

export type TextData = {
  content: string
  fontFamily: string
  fontSize: number
  color?: string
  alignment?: 'left' | 'center' | 'right'
  bold?: boolean
  italic?: boolean
  vertical?: boolean
  lineHeight?: number
  autoWidth?: boolean
  letterSpacing?: number
  glyphOffsets?: Record<string, Point>
  textPosition?: string
  decoration?: TextDecoration
  runs?: StyleRun[]
  warp?: TextWarp
}

export type LayerAutoLayout = {
  enabled: boolean
  direction: 'horizontal' | 'vertical'
  paddingLeft: number
  paddingRight: number
  paddingTop: number
  paddingBottom: number
  /** "hug" lets that side follow the content. */
  widthMode: 'hug' | 'fixed'
  heightMode: 'hug' | 'fixed'
  spacing: number
  align: 'start' | 'center' | 'end'
}

/** How a picture is repeated. */
export type LayerPattern = {
  /** The picture in its own pixels. */
  width: number
  height: number
  mode: 'tile' | 'mirror-h' | 'mirror-v' | 'mirror-both'
  /** In percent, as the gaps between tiles. */
  scale: number
  spacingX: number
  spacingY?: number
  /** Where the first tile lies, as a share of one tile with its gap. */
  offsetX: number
  offsetY: number
  /** In degrees, about the middle. */
  rotation: number
}

export type PhotoAdjustment = { type: string; enabled: boolean; config: Record<string, unknown> }

/** One layer of a photo. Boxes are in pixels of the photo, also those of layers in groups; the topmost layer comes first. */
export type PhotoLayer = {
  id: string
  name: string
  type: LayerType
  visible: boolean
  locked?: boolean
  /** 0 to 1. */
  opacity: number
  blendMode: BlendMode
  /** How much of its own paint shows within its effects, which are seen as a whole; 0 to 1. */
  paintOpacity?: number
  bounds: Box
  /** In degrees, about the middle of the box. */
  rotation?: number
  /** Where the pixels lie. */
  src?: string
  painted?: Painted
  /** The design that its pixels show, as it was laid on something in the photo. */
  fitted?: Fitted
  /** Fills the box with its picture, again and again. */
  pattern?: LayerPattern
  /** Of a cropped layer: its box before. */
  originalBounds?: Box
  /** The part of the picture that shows, as shares of it. */
  srcCrop?: Box
  /** Of a layout: the first picture that is dropped on it fills it. */
  isField?: boolean
  cornerRadius?: number | number[]
  warpCorners?: [number, number][]
  preWarpBounds?: Box
  children?: PhotoLayer[]
  effects?: LayerEffects
  adjustments?: PhotoAdjustment[]
  adjustmentType?: string
  /** Shows only where the layer beneath it does. */
  clippingMask?: boolean
  /** Its shape cuts its children. */
  isMaskFrame?: boolean
  psdMaskSrc?: string
  psdLayerMask?: {
    enabled: boolean
    src?: string
    density?: number
    feather?: number
    /** Lies on the layer and goes along with it. */
    isOnLayer?: boolean
    /** Else where it lies in the photo; over all of it without one. */
    bounds?: Box
  }
  shapeData?: ShapeData
  pathData?: PathData
  textData?: TextData
  autoLayout?: LayerAutoLayout
  isSvgGroup?: boolean
  svgSource?: string
  /** Only of layers that are drawn in another size: how much smaller. */
  drawnScale?: number
}

/** Columns, rows or cells by which things are placed. Measures are in pixels of the photo. */
export type LayoutGrid = {
  enabled: boolean
  type: 'column' | 'row' | 'grid'
  columns: number
  rows: number
  gutter: number
  marginLeft: number
  marginRight: number
  marginTop: number
  marginBottom: number
  color: string
  /** 0 to 100. */
  opacity: number
}

/** Which grids things catch on. */
export type GridSnapMode = 'auto' | 'grid' | 'column' | 'row' | 'none'

export type PhotoContent = {
  layers: PhotoLayer[]
  width: number
  height: number
  dpi: number
  grids?: LayoutGrid[]
  snapMode?: GridSnapMode
}

export const layerId = (): string => `layer-${crypto.randomUUID()}`

export const newLayer = (name: string, bounds: Box, more: Partial<PhotoLayer> = {}): PhotoLayer => ({
  id: layerId(),
  name,
  type: 'raster-layer',
  visible: true,
  opacity: 1,
  blendMode: 'normal',
  bounds,
  ...more,
})
