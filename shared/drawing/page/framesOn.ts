import type { DesignPage } from './designPage'
import type { Box, CanvasElement } from './element'
import { pageBox } from './elementGeometry'
import { withMembers } from './elementTree'

export type PlacedFrame = Box & Pick<CanvasElement, 'id' | 'type' | 'name'>

const known = new WeakMap<CanvasElement[], PlacedFrame[]>()

/** Whether one begins about as high as the other: then they are read from left to right. */
const isInLine = (first: Box, second: Box) => Math.abs(first.y - second.y) < Math.min(first.height, second.height) / 2

function inReadingOrder(frames: PlacedFrame[]): PlacedFrame[] {
  const lines: PlacedFrame[][] = []
  for (const frame of frames.toSorted((first, second) => first.y - second.y)) {
    const line = lines.at(-1)
    const [first] = line ?? []
    if (line && first && isInLine(first, frame)) line.push(frame)
    else lines.push([frame])
  }
  return lines.flatMap((line) => line.toSorted((first, second) => first.x - second.x))
}

/** The frames that lie on a page without an edge, or in one of its sections, in the order in which one reads them. */
export function framesOn({ elements }: DesignPage): PlacedFrame[] {
  const kept = known.get(elements)
  if (kept) return kept
  const containers = new Map(
    elements.flatMap((element) => (element.type === 'section' ? [[element.id, element] as const] : [])),
  )
  const isShown = ({ visible }: { visible?: boolean }) => visible !== false
  const isFree = (id: string | undefined) => !id || isShown(containers.get(id) ?? { visible: false })
  const frames = elements
    .filter((element) => element.type === 'frame' && isShown(element) && isFree(element.parentId))
    .map((element) => {
      const { id, type, name } = element
      return { id, type, name, ...pageBox(element, (container) => containers.get(container)) }
    })
    .filter(({ width, height }) => width > 0 && height > 0)
  const ordered = inReadingOrder(frames)
  known.set(elements, ordered)
  return ordered
}

const pages = new WeakMap<CanvasElement[], Map<string, DesignPage>>()

/** A frame with all that lies in it, as a page of its own. */
export function frameAsPage(page: DesignPage, { id, name, width, height }: PlacedFrame): DesignPage {
  const made = pages.get(page.elements) ?? new Map<string, DesignPage>()
  pages.set(page.elements, made)
  const before = made.get(id)
  if (before) return before
  const elements = withMembers(page.elements, [id]).map((element) =>
    element.id === id ? { ...element, x: 0, y: 0, parentId: undefined } : element,
  )
  const background = { type: 'color', color: '#ffffff' } as const
  const alone: DesignPage = { id: `${page.id}:${id}`, name: name ?? '', width, height, background, elements }
  made.set(id, alone)
  return alone
}
