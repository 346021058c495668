import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement } from '~/modules/create/services/page/element'
import type { Observable } from '~/shared/editor/observable'
import type { EditorState } from './editorState'

const written = new Set(['text', 'content', 'richText'])

/** Lists that are read anew with each letter, and seldom say anything else. */
const lineFields = new Set(['lineBullets', 'lineListTypes', 'lineIndentLevels'])

/** Panels show nothing of the letters in a text: none of them draws again while somebody writes. */
function looksSame(before: CanvasElement | undefined, after: CanvasElement): boolean {
  if (before === after) return true
  if (before?.id !== after.id || after.type !== 'text') return false
  const fields = new Set([...Object.keys(before), ...Object.keys(after)] as (keyof CanvasElement)[])
  const isSame = (field: keyof CanvasElement) =>
    before[field] === after[field] ||
    written.has(field) ||
    (lineFields.has(field) && JSON.stringify(before[field]) === JSON.stringify(after[field]))
  return Array.from(fields).every(isSame)
}

/** The chosen elements: the same list for as long as there is nothing else to show of them. */
export function createSelectedElements({ pages, find }: DesignStore, state: Observable<EditorState>) {
  let seen: unknown[] = []
  let elements: CanvasElement[] = []
  return {
    get(): CanvasElement[] {
      const { selectedIds } = state.get()
      if (seen[0] === pages.get() && seen[1] === selectedIds) return elements
      seen = [pages.get(), selectedIds]
      const now = selectedIds.flatMap((id) => find(id) ?? [])
      const isSame = now.length === elements.length && now.every((element, at) => looksSame(elements[at], element))
      if (!isSame) elements = now
      return elements
    },
    subscribe(wake: () => void): () => void {
      const stops = [pages.subscribe(wake), state.subscribe(wake)]
      return () => stops.forEach((stop) => stop())
    },
  }
}
