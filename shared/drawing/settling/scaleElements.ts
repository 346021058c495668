import { scaledText } from '~/shared/drawing/elements/text/scaledText'
import type { Box, CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { scaledFields } from './scaledFields'

type Members = (containerId: string) => CanvasElement[]

/** How much the sides of a turned box grow when the page around it is scaled. */
function sideScales(rotation: number, scaleX: number, scaleY: number) {
  const angle = (rotation * Math.PI) / 180
  const [cosine, sine] = [Math.cos(angle), Math.sin(angle)]
  return { wide: Math.hypot(cosine * scaleX, sine * scaleY), high: Math.hypot(sine * scaleX, cosine * scaleY) }
}

const isEven = (scaleX: number, scaleY: number) => Math.abs(scaleX - scaleY) < 0.001

/** An element scaled with the space it lies in, about the start of that space. Letters grow only with even scales. */
function scaledElement(element: CanvasElement, scaleX: number, scaleY: number): ElementPatch {
  const { x = 0, y = 0, width = 0, height = 0, rotation = 0, fontSize, type } = element
  const { wide, high } = rotation ? sideScales(rotation, scaleX, scaleY) : { wide: scaleX, high: scaleY }
  const size = { width: width * wide, height: height * high }
  return {
    ...scaledFields(element, wide, high),
    ...size,
    x: (x + width / 2) * scaleX - size.width / 2,
    y: (y + height / 2) * scaleY - size.height / 2,
    ...((fontSize || type === 'text') && isEven(scaleX, scaleY) && scaledText(element, scaleX)),
  }
}

/** What a group or a diagram holds grows with it; a frame and a section leave what lies in them as it is. */
export function scaledMembers(
  container: CanvasElement,
  membersOf: Members,
  scaleX: number,
  scaleY: number,
): [string, ElementPatch][] {
  if (container.type !== 'group' && container.type !== 'diagram') return []
  return membersOf(container.id).flatMap((member): [string, ElementPatch][] => {
    const { wide, high } = sideScales(member.rotation ?? 0, scaleX, scaleY)
    return [[member.id, scaledElement(member, scaleX, scaleY)], ...scaledMembers(member, membersOf, wide, high)]
  })
}

/** Several elements scaled together, from the bounds that they share to new ones. */
export function scaledTogether(
  elements: CanvasElement[],
  membersOf: Members,
  from: Box,
  to: Box,
): [string, ElementPatch][] {
  const [scaleX, scaleY] = [to.width / (from.width || 1), to.height / (from.height || 1)]
  return elements.flatMap((element): [string, ElementPatch][] => {
    const inner = { ...element, x: (element.x ?? 0) - from.x, y: (element.y ?? 0) - from.y }
    const patch = scaledElement(inner, scaleX, scaleY)
    const { wide, high } = sideScales(element.rotation ?? 0, scaleX, scaleY)
    const placed = { ...patch, x: (patch.x ?? 0) + to.x, y: (patch.y ?? 0) + to.y }
    return [[element.id, placed], ...scaledMembers(element, membersOf, wide, high)]
  })
}
