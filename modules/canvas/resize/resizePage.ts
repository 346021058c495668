import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { overlaps } from '~/shared/drawing/vectors/geometry'
import { clampElementToCanvas } from './clampElementToCanvas'
import { inferResizeConstraints } from './resizeConstraints'
import { scaleElementsProportionally } from './scaleElementsProportionally'
import { separateStackedElements } from './separateStackedElements'

type Size = { width: number; height: number }

/** Gives a text the size that its words need. */
export type FitText = (text: CanvasElement) => CanvasElement

const boxOf = ({ x = 0, y = 0, width = 0, height = 0 }: CanvasElement) => ({ x, y, width, height })

/** Texts that lie on no other one: what was laid together on purpose stays so. */
function apart(texts: CanvasElement[]): CanvasElement[] {
  const touching = new Set<string>()
  const byTop = texts.toSorted((one, other) => (one.y ?? 0) - (other.y ?? 0))
  for (const [at, text] of byTop.entries()) {
    const { y = 0, height = 0 } = text
    for (let next = at + 1; next < byTop.length; next += 1) {
      const other = byTop[next]
      if (!other || (other.y ?? 0) >= y + height) break
      if (overlaps(boxOf(text), boxOf(other))) touching.add(text.id).add(other.id)
    }
  }
  return texts.filter(({ id }) => !touching.has(id))
}

/** Letters that could not become smaller, or have more room now, may stand in other lines than before. */
function isBrokenAnew(old: CanvasElement, { type, fontSize = 1, width = 1 }: CanvasElement): boolean {
  return type === 'text' && Math.abs(fontSize / (old.fontSize ?? 1) / (width / (old.width || 1)) - 1) > 0.01
}

const isWithin = ({ x, y, width, height }: ReturnType<typeof boxOf>, page: Size) =>
  x >= -1 && y >= -1 && x + width <= page.width + 1 && y + height <= page.height + 1

/** A page in another size, and the elements on it that found no room there. */
export function resizePage(page: DesignPage, to: Size, fit: FitText = (text) => text) {
  const from = { width: page.width, height: page.height }
  const hasMembers = new Set(page.elements.flatMap(({ parentId }) => parentId ?? []))
  const roots = page.elements.filter(({ parentId }) => !parentId)
  const before = new Map(roots.map((element) => [element.id, element]))
  const resized = new Map<string, CanvasElement>()
  for (const element of scaleElementsProportionally(page.elements, from, to)) {
    const old = before.get(element.id)
    const next = old && isBrokenAnew(old, element) ? fit(element) : element
    // What hung over the edge may go on doing so.
    const isKept = old && isWithin(boxOf(old), from) && inferResizeConstraints(old, from).sizeModeX !== 'fill'
    const canShrink = !element.locked && !hasMembers.has(element.id)
    resized.set(element.id, isKept ? clampElementToCanvas(next, to, [], canShrink) : next)
  }
  separateStackedElements(resized, apart(roots.filter(({ type }) => type === 'text')), from.height, to.height)
  const overflowing = roots.flatMap(({ id }) => {
    const [old, next] = [before.get(id), resized.get(id)]
    return old && next && isWithin(boxOf(old), from) && !isWithin(boxOf(next), to) ? id : []
  })
  const [scaleX, scaleY] = [to.width / from.width, to.height / from.height]
  const { headerFontSize, guides } = page
  const next: DesignPage = {
    ...page,
    ...to,
    ...(headerFontSize && { headerFontSize: Math.max(8, Math.round(headerFontSize * Math.min(scaleX, scaleY))) }),
    ...(guides && {
      guides: guides.map((guide) => ({
        ...guide,
        position: Math.round(guide.position * (guide.orientation === 'vertical' ? scaleX : scaleY)),
      })),
    }),
    elements: page.elements.map((element) => resized.get(element.id) ?? element),
  }
  return { page: next, overflowing }
}
