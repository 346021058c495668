import type { CanvasAction } from './canvasAction'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { replacedElements } from '~/shared/drawing/settling/replacedElements'

/** The fields whose values are not the very same; nothing where all are. */
export function fieldChanges(
  previous: CanvasElement,
  next: CanvasElement,
): { prev: ElementPatch; next: ElementPatch } | undefined {
  const fields = new Set([...Object.keys(previous), ...Object.keys(next)] as (keyof ElementPatch)[])
  const different = Array.from(fields).filter((field) => previous[field] !== next[field])
  if (!different.length) return undefined
  const valuesOf = (element: CanvasElement) => Object.fromEntries(different.map((field) => [field, element[field]]))
  return { prev: valuesOf(previous), next: valuesOf(next) }
}

/** What was removed from a page's elements, added to them and changed in them. A new order alone is no change. */
export function diffElements(pageId: string, previous: CanvasElement[], next: CanvasElement[]): CanvasAction[] {
  if (previous === next) return []
  const updateOf = (old: CanvasElement, element: CanvasElement): CanvasAction[] => {
    const changes = fieldChanges(old, element)
    return changes ? [{ type: 'UPDATE_ELEMENT', pageId, elementId: element.id, ...changes }] : []
  }
  const replaced = replacedElements(previous, next)
  if (replaced) return replaced.flatMap(([old, element]) => updateOf(old, element))
  const before = new Map(previous.map((element) => [element.id, element]))
  const after = new Set(next.map(({ id }) => id))
  const removed = previous.filter(({ id }) => !after.has(id))
  const atIndex = next.findIndex(({ id }) => !before.has(id))
  const added = next.filter(({ id }) => !before.has(id))
  return [
    ...(removed.length
      ? [{ type: 'REMOVE_ELEMENT' as const, pageId, elementIds: removed.map(({ id }) => id), elements: removed }]
      : []),
    ...(added.length ? [{ type: 'ADD_ELEMENT' as const, pageId, elements: added, atIndex }] : []),
    ...next.flatMap((element): CanvasAction[] => {
      const old = before.get(element.id)
      return old && old !== element ? updateOf(old, element) : []
    }),
  ]
}
