/*
 * Turns frames and loose elements into containers that arrange their members, by returning patches
 * and changes for the caller to apply. A single frame is patched directly, while other selections
 * go through groupElements first and have the resulting group rewritten as a frame. Both ways read
 * direction, spacing and padding off the boxes as they stand, so the arrangement starts close to
 * what was drawn. Order is carried by the `children` ids, which is why a layout is returned
 * together with members sorted by place.
 */
import type { Change, DesignStore } from '~/modules/canvas/document/designStore'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'
import { inferAutoLayoutAlignment, inferAutoLayoutDirection } from '~/modules/canvas/document/inferAutoLayout'
import { hasAutoLayout } from '~/shared/drawing/settling/layOutFrame'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { boxAfter, unionOf } from '~/shared/drawing/vectors/geometry'
import type { AutoLayout } from '~/shared/drawing/vectors/layout/autoLayout'
import { text } from '~/packages/core/text'
import { updateElements } from './changeElements'
import { groupElements } from './group'
import { roundPlace } from './moveElements'

export const autoLayoutLabel = text('editor:history.autoLayout', 'Auto layout')

/**
 * The starting point for a frame without settings of its own. An inferred layout replaces the mode
 * and both alignments, so there only the wrapping and the distribution come from here.
 */
const defaultAutoLayout: AutoLayout = {
  layoutMode: 'VERTICAL',
  wrap: 'NO_WRAP',
  primaryAxisDistribution: 'PACK',
  primaryAxisAlignItems: 'MIN',
  counterAxisAlignItems: 'MIN',
}

/**
 * Taken after the element's own matrix, in the coordinates of its container; a missing size counts
 * as 0.
 */
const boxOf = (element: CanvasElement) => boxAfter(elementMatrix(element), element.width ?? 0, element.height ?? 0)

/** Left to right, or from top to bottom. */
function alongAxis(members: CanvasElement[], mode: AutoLayout['layoutMode']): CanvasElement[] {
  // A grid is sorted like a row, and a missing mode like a column.
  const isDown = mode !== 'HORIZONTAL' && mode !== 'GRID'
  const places = new Map(members.map((member) => [member, boxOf(member)]))
  return members.toSorted((first, second) => {
    const [one, other] = [places.get(first), places.get(second)]
    const [wide, high] = [(one?.x ?? 0) - (other?.x ?? 0), (one?.y ?? 0) - (other?.y ?? 0)]
    // A difference of 0 falls through to the other axis: going down, boxes at (50, 0) and (10, 0)
    // tie in y, so the one at x 10 comes first.
    return isDown ? high || wide : wide || high
  })
}

/** Line by line. Whatever has its middle beside the first of a line stands in that. */
function inReadingOrder(members: CanvasElement[]): CanvasElement[] {
  const lines: { end: number; members: CanvasElement[] }[] = []
  for (const member of alongAxis(members, 'VERTICAL')) {
    const { y, height } = boxOf(member)
    const line = lines.at(-1)
    // The first member alone sets where a line ends; later, taller ones don't extend it. With a
    // first box from 0 to 40, one at y 15 and 30 high has its middle at 30 and joins, while one at
    // y 30 has it at 45 and opens a new line.
    if (line && y + height / 2 < line.end) line.members.push(member)
    else lines.push({ end: y + height, members: [member] })
  }
  return lines.flatMap((line) => alongAxis(line.members, 'HORIZONTAL'))
}

/** A layout in which these stand as they already do, within a frame of that size. */
function inferredLayout(members: CanvasElement[], width: number, height: number): ElementPatch {
  const boxes = members.map(boxOf)
  // Without a union of boxes the frame's own rectangle stands in, which brings all four paddings
  // to 0.
  const bounds = unionOf(boxes) ?? { x: 0, y: 0, width, height }
  const layoutMode = inferAutoLayoutDirection(boxes)
  const corners = { minX: bounds.x, minY: bounds.y, maxX: bounds.x + bounds.width, maxY: bounds.y + bounds.height }
  const { primary, counter } = inferAutoLayoutAlignment(boxes, layoutMode, corners)
  const ordered = alongAxis(members, layoutMode)
  const [place, size] = layoutMode === 'HORIZONTAL' ? (['x', 'width'] as const) : (['y', 'height'] as const)
  const sorted = ordered.map(boxOf)
  // Dropping the first box shifts the index by one, so `sorted[at]` is the neighbour before `box`.
  // Boxes 10 wide at x 0, 15 and 40 give 5 and 15; overlapping ones give a negative space.
  const spaces = sorted.slice(1).map((box, at) => box[place] - (sorted[at]?.[place] ?? 0) - (sorted[at]?.[size] ?? 0))
  // The median keeps one far-off member from setting the spacing for all. Of an even count it
  // takes the upper middle, 15 from 5 and 15; with fewer than two members it is undefined and the
  // spacing becomes 0.
  const middle = spaces.toSorted((first, second) => first - second)[Math.floor(spaces.length / 2)]
  // Members that reach past the frame's edge would give a negative padding, so it stops at 0. The
  // spacing has no such limit.
  const padding = (value: number) => Math.max(0, roundPlace(value))
  return {
    autoLayout: {
      ...defaultAutoLayout,
      layoutMode,
      primaryAxisAlignItems: primary,
      counterAxisAlignItems: counter,
      itemSpacing: roundPlace(middle ?? 0),
      paddingTop: padding(corners.minY),
      paddingRight: padding(width - corners.maxX),
      paddingBottom: padding(height - corners.maxY),
      paddingLeft: padding(corners.minX),
    },
    children: ordered.map(({ id }) => id),
  }
}

/** Lets a frame place what lies in it; several elements get a frame around them, as large as they are. */
export function addAutoLayout(
  store: DesignStore,
  pageId: string,
  ids: string[],
  frameId: string,
): { change: Change; frameId: string } | undefined {
  // Unknown ids drop out here, but the test below still counts the ids as they were passed.
  const [only] = ids.flatMap((id) => store.find(id) ?? [])
  if (ids.length === 1 && only?.type === 'frame') {
    const { id, width = 0, height = 0 } = only
    const patch = inferredLayout(store.members(pageId, id), width, height)
    return { change: updateElements(store, pageId, [id], patch, autoLayoutLabel), frameId: id }
  }
  const grouping = groupElements(store, pageId, ids, frameId)
  const actions = grouping?.actions.map((action) => {
    if (action.type !== 'GROUP_ELEMENTS') return action
    const { group, changes } = action
    // The store still holds the members as they were before grouping. Merging the pending fields
    // over them lets the layout be inferred from where they will stand inside the new frame.
    const members = changes.flatMap(({ elementId, next }) => {
      const member = store.find(elementId)
      return member ? { ...member, ...next } : []
    })
    const sizing = { sizeModeX: 'HUG', sizeModeY: 'HUG' } as const
    const layout = inferredLayout(members, group.width ?? 0, group.height ?? 0)
    // The layout is spread after the group so that its sorted `children` replace the group's own
    // order.
    const frame: CanvasElement = { ...group, ...layout, type: 'frame', name: 'Frame', childSizing: sizing }
    return { ...action, group: frame }
  })
  return actions && { change: { label: autoLayoutLabel, actions }, frameId }
}

/**
 * New settings for a frame. In another direction its members follow each other as they are read now, whatever order they
 * had; wrapped into lines they keep it.
 */
export function buildAutoLayoutPatch(
  frame: CanvasElement,
  elements: CanvasElement[],
  changes: AutoLayout,
): Pick<CanvasElement, 'autoLayout' | 'children'> {
  // Keys in `changes` win even when their value is undefined, which is how directionSettings
  // clears an earlier column count.
  const autoLayout = { ...(frame.autoLayout ?? defaultAutoLayout), ...changes }
  const members = elements.filter(({ parentId }) => parentId === frame.id)
  // The order is kept if no direction is named and the frame already lists its children, even as
  // an empty list. A frame without that list gets one whichever setting changes.
  if (!members.length || (!('layoutMode' in changes) && frame.children)) return { autoLayout }
  return { autoLayout, children: inReadingOrder(members).map(({ id }) => id) }
}

/** What each direction begins with. */
export function directionSettings(layoutMode: 'HORIZONTAL' | 'VERTICAL' | 'GRID'): AutoLayout {
  const isGrid = layoutMode === 'GRID'
  return {
    layoutMode,
    wrap: 'NO_WRAP',
    primaryAxisDistribution: isGrid ? 'PACK' : 'SPACE_BETWEEN',
    primaryAxisAlignItems: 'MIN',
    counterAxisAlignItems: isGrid ? 'MIN' : 'CENTER',
    gridColumnCount: undefined,
  }
}

/** The container around an element that has a place in its layout, or could have one. */
export function layoutAround(store: DesignStore, { parentId }: CanvasElement): CanvasElement | undefined {
  const container = parentId ? store.find(parentId) : undefined
  return container && hasAutoLayout(container) ? container : undefined
}
