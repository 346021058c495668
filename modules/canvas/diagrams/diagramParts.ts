import { buildArrowPath } from '~/shared/drawing/elements/shape/builtPaths'
import type { Box, CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { unionOf } from '~/shared/drawing/vectors/geometry'

const lineHeight = 1.2
const smallest = 8
/** How wide a letter is on average, as a share of its height. */
const letterWidth = 0.56

/** In how many lines a text stands that breaks between words. */
function linesOf(text: string, fontSize: number, width: number): number {
  const room = Math.max(1, Math.floor(width / (fontSize * letterWidth)))
  return text.split('\n').reduce((lines, paragraph) => {
    let [count, filled] = [1, 0]
    for (const { length } of paragraph.split(/\s+/)) {
      const isBroken = filled > 0 && filled + 1 + length > room
      if (isBroken) count += 1
      filled = isBroken || filled === 0 ? length : filled + 1 + length
      count += Math.floor((filled - 1) / room)
      filled = ((filled - 1) % room) + 1
    }
    return lines + count
  }, 0)
}

/** Where a text stands within a shape, in the middle and as small as it has to be. */
export function fitLabel(text: string, wanted: number, shape: Box): Box & { fontSize: number } {
  const padding = Math.min(10, shape.width / 12)
  const width = shape.width - 2 * padding
  const heightAt = (size: number) => linesOf(text, size, width) * size * lineHeight
  let fontSize = wanted
  while (fontSize > smallest && heightAt(fontSize) > shape.height - 8) fontSize -= 1
  const height = heightAt(fontSize)
  return { x: shape.x + padding, y: shape.y + (shape.height - height) / 2, width, height, fontSize }
}

/** Collects what a diagram is made of, each part under a name of its own. */
export function createParts(prefix: string) {
  const members: CanvasElement[] = []
  const add = (name: string, type: CanvasElement['type'], box: Box, fields: ElementPatch) => {
    members.push({ id: `${prefix}-${name}`, name, type, ...box, ...fields })
  }
  const shape = (name: string, box: Box, path: string, fill: string) =>
    add(name, 'svg-path', box, { svgPathData: path, svgViewBox: `0 0 ${box.width} ${box.height}`, fill })
  const arrow = (direction: string) => (name: string, box: Box, color: string) =>
    shape(name, box, buildArrowPath(box.width, box.height, direction), color)
  return {
    box: (name: string, box: Box, fill: string, borderRadius = 0) =>
      add(name, 'rectangle', box, { fill, ...(borderRadius && { borderRadius }) }),
    /** Round at any size, as no radius of a corner is. */
    circle: (name: string, box: Box, fill: string, opacity = 1) =>
      add(name, 'circle', box, { fill, ...(opacity < 1 && { opacity }) }),
    /** The words of a shape, whose box it is given. */
    label(name: string, shapeBox: Box, text: string, fill: string, fontSize: number, fontWeight = '500') {
      const { fontSize: fitting, ...box } = fitLabel(text, fontSize, shapeBox)
      add(name, 'text', box, { text, fill, fontSize: fitting, fontWeight, lineHeight, textAlign: 'center' })
    },
    shape,
    rightArrow: arrow('right'),
    downArrow: arrow('down'),
    /** All of them as one element, which stands last. */
    wrapped(): CanvasElement[] {
      const around = unionOf(members.map(({ x = 0, y = 0, width = 0, height = 0 }) => ({ x, y, width, height })))
      if (!around) return []
      const id = `${prefix}-g`
      const inner = members.map((member) => ({
        ...member,
        parentId: id,
        x: (member.x ?? 0) - around.x,
        y: (member.y ?? 0) - around.y,
      }))
      return [...inner, { id, type: 'diagram', ...around, children: members.map((member) => member.id) }]
    },
  }
}

export type Parts = ReturnType<typeof createParts>
