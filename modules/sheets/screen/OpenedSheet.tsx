/*
 * Turns a stored workbook into a running editor: it opens the book once, builds the editing parts
 * around it and hands them to the screen through a context. An effect starts the book, joins the
 * session and, when the screen goes away, writes down what is still being typed before it leaves.
 * Changes of language and currency are passed into the running book, while a refusal reported by
 * the shared session asks the caller to reload. Renaming, versions, the address and the copy of
 * one's own work all build on the same book and session.
 */
import { useCallback, useEffect, useEffectEvent, useMemo, useState } from 'react'
import type { ProjectPlace } from '~/modules/create/services/access/ProjectGate'
import { useOpenedProject } from '~/modules/create/services/projects/useOpenedProject'
import { useProjectInAddress } from '~/modules/create/services/projects/useProjectInAddress'
import { saveAsProject } from '~/modules/create/services/store/saveAsProject'
import type { DesignVersion } from '~/shared/editor/versions/versions'
import { readVersion } from '~/shared/editor/versions/versionsData'
import { type KeptBook, openBook } from '~/modules/sheets/book/openBook'
import { writeBook } from '~/modules/sheets/book/writeBook'
import { createClipboard } from '~/modules/sheets/clipboard/clipboard'
import { createProposals } from '~/modules/sheets/dataTools/createProposals'
import { createEditing, isTouched } from '~/modules/sheets/editing/createEditing'
import type { Search } from '~/modules/sheets/find/search'
import { readStored } from '~/modules/sheets/model/storedData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { createObservable, useObservable } from '~/shared/editor/observable'
import { SessionBanner } from '~/shared/editor/saving/SessionBanner'
import { showToast } from '~/shared/ui/showToast'
import { useLocaleFormat } from '~/shared/ui/useLocaleFormat'
import { SheetEditorContext } from './SheetEditorContext'
import { SheetFrame } from './SheetFrame'
import { createSheetParts } from './sheetParts'
import type { StoredBook } from './storedBook'

/**
 * The link back is taken out of the place and declared again, because here it may also be null.
 */
type Props = Omit<ProjectPlace, 'backHref'> & {
  stored: StoredBook
  currency: string
  companyRegion?: string
  backHref: string | null
  /** Of somebody from outside, who has no session. */
  accessToken?: string
}

export function OpenedSheet(props: Props) {
  const { stored, currency, companyRegion, accessToken, backHref, nameEntries, isReadOnly, isGuest, onReload } = props
  const { t } = useTranslation('sheets')
  const { project } = stored
  const { locale } = useLocaleFormat()
  // The initializer runs once for each mount, so book, selection and history survive every later
  // render. A changed `stored` therefore does not reach an open book; that takes a new mount. The
  // order matters: editing needs the book, and the proposals need both.
  const [open] = useState(() => {
    const book = openBook({ ...stored, isReadOnly, accessToken, companyRegion, customs: { locale, currency } })
    const editing = createEditing(book)
    return {
      ...createSheetParts(book),
      book,
      editing,
      proposals: createProposals(book, editing),
      clipboard: createClipboard(book),
      search: createObservable<Search | undefined>(undefined),
      zoom: createObservable(100),
      help: createObservable<{ highlighted: number; isClosed?: boolean }>({ highlighted: -1 }),
    }
  })
  const { book, editing } = open
  const { session, history } = book
  const shared = useObservable(book.shared)
  const isStored = useObservable(book.isStored)
  const focusGrid = useCallback(() => {
    if (!isTouched()) editing.fields.cell?.focus({ preventScroll: true })
  }, [editing])

  // As an effect event it reads the current texts and the current sheet without being a dependency
  // of the effect below. Otherwise a new `t` could make that effect leave the book and start it
  // again.
  const tellProtected = useEffectEvent(() => {
    const { settings } = book.sheet()
    // A pivot sheet that is also protected counts as protected here, so its message names the
    // protection and not the pivot table.
    const isPivot = settings.has('pivot') && settings.get('isProtected') !== true
    showToast({
      kind: isPivot ? 'info' : 'error',
      title: isPivot
        ? t('pivot.locked', 'These cells follow from the pivot table. Change its fields, or the cells it reads.')
        : t('contextMenu.sheetProtected', 'This sheet is protected. Disable sheet protection to make changes.'),
    })
  })
  useEffect(() => {
    book.onProtected.set(() => tellProtected())
    const leave = book.start()
    // At once, so that the first letter somebody types is not lost.
    const focusFirst = () => {
      // The body is the active element when nothing else has the focus. Joining can end much
      // later, and by then somebody may be typing in another field, which must keep its focus.
      if (document.activeElement === document.body) focusGrid()
    }
    focusFirst()
    // Nothing waits for the joining, so the cells can be used meanwhile. The focus is tried a
    // second time afterwards, in case it was lost or could not be set before.
    void book.join().then(focusFirst)
    // Before the session looks for unsaved work.
    const finishTyping = () => editing.commit()
    window.addEventListener('beforeunload', finishTyping, { capture: true })
    window.addEventListener('pagehide', finishTyping, { capture: true })
    return () => {
      // A listener is only found again with the same function and the same capture flag; without
      // the flag both would stay on the window after the editor is gone.
      window.removeEventListener('beforeunload', finishTyping, { capture: true })
      window.removeEventListener('pagehide', finishTyping, { capture: true })
      // Leaving comes last, so that the text still in the cell field is committed while the book
      // is running.
      finishTyping()
      leave()
    }
  }, [book, editing, focusGrid])
  // The book took both values when it was opened, and that happens only once, so a later change
  // has to be handed to it here.
  useEffect(() => book.setCustoms({ locale, currency }), [book, locale, currency])

  // Opened anew, the workbook says what the person may still do with it.
  const reload = useEffectEvent(onReload)
  // Until there is a shared state this does nothing; the effect runs again as soon as `shared` is
  // set.
  useEffect(() => shared?.isRefused.subscribe(() => reload()), [shared])

  const { name, dialogs, ...opened } = useOpenedProject<KeptBook>({
    project,
    canManage: isStored && !isReadOnly && !isGuest,
    // A version is read as a complete state, so its list of changes is empty and nothing is
    // applied on top of its data.
    readVersion: async (version: DesignVersion) => ({
      changes: [],
      data: readStored(await readVersion(version)),
    }),
    returnTo: ({ data }) => data && book.returnTo(data),
    undo: history.undo,
    session,
    onRename: book.setName,
  })

  const { id, workspace_id } = project
  useProjectInAddress({ id, workspaceId: workspace_id, name, kind: 'sheet', isStored, session })

  // Writes the workbook as it stands now under another id and answers with the address of that
  // copy. The open project keeps its own id and name.
  const keepAsCopy = async (copyId: string) => {
    const copyName = t('editor:outdated.copyName', '{{name}}, my version', { name })
    const content = await writeBook({ ...book, activeSheetId: book.sheetId.get(), currency }, () => true)
    await saveAsProject(copyId, copyName, project, content)
    return `/create/sheet?id=${copyId}`
  }
  const [fileName, setFileName] = useState<string>()
  // Only the placeholder name gives way. With "Budget" brought in, "Untitled spreadsheet" becomes
  // "Budget", while a workbook already called "Plans" stays "Plans".
  const takeName = useEffectEvent((title: string) => {
    if (name === t('untitled', 'Untitled spreadsheet')) opened.rename(title)
  })
  // A new workbook is stored with its first change.
  useEffect(() => {
    if (isStored && fileName && !isGuest) takeName(fileName)
  }, [isStored, fileName, isGuest])
  // Keeps the context value the same object between renders, so that a new name or banner does not
  // redraw every part that reads the context.
  const editor = useMemo(
    () => ({ ...open, project, focusGrid, isGuest, nameAfter: setFileName }),
    [open, project, focusGrid, isGuest],
  )
  return (
    <SheetEditorContext value={editor}>
      <SheetFrame
        name={name}
        backHref={backHref}
        nameEntries={[...opened.nameEntries, ...(isStored ? nameEntries : [])]}
        banner={
          // Before, nobody knows what is written together.
          shared !== undefined && (
            <SessionBanner
              documentId={id}
              session={session}
              isReadOnly={isReadOnly}
              onLoad={onReload}
              keepAsCopy={keepAsCopy}
            />
          )
        }
      />
      {dialogs}
    </SheetEditorContext>
  )
}
