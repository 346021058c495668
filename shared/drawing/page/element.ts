import type { CSSProperties } from 'react'
import type { ElementAnimation } from '~/shared/drawing/motion/elementAnimation'
import type { Arrowhead } from '~/shared/drawing/elements/connector/arrowheads'
import type { ChartConfig } from '~/shared/drawing/elements/chart/chartConfig'
import type { VectorGradient } from './gradient'
import type { Crop, PictureFields } from './pictureFields'
import type { TextFields } from './textFields'
import type { Pattern } from '~/shared/drawing/paint/patterns'
import type { Box, Point } from '~/shared/drawing/vectors/geometry'
import type { AutoLayout, ChildSizing } from '~/shared/drawing/vectors/layout/autoLayout'
import type { PathNode } from '~/shared/drawing/vectors/paths/pathNodes'

export type ElementType =
  | 'text'
  | 'image'
  | 'logo'
  | 'icon'
  | 'video'
  | 'rectangle'
  | 'circle'
  | 'shape'
  | 'svg-path'
  | 'qrcode'
  | 'table'
  | 'chart'
  | 'diagram'
  | 'group'
  | 'frame'
  | 'section'
  | 'clip-frame'
  | 'sticky'
  | 'stamp'
  | 'connector'

export type { Box, Point }

export type Shadow = {
  enabled?: boolean
  inset?: boolean
  offsetX?: number
  offsetY?: number
  blur?: number
  spread?: number
  color?: string
}

export type LayerEffects = {
  dropShadows?: Shadow[]
  innerShadows?: Shadow[]
  outerGlow?: { enabled?: boolean; size?: number; spread?: number; color?: string }
  innerGlow?: { enabled?: boolean; size?: number; color?: string }
  bevelEmboss?: { enabled?: boolean; size?: number; highlight?: string; shade?: string }
}

export type ImageMask = {
  enabled?: boolean
  url?: string
  size?: string
  customWidth?: number
  customHeight?: number
  positionX?: number
  positionY?: number
  repeat?: string
  mode?: string
}

/** Fades an element out along a line or from its middle. */
export type OpacityMask = {
  enabled?: boolean
  type?: 'linear' | 'radial'
  angle?: number
  start?: number
  end?: number
}

type CommonFields = {
  /** Relative to the container for an element with a `parentId`. */
  x?: number
  y?: number
  width?: number
  height?: number
  rotation?: number
  scaleX?: number
  scaleY?: number
  skewX?: number
  skewY?: number
  transformOrigin?: string
  /** 0 to 1. */
  opacity?: number
  visible?: boolean
  locked?: boolean
  name?: string
  /** Somebody gave it this name, which then also stands for the words of a text. */
  isNamed?: boolean
  /** The block that it was copied from, and which element of that it was. */
  bannerSourceId?: string
  bannerName?: string
  bannerSourceElementId?: string
  zIndex?: number
  parentId?: string
  /** Ids of a container's members, in order. */
  children?: string[]
  lockAspectRatio?: boolean
  blendMode?: CSSProperties['mixBlendMode']
  cssFilter?: string
  shadow?: Shadow
  shadows?: Shadow[]
  shadowAffectsStroke?: boolean
  layerEffects?: LayerEffects
  softEdges?: number
  opacityMask?: OpacityMask
  imageMaskImage?: ImageMask
  mask?: { nodeId?: string; mode?: string }
  alphaMask?: { maskElementId?: string }
  clippingMask?: { maskElementId?: string }
  autoLayout?: AutoLayout
  childSizing?: ChildSizing
  metadata?: Record<string, unknown>
  /** What is not "full-path" has no points to edit: it is one piece that moves, scales and turns, or was drawn as a picture. */
  editabilityLevel?: 'full-path' | 'transform' | 'rasterized'
  href?: string
  /** The values of the design that it follows, by what takes them. */
  valueIds?: { [slot: string]: string }
  /** The column of a data set that fills it, and the field that takes the value. */
  mergeTag?: string
  mergeField?: string
  /** Says the same in all versions, whatever the data set holds. */
  mergeExclude?: boolean
  animation?: ElementAnimation
}

/** A CSS colour, a CSS gradient, or a gradient in the element's own space. */
export type Paint = string | VectorGradient

type ShapeFields = {
  shape?: string
  fill?: Paint
  /** Percent, as all opacities of a part of an element. */
  fillOpacity?: number
  fillRule?: 'nonzero' | 'evenodd'
  pattern?: Pattern
  stroke?: Paint
  strokeWidth?: number
  strokeOpacity?: number
  strokeAlignment?: 'center' | 'inside' | 'outside'
  strokeDashArray?: number[]
  strokeDashOffset?: number
  strokeCap?: 'butt' | 'round' | 'square'
  strokeJoin?: 'miter' | 'round' | 'bevel'
  borderRadius?: number
  borderRadiusTopLeft?: number
  borderRadiusTopRight?: number
  borderRadiusBottomRight?: number
  borderRadiusBottomLeft?: number
  borderRadiusLinked?: boolean
  svgPathData?: string
  svgViewBox?: string
  svgContent?: string
  svgDefs?: string
  svgIsFullDocument?: boolean
  svgBackgroundColor?: string
  pathNodes?: PathNode[]
  isClosed?: boolean
}

export type TableCell = {
  text?: string
  textColor?: string
  backgroundColor?: string
  fontWeight?: string
  textAlign?: CSSProperties['textAlign']
  verticalAlign?: CSSProperties['verticalAlign']
  imageSrc?: string
  imageStorageKey?: string
  imageWidth?: number
  imageHeight?: number
  imagePosition?: 'above'
  imageObjectFit?: 'contain'
}

export type CellStyle = { backgroundColor?: string; textColor?: string; fontWeight?: string }

export type TableConfig = {
  cells: TableCell[][]
  /** Percent of the element's width and height. */
  columnWidths?: number[]
  rowHeights?: number[]
  headerRow?: boolean
  headerColumn?: boolean
  headerRowStyle?: CellStyle
  headerColumnStyle?: CellStyle
  alternateRowColor?: string
  borderColor?: string
  borderWidth?: number
  outerBorderColor?: string
  outerBorderWidth?: number
  cellPadding?: number
  /** Above and below, where that is another one. */
  cellPaddingBlock?: number
  /** The style that was chosen last. */
  tableStylePreset?: string
}

export type ClipFrameConfig = {
  shape?: string
  customPath?: string
  customViewBox?: string
  hasImage?: boolean
  imageObjectFit?: 'cover' | 'contain' | 'fill'
  placeholderFill?: string
  placeholderIconOpacity?: number
}

type KindFields = {
  videoSrc?: string
  videoStorageKey?: string
  videoThumbnail?: string
  thumbnailStorageKey?: string
  videoDuration?: number
  videoStartTime?: number
  videoEndTime?: number
  youtubeVideoId?: string
  tableConfig?: TableConfig
  /** Older charts are drawings alone. */
  chartConfig?: ChartConfig
  chartSvgContent?: string
  chartSvgViewBox?: string
  frameConfig?: { isTopLevel?: boolean }
  clipFrameConfig?: ClipFrameConfig
  stickyColor?: string
  stickySize?: 'S' | 'M' | 'L'
  stampEmoji?: string
  /** Of a vote that was given to the note in which it lies: whose it is, and which vote was taken. */
  voterId?: string
  voteId?: string
  connectorFromId?: string
  connectorToId?: string
  /** Its way from end to end, in the space of its box. */
  connectorPoints?: Point[]
  /** Rounded without it. */
  connectorShape?: 'rounded' | 'angled' | 'straight'
  /** None at its start and a triangle at its end without them. */
  connectorFromHead?: Arrowhead
  connectorToHead?: Arrowhead
}

/**
 * One element of a page. Only `id` and `type` are always there; a field that is absent has its default. Records may
 * carry fields that this code does not know: copy them, never rebuild an element from its known ones.
 */
export type CanvasElement = { id: string; type: ElementType } & CommonFields &
  ShapeFields &
  TextFields &
  PictureFields &
  KindFields & { imageCrop?: Crop }

export type NewElement = Omit<CanvasElement, 'id'>

/** What a change writes into an element; a field set to `undefined` is removed. */
export type ElementPatch = Partial<Omit<CanvasElement, 'id'>>
