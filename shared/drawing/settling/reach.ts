import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { Box, CanvasElement } from '~/shared/drawing/page/element'
import { pageBox } from '~/shared/drawing/page/elementGeometry'

/** Smaller differences come from rounding. */
const tolerance = 2

/** How far two boxes lie in each other; less than nothing where they are apart. */
const depth = (one: Box, other: Box) =>
  Math.min(
    Math.min(one.x + one.width, other.x + other.width) - Math.max(one.x, other.x),
    Math.min(one.y + one.height, other.y + other.height) - Math.max(one.y, other.y),
  )

export const isWithin = (inner: Box, { x, y, width, height }: Box): boolean =>
  inner.x >= x - tolerance &&
  inner.y >= y - tolerance &&
  inner.x + inner.width <= x + width + tolerance &&
  inner.y + inner.height <= y + height + tolerance

const isThere = ({ type, visible }: CanvasElement) => visible !== false && type !== 'group'
/** A frame without a colour only says what lies in it. */
const isClear = ({ type, fill }: CanvasElement) => type === 'frame' && !fill

const boxesOf = (elements: CanvasElement[]) => {
  const byId = new Map(elements.map((element) => [element.id, element]))
  const known = new Map<string, Box>()
  const find = (id: string) => byId.get(id)
  return {
    find,
    boxOf(id: string): Box | undefined {
      const element = byId.get(id)
      const box = known.get(id) ?? (element && pageBox(element, find))
      if (box) known.set(id, box)
      return box
    },
  }
}

/**
 * Tells of a page whether something on it has come to lie on what it did not touch before, or out of what it lay in. A text that
 * lay on another one already may not cover more of it.
 */
export function createReach({ elements: former, isEndless, ...page }: DesignPage): (after: DesignPage) => boolean {
  const before = boxesOf(former)
  const paper = { x: 0, y: 0, width: page.width, height: page.height }
  return ({ elements }) => {
    const after = boxesOf(elements)
    const isMoved = (id: string): boolean => {
      const [old, now] = [before.boxOf(id), after.boxOf(id)]
      return (
        !!old && !!now && (['x', 'y', 'width', 'height'] as const).some((side) => Math.abs(old[side] - now[side]) > 0.5)
      )
    }
    const seen = elements.filter(isThere)
    return seen
      .filter(({ id }) => isMoved(id))
      .some((element) => {
        const [old, now] = [before.boxOf(element.id), after.boxOf(element.id)]
        if (!old || !now) return false
        if (!isEndless && isWithin(old, paper) && !isWithin(now, paper)) return true
        return seen.some((other) => {
          const [oldOther, otherNow] = [before.boxOf(other.id), after.boxOf(other.id)]
          if (other === element || !oldOther || !otherNow) return false
          const [lay, lies] = [depth(old, oldOther), depth(now, otherNow)]
          if (lies > tolerance && lay <= tolerance) return !isClear(other) && !isClear(element)
          if (element.type === 'text' && other.type === 'text') return lies > Math.max(0, lay) + tolerance
          return isWithin(old, oldOther) && !isWithin(now, otherNow)
        })
      })
  }
}
