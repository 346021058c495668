import { type Command, type Editor, Extension } from '@tiptap/core'
import { redo, undo as undoAlone } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { ReplaceStep } from '@tiptap/pm/transform'
import { type EditorState, type Plugin, Selection, type Transaction } from '@tiptap/pm/state'
import {
  defaultDeleteFilter,
  defaultProtectedNodes,
  getRelativeSelection,
  prosemirrorToYXmlFragment,
  ySyncPlugin,
  ySyncPluginKey,
} from '@tiptap/y-tiptap'
import { type Doc, UndoManager } from 'yjs'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { holdMarks } from './atomMarks'
import { colleagueCarets } from './colleagueCarets'
import { isReceived } from './sharedTransactions'

type SharedText = { plugins: Plugin[]; undo?: UndoManager }

declare module '@tiptap/core' {
  interface Storage {
    sharedText: SharedText
  }
}

const fragmentOf = (ydoc: Doc) => ydoc.getXmlFragment('default')

/** Writes a stored text into an empty shared document. The same text gives the same document on every page. */
export function fillText(ydoc: Doc, text: Node): void {
  prosemirrorToYXmlFragment(holdMarks(text), fragmentOf(ydoc))
}

/**
 * The change that a colleague made, and no more of the text around it: so all else on the page stays as it is, measured and
 * drawn.
 */
function narrowed(state: EditorState, received: Transaction): Transaction {
  const { tr, doc } = state
  const start = doc.content.findDiffStart(received.doc.content)
  const end = start === null ? null : doc.content.findDiffEnd(received.doc.content)
  if (start !== null && end) {
    // Where the same letters stand on both sides, the two searches meet.
    const overlap = Math.max(0, start - Math.min(end.a, end.b))
    try {
      tr.step(new ReplaceStep(start, end.a + overlap, received.doc.slice(start, end.b + overlap)))
    } catch {
      return received
    }
  }
  if (received.selectionSet) tr.setSelection(Selection.fromJSON(tr.doc, received.selection.toJSON()))
  if (received.scrolledIntoView) tr.scrollIntoView()
  return tr.setMeta('addToHistory', false).setMeta(ySyncPluginKey, received.getMeta(ySyncPluginKey))
}

/** Joins the editor with what others write into the same text, from `shareText` on. */
export const SharedTextBinding = Extension.create<object, SharedText>({
  name: 'sharedText',
  // Its commands take the place of those for one person.
  priority: 1,
  addStorage: () => ({ plugins: [] }),
  // The text may be shown anew, as on a phone that is turned.
  addProseMirrorPlugins() {
    return this.storage.plugins
  },
  addCommands() {
    const take =
      (step: 'undo' | 'redo', alone: typeof redo): (() => Command) =>
      () =>
      ({ state, tr, dispatch }) => {
        const { undo } = this.storage
        if (!undo) return alone(state, dispatch)
        // It changes the text by itself.
        tr.setMeta('preventDispatch', true)
        const isPossible = step === 'undo' ? undo.canUndo() : undo.canRedo()
        if (dispatch && isPossible) undo[step]()
        return isPossible
      }
    return { undo: take('undo', undoAlone), redo: take('redo', redo) }
  },
  dispatchTransaction({ transaction, next }) {
    const { undo } = this.storage
    if (undo && transaction.getMeta('closeHistory$')) undo.stopCapturing()
    next(isReceived(transaction) && transaction.docChanged ? narrowed(this.editor.state, transaction) : transaction)
  },
})

/** From now on the editor shows what is written together, and its undo takes back one's own words. */
export function shareText(editor: Editor, shared: SharedDocument): UndoManager {
  const fragment = fragmentOf(shared.ydoc)
  const undo = new UndoManager(fragment, {
    captureTimeout: 600,
    trackedOrigins: new Set([ySyncPluginKey]),
    deleteFilter: (item) => defaultDeleteFilter(item, defaultProtectedNodes),
    captureTransaction: ({ meta }) => meta.get('addToHistory') !== false,
  })
  const plugins = [ySyncPlugin(fragment), colleagueCarets(shared)]
  Object.assign(editor.storage.sharedText, { plugins, undo })
  editor.unregisterPlugin('history')
  for (const plugin of plugins) editor.registerPlugin(plugin)
  // Undo leads back to where the person was.
  let before: ReturnType<typeof getRelativeSelection> | undefined
  editor.on('beforeTransaction', ({ transaction }) => {
    const { binding } = ySyncPluginKey.getState(editor.state) ?? {}
    if (binding && transaction.docChanged && !isReceived(transaction))
      before = getRelativeSelection(binding, editor.state)
  })
  undo.on('stack-item-added', ({ stackItem }) => {
    const { binding } = ySyncPluginKey.getState(editor.state) ?? {}
    if (binding && !undo.undoing && !undo.redoing) stackItem.meta.set(binding, before)
  })
  return undo
}
