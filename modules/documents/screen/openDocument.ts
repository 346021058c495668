import type { Editor } from '@tiptap/core'
import { docsProjectService } from '~/shared/editor/projects/docsProjectService'
import { saveDesign, type SavedFigures } from '~/modules/create/services/store/saveDesign'
import { openText, safeSetContent } from '~/modules/documents/body/openText'
import { createDiscussion, type Discussion } from '~/modules/documents/comments/discussion'
import { createEditModes, type EditModes } from '~/modules/documents/suggestions/editMode'
import { AtomMarks } from '~/modules/documents/together/atomMarks'
import { createTogether, type Together } from '~/modules/documents/together/createTogether'
import { isFromColleague } from '~/modules/documents/together/sharedTransactions'
import { SharedTextBinding } from '~/modules/documents/together/sharedText'
import { TrackChanges } from '~/modules/documents/suggestions/trackChanges'
import { countWordsOf, firstLineOf, writeText } from '~/modules/documents/body/writeText'
import type { Asking, Exporting } from '~/modules/documents/export/useExport'
import { HeldLook } from '~/modules/documents/look/heldLook'
import { PageBreakSpacer } from '~/modules/documents/pages/pageBreaks'
import { keepPicture } from '~/modules/documents/picture/keepPicture'
import { flattenedMarkup } from '~/modules/documents/schema/flattenLists'
import { allowFilling } from '~/modules/documents/schema/formFields'
import { renumberNotes } from '~/modules/documents/schema/notes/noteNodes'
import { type DocumentReferences, readReferences } from '~/modules/documents/schema/references/documentReferences'
import { KeepReferences, refreshReferences } from '~/modules/documents/schema/references/keepCurrent'
import { type DocumentPageSettings, normalizePageSettings } from '~/shared/writing/document/pageSettings'
import { type DocumentView, usualView } from '~/modules/documents/view/documentView'
import { whenIdle } from '~/packages/core/whenIdle'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession, type Written } from '~/shared/editor/saving/documentSession'
import { cleanPastedHtml } from '~/shared/writing/pastedHtml'
import { pasteMarkdown } from './pasteMarkdown'
import type { DocumentContent, Protection, StoredDocument } from './storedDocument'

export type OpenDocument = EditModes & {
  discussion: Observable<Discussion>
  together: Together
  editor: Editor
  session: DocumentSession<DocumentContent>
  /** Where one was still to be made. */
  keepPicture: () => Promise<void>
  read: () => DocumentContent
  /** What its row says of the text. */
  figures: () => SavedFigures
  settings: Observable<DocumentPageSettings>
  setSettings: (settings: DocumentPageSettings) => void
  /** Its sources, and how it cites and counts. */
  references: Observable<DocumentReferences>
  setReferences: (changes: Partial<DocumentReferences>) => void
  view: Observable<DocumentView>
  protection: Observable<Protection>
  /** How many words there are to be. */
  wordGoal: Observable<number | null>
  setWordGoal: (goal: number | null) => void
  /** What is offered to be placed in the text, in the column at its end. */
  aside: Observable<'images' | 'films' | 'elements' | undefined>
  /** What kind of picture somebody makes in a dialog. */
  making: Observable<'drawing' | 'chart' | 'textArt' | undefined>
  /** Somebody writes it to many people. */
  isMerging: Observable<boolean>
  /** The file that is being made of it, and one whose pages are looked at before they are printed. */
  exporting: Observable<Exporting | undefined>
  preview: Observable<Blob | undefined>
  /** Waits for the person to say how a file shows open suggestions. */
  asking: Observable<Asking | undefined>
  /** Where colleagues find it; null where it is for its author alone. */
  folder: Observable<string | null>
  /** Whether it has a row, and with it an address for others. */
  isStored: Observable<boolean>
  /** Puts an earlier text in the place of the present one, as one step that can be undone. */
  returnTo: (content: DocumentContent) => void
  naming: {
    /** What somebody, or the text, has called it. */
    setName: (name: string) => void
    /** The name that the first line asks for, where the document still takes its name from it. */
    next: () => string | undefined
  }
}

type Opening = StoredDocument & {
  isReadOnly: boolean
  untitled: string
  /** The comment to which a link leads. */
  openComment?: string
}

/** All that lives for as long as a document is open in this tab. */
export function openDocument({
  project,
  body,
  isNew = false,
  isKept = false,
  protection = { isProtected: false, opensReadOnly: false },
  isReadOnly,
  untitled,
  openComment,
  store,
}: Opening): OpenDocument {
  const { id, workspace_id } = project
  const folder = createObservable(project.folder_id ?? null)
  const settings = createObservable(normalizePageSettings(body.page_settings))
  const references = createObservable(readReferences(body.references))
  const wordGoal = createObservable(body.word_goal ?? null)
  const isStored = createObservable(!isNew && !store)
  const making = createObservable<'drawing' | 'chart' | 'textArt' | undefined>(undefined)
  const aside = createObservable<'images' | 'films' | 'elements' | undefined>(undefined)
  let name = project.name
  let isNamedByText = isNew || (body.isNamedByText === true && body.name === name)
  const editor = openText(body.content, {
    extensions: [PageBreakSpacer, TrackChanges, HeldLook, KeepReferences, AtomMarks, SharedTextBinding],
    editable: false,
    editorProps: {
      attributes: { 'data-editor-stage': 'true' },
      ...pasteMarkdown(),
      transformPastedHTML: (html) => flattenedMarkup(cleanPastedHtml(html)),
      // The ruler may lie over the upper edge.
      scrollThreshold: { top: 28, right: 0, bottom: 0, left: 0 },
      scrollMargin: { top: 40, right: 5, bottom: 24, left: 5 },
    },
  })
  editor.storage.documentNotes.settings = settings.get()
  editor.storage.references.settings = references.get()
  allowFilling(editor, !isReadOnly)
  const nameByText = () => firstLineOf(editor.state.doc) || untitled

  /** The row is made with the first save, so that a document in which nobody wrote anything leaves nothing behind. */
  async function makeRow(page_settings: DocumentPageSettings): Promise<void> {
    if (isStored.get()) return
    const called = isNamedByText ? nameByText() : name
    await docsProjectService.create({ id, name: called, workspace_id, page_settings, folder_id: folder.get() })
    isStored.set(true)
  }

  async function write(content: DocumentContent, current_version: number | null, sharedLog?: string): Promise<Written> {
    if (store) return store(content, current_version)
    await makeRow(settings.get())
    return saveDesign({ id, workspace_id, kind: 'document', current_version, sharedLog }, content, figures())
  }

  const figures = () => ({ page_settings: settings.get(), word_count: countWordsOf(editor.state.doc) })
  /** Holds what there is now, and writes the text when somebody asks for it: a long one takes a while. */
  function hold(): () => DocumentContent {
    const { doc } = editor.state
    const rest = {
      page_settings: settings.get(),
      references: references.get(),
      name: isNamedByText ? nameByText() : name,
      ...(wordGoal.get() && { word_goal: wordGoal.get() }),
      ...(isNamedByText && { isNamedByText }),
    }
    return () => ({ content: writeText(doc), ...rest })
  }
  const read = () => hold()()
  const opened = hold()
  // Whoever writes the first word later doesn't wait for all others.
  whenIdle(opened, 5000)
  const session = createDocumentSession<DocumentContent>({
    id,
    workspaceId: workspace_id,
    editorType: 'document',
    version: project.current_version ?? null,
    isReadOnly,
    read,
    opened,
    replace: returnTo,
    write,
    commitInteraction: () => editor.storage.references.isWaiting && refreshReferences(editor),
    joined: () => together.joined(),
    onSaved() {
      if (store) return
      picture.afterSave()
      // What is published may be behind now.
      if (project.book_type === 'template') window.dispatchEvent(new Event('zorvex:design-saved'))
    },
    onLeft: () => void (store || picture.keepWaiting()),
  })
  const picture = keepPicture({
    id,
    workspaceId: workspace_id,
    editor,
    settings: settings.get,
    title: () => (isNamedByText ? nameByText() : name),
    version: session.version,
  })
  function returnTo(content: DocumentContent): void {
    safeSetContent(editor, content.content)
    if (content.page_settings) followSettings(normalizePageSettings(content.page_settings))
    followReferences(readReferences(content.references))
    keepDetails()
  }
  function followReferences(next: DocumentReferences, options?: { force: boolean }): void {
    references.set(next)
    editor.storage.references.settings = next
    refreshReferences(editor, options)
  }
  function followSettings(next: DocumentPageSettings): void {
    settings.set(next)
    renumberNotes(editor, { settings: next })
  }
  const modes = createEditModes(editor, isReadOnly)
  if (protection.opensReadOnly) modes.setMode('viewing')
  const together = createTogether({
    id,
    version: project.current_version ?? null,
    isReadOnly,
    isNew,
    isAlone: store !== undefined,
    editor,
    session,
    details: {
      page_settings: { get: settings.get, receive: followSettings },
      references: { get: references.get, receive: followReferences },
      word_goal: { get: wordGoal.get, receive: wordGoal.set },
    },
    onJoined() {
      modes.allowWriting()
      // One that was begun from a template, or from many letters, has none yet.
      if (!isNew && !isReadOnly && !store && !project.thumbnail_url) picture.afterSave()
    },
  })
  /** After something was set beside the text. */
  function keepDetails(): void {
    together.tellDetails()
    session.persistence.markDirty()
  }
  /** Citations and captions follow at once. */
  function setReferences(changes: Partial<DocumentReferences>): void {
    followReferences({ ...references.get(), ...changes }, { force: changes.sources !== undefined })
    keepDetails()
  }
  function setWordGoal(next: number | null): void {
    wordGoal.set(next)
    keepDetails()
  }
  function setSettings(next: DocumentPageSettings): void {
    followSettings(next)
    keepDetails()
  }
  editor.on('update', ({ transaction }) => {
    if (!isFromColleague(transaction)) session.persistence.markDirty()
  })
  if (isKept) {
    session.persistence.markDirty()
    session.persistence.markKept(true)
  }

  return {
    ...modes,
    together,
    discussion: createDiscussion(openComment),
    editor,
    session,
    keepPicture: picture.keepWaiting,
    read,
    figures,
    settings,
    setSettings,
    references,
    setReferences,
    view: createObservable(usualView),
    protection: createObservable(protection),
    wordGoal,
    setWordGoal,
    folder,
    isStored,
    aside,
    making,
    isMerging: createObservable<boolean>(false),
    exporting: createObservable<Exporting | undefined>(undefined),
    preview: createObservable<Blob | undefined>(undefined),
    asking: createObservable<Asking | undefined>(undefined),
    returnTo,
    naming: {
      setName(next) {
        isNamedByText &&= next === nameByText()
        name = next
      },
      next: () => (isNamedByText && name !== nameByText() ? nameByText() : undefined),
    },
  }
}
