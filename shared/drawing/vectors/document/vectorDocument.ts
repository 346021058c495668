import type { CSSProperties } from 'react'
import type { ColorValue, GradientValue } from '~/shared/drawing/vectors/colors/colorValue'
import type { Box, Matrix, Point } from '~/shared/drawing/vectors/geometry'
import type { PathData } from '~/shared/drawing/vectors/paths/pathCommands'
import type { CornerRadius } from '~/shared/drawing/vectors/paths/tracePath'

export type Fill = ColorValue | GradientValue

export type NodeStroke = {
  color: ColorValue
  width: number
  lineCap: 'butt' | 'round' | 'square'
  lineJoin: 'miter' | 'round' | 'bevel'
  dashArray?: number[]
  align?: string
}

export type NodeStyle = {
  fill: Fill | null
  stroke?: NodeStroke
  /** 0 to 1. */
  opacity: number
  visible: boolean
  locked: boolean
  blendMode?: CSSProperties['mixBlendMode']
}

/** A member that shapes its container and isn't drawn itself. */
export type NodeMask = { nodeId: string; mode?: 'clip' | 'alpha' }

export type NodeEffect = {
  type: 'drop-shadow' | 'inner-shadow' | 'blur'
  visible?: boolean
  color?: ColorValue
  offsetX?: number
  offsetY?: number
  blur?: number
  spread?: number
  choke?: number
}

export type TextRun = {
  text: string
  fontId: string
  fontSize: number
  fill?: Fill
  fontWeight?: number
  fontStyle?: 'normal' | 'italic' | 'oblique'
  /** A share of the font size. */
  tracking?: number
  leading?: number
  wordSpacing?: number
  textDecoration?: string
  textTransform?: string
  smallCaps?: boolean
  stroke?: { width: number; color: ColorValue }
  inlineBlockWidth?: number
  /** What follows concerns the whole paragraph, and stands on its first run. */
  paragraphStart?: boolean
  paragraphSpaceBefore?: number
  paragraphSpaceAfter?: number
  paragraphLeftIndent?: number
  paragraphFirstLineIndent?: number
}

export type TextFrame = {
  runs: TextRun[]
  alignment: 'left' | 'center' | 'right' | 'justify'
  verticalAlignment?: string
  overflow?: string
}

export type NodeAutoLayout = {
  direction: 'horizontal' | 'vertical' | 'grid'
  gridColumnCount?: number
  gridRowCount?: number
  primaryAxisAlign?: 'min' | 'center' | 'max' | 'space-between'
  counterAxisAlign?: 'min' | 'center' | 'max' | 'stretch'
  gap?: number
  lineSpacing?: number
  padding?: { top: number; right: number; bottom: number; left: number }
  wrap?: boolean
  reverse?: boolean
  clipContent?: boolean
}

type Sizing = 'fixed' | 'hug' | 'fill'

export type TableCellNode = {
  content: string
  colSpan?: number
  rowSpan?: number
  backgroundColor?: ColorValue
  textColor?: ColorValue
  fontFamily?: string
  fontSize?: number
  fontWeight?: number
  fontStyle?: string
  textAlign?: string
  verticalAlign?: string
  lineHeight?: number
  noWrap?: boolean
  textTransform?: string
  /** Lies under a neighbour that spans more than one cell. */
  covered?: boolean
}

type ConnectorEnd = { nodeId: string; position: Point | string }

type CommonFields = {
  id: string
  name: string
  /** From the node's own space to that of its parent. */
  transform: Matrix
  style: NodeStyle
  /** The size of the node, and its place in its parent. */
  bounds: Box
  /** A higher one lies above its siblings. */
  zIndex: number
  parentId: string | null
  effects?: NodeEffect[]
  /** The object of the file from which the node was made. */
  sourceId?: string
  sourceType?: string
  createdAt: number
  updatedAt: number
}

type Container = { children: string[]; mask?: NodeMask }

/** What a node has beside the common fields, by its type. */
type OwnFields = {
  artboard: Container & { width: number; height: number; pageBackground?: unknown; backgroundColor?: ColorValue }
  group: Container & { cornerRadius?: CornerRadius; fills?: { visible?: boolean; fill: Fill }[] }
  frame: Container & {
    width: number
    height: number
    clipsContent: boolean
    layoutProps?: {
      autoLayout?: NodeAutoLayout
      constraints?: unknown
      horizontalSizing?: Sizing
      verticalSizing?: Sizing
      rotation?: number
    }
    cornerRadius?: CornerRadius
    isTopLevel?: boolean
  }
  'clip-group': Container & { clipPath: PathData }
  'boolean-group': Container
  section: Container
  path: { pathData: PathData; svgContent?: string; cornerRadius?: CornerRadius; opacityMask?: GradientValue }
  text: {
    frame: TextFrame
    frameWidth?: number
    frameHeight?: number
    boxPadding?: number
    textTransform?: string
    textDecoration?: string
    importedBaselineFromTop?: number
  }
  image: {
    src: string
    naturalWidth: number
    naturalHeight: number
    contentOffset?: Point
    contentScale?: Point
    clipPathSvg?: string
    clipPath?: PathData
    objectFit?: 'cover' | 'contain' | 'fill'
    preserveAspectRatio?: string
    /** Exposure in stops, the others from -1 to 1. */
    imageFilters?: { exposure?: number; contrast?: number; saturation?: number }
    placeholderColor?: ColorValue
    figmaCropTransform?: unknown
    grayscale?: boolean
  }
  table: {
    rows: number
    columns: number
    cells: TableCellNode[][]
    /** Percent of the table's width and height. */
    columnWidths: number[]
    rowHeights: number[]
    borderColor?: ColorValue
    borderWidth?: number
    cellPadding?: number
    headerRow?: boolean
  }
  'native-layer': object
  connector: {
    startEndpoint: ConnectorEnd
    endEndpoint: ConnectorEnd
    connectorStyle: 'straight' | 'elbow' | 'curve'
    startArrow: string
    endArrow: string
    stroke: { color: ColorValue; width: number }
  }
  'raster-layer': { src: string; width: number; height: number }
}

export type VectorNodeType = keyof OwnFields
export type NodeOf<Type extends VectorNodeType> = { type: Type } & CommonFields & OwnFields[Type]
export type VectorNode = { [Type in VectorNodeType]: NodeOf<Type> }[VectorNodeType]

/**
 * Pages of vector drawings, whatever file they come from. It is plain data and never changed in place: an edit makes a
 * new record with the next version.
 */
export type VectorDocument = {
  id: string
  name: string
  version: number
  /** Ids of the artboards, in the order of the pages. */
  pages: string[]
  nodes: Record<string, VectorNode>
  fontRegistryId: string
  metadata: {
    sourceType?: string
    sourceFileName?: string
    modificationDate?: string
    positionsRelative?: boolean
  } & Record<string, unknown>
  createdAt: number
  updatedAt: number
}
