import { pictureOf } from '~/shared/drawing/elements/pictureOf'
import type { DesignPage } from './designPage'
import type { CanvasElement } from './element'

const kinds = new Set(['clip-frame', 'image', 'logo'])

/** A place for a picture that nobody has filled. A tag in braces only names what belongs there. */
export function isEmptyPlace(element: CanvasElement): boolean {
  if (!kinds.has(element.type) || element.visible === false || element.svgContent) return false
  return !element.imageStorageKey && /^(\{\{.*\}\})?$/.test(pictureOf(element).trim())
}

const known = new WeakMap<DesignPage, DesignPage>()

/** A page as files and visitors have it: the sign for a missing picture is only for those who can put one there. */
export function withoutEmptyPlaces(page: DesignPage): DesignPage {
  const made = known.get(page)
  if (made) return made
  if (!page.elements.some(isEmptyPlace)) return page
  // Others are cut to the outline of a mask, whatever it shows itself.
  const masks = new Set(page.elements.flatMap(({ mask }) => mask?.nodeId ?? []))
  const elements = page.elements.map((element) =>
    isEmptyPlace(element) && !masks.has(element.id) ? { ...element, visible: false } : element,
  )
  const next = { ...page, elements }
  known.set(page, next)
  return next
}
