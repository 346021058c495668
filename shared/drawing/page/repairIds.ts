import { isObject } from '~/packages/db/isObject'
import type { DesignPage } from './designPage'

const lacksId = (value: unknown) => isObject(value) && (typeof value.id !== 'string' || !value.id)

/** The same list when every element has an id. */
export function repairElementIds<T>(elements: T[]): T[] {
  if (!Array.isArray(elements) || !elements.some(lacksId)) return elements
  return elements.map((element) => (lacksId(element) ? { ...element, id: crypto.randomUUID() } : element))
}

/** Rules of a template name a background by its id, so each needs one of its own: the same at every opening. */
export function repairBackgroundIds(pages: DesignPage[]): void {
  for (const { id, background } of pages) {
    if (background && (!background.id || background.id === 'background')) background.id = `${id}-background`
  }
}
