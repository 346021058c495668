import type { DesignStore } from '~/modules/canvas/document/designStore'
import type { CanvasElement } from '~/shared/drawing/page/element'
import type { Observable } from '~/shared/editor/observable'
import type { EditorState } from './editorState'

const written = new Set(['text', 'content', 'richText'])

/** Lists that are read anew with each letter, and seldom say anything else. */
const lineFields = new Set(['lineBullets', 'lineListTypes', 'lineIndentLevels'])

/**
 * Panels show nothing of the letters in a text, and hardly any where an element lies: they do not draw again while
 * somebody writes or moves something.
 */
function looksSame(before: CanvasElement | undefined, after: CanvasElement): boolean {
  if (before === after) return true
  if (before?.id !== after.id) return false
  const isText = after.type === 'text'
  const isSame = (field: keyof CanvasElement) =>
    before[field] === after[field] ||
    field === 'x' ||
    field === 'y' ||
    (isText && written.has(field)) ||
    (isText && lineFields.has(field) && JSON.stringify(before[field]) === JSON.stringify(after[field]))
  const fieldsOf = (element: CanvasElement) => Object.keys(element) as (keyof CanvasElement)[]
  return fieldsOf(after).every(isSame) && fieldsOf(before).every((field) => field in after || isSame(field))
}

/** The chosen elements. */
export function createSelectedElements({ pages, find }: DesignStore, state: Observable<EditorState>) {
  /** The same list for as long as all in it are the same. */
  function reader(isSame: (before: CanvasElement | undefined, after: CanvasElement) => boolean) {
    let seen: unknown[] = []
    let elements: CanvasElement[] = []
    return (): CanvasElement[] => {
      const { selectedIds } = state.get()
      if (seen[0] === pages.get() && seen[1] === selectedIds) return elements
      seen = [pages.get(), selectedIds]
      const now = selectedIds.flatMap((id) => find(id) ?? [])
      const isKept = now.length === elements.length && now.every((element, at) => isSame(elements[at], element))
      if (!isKept) elements = now
      return elements
    }
  }
  return {
    /** As panels show them. */
    get: reader(looksSame),
    /** Where they lie now. */
    getPlaced: reader((before, after) => looksSame(before, after) && before?.x === after.x && before?.y === after.y),
    subscribe(wake: () => void): () => void {
      const stops = [pages.subscribe(wake), state.subscribe(wake)]
      return () => stops.forEach((stop) => stop())
    },
  }
}
