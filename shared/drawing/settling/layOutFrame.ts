import { scaledFields } from './scaledFields'
import { scaledMembers } from './scaleElements'
import { fittedHeight } from '~/shared/drawing/elements/text/fittedHeight'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { applyMatrix } from '~/shared/drawing/vectors/geometry'
import {
  computeAutoLayout,
  type ChildSizing,
  computeHugSize,
  type LayoutChild,
  type LayoutContainer,
  type Placement,
  withinLimits,
} from '~/shared/drawing/vectors/layout/autoLayout'
import { elementMatrix } from '~/shared/drawing/page/elementGeometry'

const tolerance = 0.01
const isSame = (first = 0, second = 0) => Math.abs(first - second) < tolerance

/** Whether a container places its members itself. */
export const hasAutoLayout = ({ autoLayout }: CanvasElement): boolean => (autoLayout?.layoutMode ?? 'NONE') !== 'NONE'

/** Whether an element stands where its container puts it. */
export const isInFlow = ({ childSizing }: CanvasElement, container: CanvasElement | undefined): boolean =>
  !!container && hasAutoLayout(container) && (childSizing?.layoutPositioning ?? 'AUTO') === 'AUTO'

/** The side on which a layout makes its members as large as itself, unless they have a size of their own. */
export function stretchedSide({ autoLayout }: CanvasElement): 'sizeModeX' | 'sizeModeY' | undefined {
  if (autoLayout?.counterAxisAlignItems !== 'STRETCH') return undefined
  return autoLayout.layoutMode === 'VERTICAL' ? 'sizeModeX' : 'sizeModeY'
}

/** How an element gets its size in the container around it, also where nobody has said so. */
export function sizingIn(container: CanvasElement | undefined, element: CanvasElement): ChildSizing {
  const stretched = container && isInFlow(element, container) && stretchedSide(container)
  return {
    layoutPositioning: 'AUTO',
    sizeModeX: 'FIXED',
    sizeModeY: 'FIXED',
    fillWeight: 1,
    ...(stretched && { [stretched]: 'FILL' }),
    ...element.childSizing,
  }
}

function layoutChild({ id, width = 0, height = 0, visible, childSizing = {} }: CanvasElement): LayoutChild {
  const size = {
    width: withinLimits(childSizing, width, true),
    height: withinLimits(childSizing, height, false),
  }
  // Who was given a size keeps it, also where the others are stretched.
  const isHeld = { x: childSizing.sizeModeX === 'FIXED', y: childSizing.sizeModeY === 'FIXED' }
  return {
    id,
    visible,
    ...childSizing,
    ...size,
    ...(isHeld.x && { minWidth: size.width, maxWidth: size.width }),
    ...(isHeld.y && { minHeight: size.height, maxHeight: size.height }),
  }
}

/** In the order of the layout; who is not named there comes last. */
export function inLayoutOrder({ children = [] }: CanvasElement, members: CanvasElement[]): CanvasElement[] {
  const places = new Map(children.map((id, place) => [id, place]))
  const placeOf = ({ id }: CanvasElement) => places.get(id) ?? children.length
  return members.toSorted((first, second) => placeOf(first) - placeOf(second))
}

/** A side that the container around it stretches does not hug what lies in the frame. */
function asContainer(frame: CanvasElement, around: CanvasElement | undefined): LayoutContainer {
  const { width = 0, height = 0, autoLayout = {}, childSizing: { sizeModeX, sizeModeY } = {} } = frame
  const stretched = around && isInFlow(frame, around) && stretchedSide(around)
  return {
    width,
    height,
    autoLayout,
    sizeModeX: stretched === 'sizeModeX' ? 'FIXED' : sizeModeX,
    sizeModeY: stretched === 'sizeModeY' ? 'FIXED' : sizeModeY,
  }
}

/** A frame that hugs, and a text with more lines, grow away from their corner, also when they are turned. */
export function withSize(frame: CanvasElement, width: number, height: number): CanvasElement {
  if (isSame(width, frame.width) && isSame(height, frame.height)) return frame
  const sized = { ...frame, width, height }
  const [before, after] = [frame, sized].map((each) => applyMatrix(elementMatrix(each), { x: 0, y: 0 }))
  if (!before || !after || (isSame(before.x, after.x) && isSame(before.y, after.y))) return sized
  return { ...sized, x: (frame.x ?? 0) + before.x - after.x, y: (frame.y ?? 0) + before.y - after.y }
}

type MembersOf = (containerId: string) => CanvasElement[]

/** A member at its place, with all that grows with it. */
function placed(member: CanvasElement, { x, y, width, height }: Placement, membersOf: MembersOf): CanvasElement[] {
  const isSized = isSame(width, member.width) && isSame(height, member.height)
  if (isSized && isSame(x, member.x) && isSame(y, member.y)) return []
  if (isSized) return [{ ...member, x, y }]
  const [scaleX, scaleY] = [width / (member.width || 1), height / (member.height || 1)]
  const inner = new Map(membersOf(member.id).map((each) => [each.id, each]))
  return [
    { ...member, x, y, width, height, ...scaledFields(member, scaleX, scaleY) },
    ...scaledMembers(member, membersOf, scaleX, scaleY).flatMap(([id, patch]) => {
      const element = inner.get(id)
      return element ? [{ ...element, ...patch }] : []
    }),
  ]
}

/** A frame and its members as its auto layout has them: only those that this changes. */
export function layOutFrame(
  frame: CanvasElement,
  around: CanvasElement | undefined,
  membersOf: MembersOf,
): CanvasElement[] {
  const members = inLayoutOrder(frame, membersOf(frame.id))
  const container = asContainer(frame, around)
  const layOut = (children: LayoutChild[]) => {
    const size = computeHugSize(container, children)
    const limited = {
      width: withinLimits(frame.childSizing ?? {}, size.width, true),
      height: withinLimits(frame.childSizing ?? {}, size.height, false),
    }
    return { ...limited, placements: computeAutoLayout({ ...container, ...limited }, children) }
  }
  let { width, height, placements } = layOut(members.map(layoutChild))
  // A text in another width has another number of lines.
  const byId = new Map(members.map((member) => [member.id, member]))
  const heights = new Map(
    placements.flatMap((place): [string, number][] => {
      const member = byId.get(place.nodeId)
      if (member?.type !== 'text' || isSame(place.width, member.width)) return []
      const fitted = fittedHeight({ ...member, width: place.width }, undefined)
      return fitted === undefined ? [] : [[member.id, fitted]]
    }),
  )
  if (heights.size) {
    const fitted = members.map((member) => ({ ...member, height: heights.get(member.id) ?? member.height }))
    ;({ width, height, placements } = layOut(fitted.map(layoutChild)))
  }
  const sized = withSize(frame, width, height)
  return [
    ...(sized === frame ? [] : [sized]),
    ...placements.flatMap((place) => {
      const member = byId.get(place.nodeId)
      return member ? placed(member, place, membersOf) : []
    }),
  ]
}
