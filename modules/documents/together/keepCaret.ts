import type { Editor } from '@tiptap/core'
import { TextSelection } from '@tiptap/pm/state'
import { ySyncPluginKey } from '@tiptap/y-tiptap'
import { createDeleteSet, createID, type Doc, type ID, XmlElement } from 'yjs'
import type { Copies } from './copies'
import type { Places } from './placeWords'
import { contentOf, findNode, placeOf, stands } from './sharedLines'

type Caret = { line: ID; before?: ID }

/** Keeps the caret behind its letter, whatever line that comes to stand in. */
export function keepCaret(editor: Editor, ydoc: Doc, copies: Copies, { standing, itemOf, elementOf }: Places) {
  let caret: Caret[] | undefined
  /** The letter before a place in the text. */
  function letterBefore(place: number): Caret | undefined {
    const $place = editor.state.doc.resolve(place)
    let element: XmlElement | undefined
    for (let depth = 0; depth < $place.depth; depth++) {
      const parent = element ?? ydoc.getXmlFragment('default')
      const child = parent.get($place.index(depth))
      if (!(child instanceof XmlElement)) return undefined
      element = child
    }
    if (!element?._item || !$place.parent.isTextblock) return undefined
    let left = $place.parentOffset
    let before: ID | undefined
    for (const item of contentOf(element, stands)) {
      if (left <= 0) break
      before = createID(item.id.client, item.id.clock + Math.min(left, item.length) - 1)
      left -= item.length
    }
    return { line: element._item.id, ...(before && { before }) }
  }
  const isCaretTorn = () => caret?.some(({ line, before }) => !copies.stands(before ?? line)) ?? false
  /** The caret stays with the letter that it stood behind. */
  function followCaret(): void {
    const { doc, tr, selection } = editor.state
    if (!caret || !isCaretTorn() || !(selection instanceof TextSelection)) return
    const places = caret.map(({ line, before }) => {
      const near = standing(before ?? line, createDeleteSet())
      const item = near && itemOf(near)
      if (!near || !item) return undefined
      if (before) return (placeOf(doc, item, near) ?? -1) + 1
      const element = elementOf(near)
      const found = element && findNode(doc, element, stands)
      return found && found.at + 1
    })
    const [anchor, head] = places
    if (!head || !anchor || (anchor === selection.anchor && head === selection.head)) return
    editor.view.dispatch(tr.setSelection(TextSelection.create(doc, anchor, head)).setMeta('addToHistory', false))
  }

  ydoc.on('beforeObserverCalls', () => {
    const { binding } = ySyncPluginKey.getState(editor.state) ?? {}
    // It would look for the caret in a line that is gone.
    if (binding && isCaretTorn()) binding.beforeTransactionSelection = null
  })
  return {
    remember(): void {
      const { anchor, head } = editor.state.selection
      const places = [anchor, head].map(letterBefore)
      caret = places.every((place) => place !== undefined) ? places : undefined
    },
    follow: followCaret,
  }
}
