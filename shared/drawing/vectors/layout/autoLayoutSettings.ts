/*
 * Translates auto layout settings between the vector document's lower-case words and nested
 * padding and the flat, upper-case form that the layout code reads. autoLayoutToEngine and
 * autoLayoutFromEngine are the two directions, and frameAutoLayoutToEngine narrows the result of
 * the first for frames. Absent settings stay undefined throughout.
 */
import type { NodeAutoLayout, NodeOf } from '~/shared/drawing/vectors/document/vectorDocument'
import type { AutoLayout } from './autoLayout'

/**
 * Spreading travels in primaryAxisDistribution, so as an alignment it is simply MIN.
 */
const alignments = { min: 'MIN', center: 'CENTER', max: 'MAX', stretch: 'STRETCH', 'space-between': 'MIN' } as const
/**
 * Words not listed give undefined and become min at the point of use; STRETCH is handled there for
 * the counter axis alone.
 */
const words: Record<string, 'center' | 'max' | undefined> = { CENTER: 'center', MAX: 'max' }

/** The settings of a vector document as elements of a design carry them. */
export function autoLayoutToEngine(settings: NodeAutoLayout | undefined, clipContent: boolean): AutoLayout | undefined {
  if (!settings) return undefined
  const { direction, gridColumnCount, padding, gap, primaryAxisAlign = 'min', counterAxisAlign = 'min' } = settings
  // An absent gap or lineSpacing arrives as an explicit 0, so the layout's fallback from line
  // spacing to item spacing does not apply. A column count is passed on for grids only, and not if
  // it is 0.
  return {
    layoutMode: direction === 'horizontal' ? 'HORIZONTAL' : direction === 'grid' ? 'GRID' : 'VERTICAL',
    ...(direction === 'grid' && gridColumnCount && { gridColumnCount }),
    paddingTop: padding?.top ?? 0,
    paddingRight: padding?.right ?? 0,
    paddingBottom: padding?.bottom ?? 0,
    paddingLeft: padding?.left ?? 0,
    itemSpacing: gap ?? 0,
    lineSpacing: settings.lineSpacing ?? 0,
    primaryAxisDistribution: primaryAxisAlign === 'space-between' ? 'SPACE_BETWEEN' : 'PACK',
    primaryAxisAlignItems: alignments[primaryAxisAlign],
    counterAxisAlignItems: alignments[counterAxisAlign],
    wrap: settings.wrap ? 'WRAP' : 'NO_WRAP',
    clipContent: settings.clipContent ?? clipContent,
    reverse: settings.reverse,
  }
}

/** The way back. */
export function autoLayoutFromEngine(
  settings: AutoLayout | undefined,
  clipContent: boolean,
): NodeAutoLayout | undefined {
  const {
    layoutMode = 'NONE',
    gridColumnCount,
    primaryAxisAlignItems = '',
    counterAxisAlignItems = '',
  } = settings ?? {}
  // NONE and a missing layoutMode both mean that there is no auto layout.
  if (!settings || layoutMode === 'NONE') return undefined
  const isGrid = layoutMode === 'GRID'
  // Spreading wins over any alignment stored beside it, since the document has one word for both.
  const isSpread = settings.primaryAxisDistribution === 'SPACE_BETWEEN'
  return {
    direction: isGrid ? 'grid' : layoutMode === 'HORIZONTAL' ? 'horizontal' : 'vertical',
    ...(isGrid && gridColumnCount && { gridColumnCount }),
    primaryAxisAlign: isSpread ? 'space-between' : (words[primaryAxisAlignItems] ?? 'min'),
    counterAxisAlign: counterAxisAlignItems === 'STRETCH' ? 'stretch' : (words[counterAxisAlignItems] ?? 'min'),
    gap: settings.itemSpacing ?? 0,
    lineSpacing: settings.lineSpacing,
    padding: {
      top: settings.paddingTop ?? 0,
      right: settings.paddingRight ?? 0,
      bottom: settings.paddingBottom ?? 0,
      left: settings.paddingLeft ?? 0,
    },
    wrap: isGrid || settings.wrap === 'WRAP',
    reverse: settings.reverse,
    clipContent: settings.clipContent ?? clipContent,
  }
}

/** Of a frame, which knows rows and columns only. */
export function frameAutoLayoutToEngine({ layoutProps }: Pick<NodeOf<'frame'>, 'layoutProps'>): AutoLayout | undefined {
  const settings = autoLayoutToEngine(layoutProps?.autoLayout, false)
  if (!settings) return undefined
  // Taken out of the copy so that no column count remains on what is now a column.
  const { gridColumnCount: _, ...others } = settings
  const layoutMode = settings.layoutMode === 'HORIZONTAL' ? 'HORIZONTAL' : 'VERTICAL'
  // reverse is always a boolean here, while autoLayoutToEngine may leave it undefined.
  return { ...others, layoutMode, reverse: settings.reverse ?? false }
}
