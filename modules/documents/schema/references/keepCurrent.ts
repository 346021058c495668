import { type Editor, Extension } from '@tiptap/core'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import type { CitationOptions } from '~/modules/documents/schema/citations/citationLabel'
import { refreshCitations } from '~/modules/documents/schema/citations/refreshCitations'
import type { CitationSource } from '~/modules/documents/schema/citations/sources'
import { isLaidOut } from '~/modules/documents/pages/pageBreaks'
import { isFromColleague } from '~/modules/documents/together/sharedTransactions'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { type DocumentReferences, readReferences } from './documentReferences'
import { refreshCaptionsAndReferences } from './refreshReferences'

type ReferenceStorage = {
  settings: DocumentReferences
  /** Whether the text was changed since it was looked through. */
  isWaiting: boolean
  /** What is open to set one of them, wherever it was asked for. */
  dialog: Observable<ReferenceDialog | undefined>
}

/** The dialogs for sources, captions and references, of which one is open at a time. */
export type ReferenceDialog =
  | { kind: 'source'; source?: CitationSource; target?: SourceList; isManaging?: boolean; thenCite?: boolean }
  | { kind: 'manage' }
  | { kind: 'editCitation'; tag: string; pos: number; options: CitationOptions }
  | { kind: 'caption' }
  | { kind: 'tableOfFigures'; blockId?: string }
  | { kind: 'crossReference' }

/** The sources of this document, or those that all of the workspace share. */
export type SourceList = 'current' | 'master'

declare module '@tiptap/core' {
  interface Storage {
    references: ReferenceStorage
  }
}

/** After the last key. */
const quietTime = 1000

/** Brings all that the text says of itself up to date, as one change that undo skips. */
export function refreshReferences(editor: Editor, { force = false } = {}): void {
  const { storage, state, view } = editor
  if (editor.isDestroyed || !editor.isEditable || view.composing) return
  // The pages come a moment after a change of the whole text, and their numbers with them.
  const measurePages = isLaidOut(editor)
  storage.references.isWaiting = !measurePages
  const { tr } = state
  const { settings } = storage.references
  const isReferred = refreshCaptionsAndReferences(tr, settings, { measurePages, editor })
  const citations = { sources: settings.sources, style: settings.citationStyle }
  const isCited = refreshCitations(tr, citations, { force })
  if (isReferred || isCited) view.dispatch(tr.setMeta('addToHistory', false))
}

/** Numbers, words and pages follow the text shortly after the last key. */
export const KeepReferences = Extension.create<object, ReferenceStorage>({
  name: 'references',
  addStorage: () => ({
    settings: readReferences(undefined),
    isWaiting: false,
    dialog: createObservable<ReferenceDialog | undefined>(undefined),
  }),
  onTransaction({ transaction }) {
    // The page of whoever changed the text sees to it: two that count their pages differently would never rest.
    if (transaction.docChanged && !isFromColleague(transaction)) this.storage.isWaiting = true
  },
  addProseMirrorPlugins() {
    const { editor, storage } = this
    return [
      new Plugin({
        key: new PluginKey('keepReferences'),
        view() {
          let timer: ReturnType<typeof setTimeout> | undefined
          let hasPages = false
          const schedule = () => {
            // It may have been written where nobody knew its pages.
            if (!hasPages && editor.storage.pageBreakSpacer.enabled) hasPages = storage.isWaiting = true
            if (!storage.isWaiting) return
            clearTimeout(timer)
            timer = setTimeout(() => refreshReferences(editor), quietTime)
          }
          // The text finds its place on the pages after each change.
          const stopFollowing = editor.storage.pageBreakSpacer.pages.subscribe(schedule)
          return {
            // Who opens it may write a moment later.
            update: schedule,
            destroy() {
              stopFollowing()
              clearTimeout(timer)
            },
          }
        },
      }),
    ]
  },
})
