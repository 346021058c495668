import { Doc, type UndoManager } from 'yjs'
import { createDesignProject } from '~/modules/create/services/createDesignProject'
import { saveDesign } from '~/modules/create/services/store/saveDesign'
import { createCalculation, type Calculation } from '~/modules/sheets/calculation/calculate'
import type { Customs } from '~/modules/sheets/formats/formatValue'
import { growWithCells } from '~/modules/sheets/grid/growColumns'
import { loadOtherFunctions } from '~/modules/sheets/formulas/functions/library'
import { type OpenSheet, type Write } from '~/modules/sheets/model/openSheet'
import type { SpreadsheetData } from '~/modules/sheets/model/sheet'
import { openStored, writeStored } from '~/modules/sheets/model/storedWorkbook'
import { createWorkbook, sheetsInSight, type Workbook } from '~/modules/sheets/model/workbook'
import { keepPicture } from '~/modules/sheets/picture/keepPicture'
import { type Text, text } from '~/packages/core/text'
import type { Design } from '~/shared/drawing/stored/design'
import { createJoinedHistory } from '~/shared/editor/history/joinedHistory'
import type { EditorHistory } from '~/shared/editor/history/editorHistory'
import { createSharedHistory } from '~/shared/editor/history/sharedHistory'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { createDocumentSession, type DocumentSession, type Written } from '~/shared/editor/saving/documentSession'
import { openSharedDocument } from '~/shared/editor/together/openSharedDocument'
import type { SharedDocument } from '~/shared/editor/together/sharedDocument'
import { differences } from './differences'
import { createPivotFollower } from './pivotFollower'
import { firstSelection, keepPlaces, type Selection } from './selection'
import { shareBook, type SharedBook } from './sharedBook'
import { countCells, writeBook } from './writeBook'

/** What lies in this browser until it is saved: all that was changed, and the whole of a workbook that is small. */
export type KeptBook = { changes: Write[]; data?: SpreadsheetData }

export type Book = {
  id: string
  workbook: Workbook
  calculation: Calculation
  customs: Customs
  isReadOnly: boolean
  /** Counts changes of the workbook, by whomever. */
  changed: Observable<number>
  sheetId: Observable<string>
  sheet: () => OpenSheet
  selection: Observable<Selection>
  /** Nothing until the page has joined, and null where nobody else can be reached. */
  shared: Observable<SharedDocument | null | undefined>
  history: EditorHistory
  session: DocumentSession<KeptBook>
  isStored: Observable<boolean>
  /** One step that can be undone. False where the sheet is protected, or the person may only look. */
  change: (label: Text, writes: Write[]) => boolean
  /** Called when somebody tries to change a protected sheet. */
  onProtected: Observable<() => void>
  join: () => Promise<void>
  start: () => () => void
  returnTo: (data: SpreadsheetData) => void
  setName: (name: string) => void
  /** How the person writes days and numbers may be known only after the workbook has opened. */
  setCustoms: (customs: Customs) => void
}

type Opening = {
  project: Design
  data: SpreadsheetData
  /** Of work that this browser has kept. */
  changes?: Write[]
  isNew?: boolean
  isKept?: boolean
  isReadOnly: boolean
  customs: Customs
  /** Of workbooks that keep none: how their company writes days and numbers. */
  companyRegion?: string
  /** In place of a signed-in person, who works alone then. */
  accessToken?: string
}

/** Fewer than this are kept whole in the browser, so that the workbook opens without a connection, too. */
const small = 5000

const sheetIdIn = (key: string) => key.slice(0, key.lastIndexOf('/'))

/** The cells of a pivot table follow from others. */
const isMade = ({ sheets }: Workbook, [part, key]: Write): boolean =>
  ['cells', 'rows', 'cols'].includes(part) && sheets.get(sheetIdIn(key))?.settings.has('pivot') === true

/** On a protected sheet nothing changes, nor in a pivot table, except when that goes as a whole. */
function isLocked(workbook: Workbook, write: Write, all: Write[]): boolean {
  const [part, key] = write
  if (part === 'workbook' || key.endsWith('/isProtected')) return false
  const id = sheetIdIn(key)
  if (workbook.sheets.get(id)?.settings.get('isProtected') === true) return true
  return isMade(workbook, write) && !all.some(([, other, value]) => other === `${id}/pivot` && value === null)
}

/** Pivot tables work their cells out anew. */
const openDifferences = (workbook: Workbook, next: SpreadsheetData): Write[] =>
  differences(workbook, next).filter((write) => !isMade(workbook, write))

/** Undo leads back to where the person was. */
function rememberPlaces(
  undo: UndoManager,
  { workbook, sheetId, selection }: Pick<Book, 'workbook' | 'sheetId' | 'selection'>,
) {
  undo.on('stack-item-added', ({ stackItem }) => {
    if (!stackItem.meta.has('place'))
      stackItem.meta.set('place', { sheetId: sheetId.get(), selection: selection.get() })
  })
  undo.on('stack-item-popped', ({ stackItem }) => {
    const place: { sheetId: string; selection: Selection } | undefined = stackItem.meta.get('place')
    if (!place || !workbook.sheets.get(place.sheetId)?.settings.has('name')) return
    sheetId.set(place.sheetId)
    selection.set(place.selection)
  })
}

/** Tells of each result, also of those for which functions have to be fetched first. */
function beginCalculation(workbook: Workbook, customs: Customs, region: () => string, tellChanged: () => void) {
  const showResults = () => {
    tellChanged()
    if (!calculation.isWaiting()) return
    void loadOtherFunctions().then(() => {
      if (!calculation.isWaiting()) return
      calculation.begin()
      tellChanged()
    })
  }
  const calculation = createCalculation(workbook, showResults, customs, region)
  calculation.begin()
  showResults()
  return { calculation, showResults }
}

/** The sheet that was open when the workbook was saved, else the first. */
function firstSheet(workbook: Workbook, { activeSheetId }: SpreadsheetData): string {
  const sheets = sheetsInSight(workbook)
  return (sheets.find(({ id }) => id === activeSheetId) ?? sheets[0])?.id ?? ''
}

/** Leaves a sheet that was deleted, and one that was hidden from those who may only read. */
function stayInSight({ workbook, sheetId }: Pick<Book, 'workbook' | 'sheetId'>, isReadOnly: boolean): void {
  const sheets = isReadOnly ? sheetsInSight(workbook) : workbook.order()
  if (!sheets.some(({ id }) => id === sheetId.get())) sheetId.set(sheets[0]?.id ?? '')
}

type Saved = Pick<Book, 'workbook' | 'calculation' | 'sheetId' | 'isStored'> & {
  region: () => string
  nameNow: () => string
  isInHurry: () => boolean
  settle: () => Promise<void>
}

/** Stores a workbook as the next version. */
function createWriter({ project, accessToken, customs }: Opening, book: Saved) {
  const { id, workspace_id, folder_id } = project
  const { isStored, sheetId, nameNow, isInHurry, settle } = book
  return async (_: KeptBook, current_version: number | null, sharedLog?: string): Promise<Written> => {
    await settle()
    const open = { ...book, activeSheetId: sheetId.get(), currency: customs.currency, region: book.region() }
    const file = await writeBook(open, isInHurry)
    // The row is made with the first save, so that a workbook in which nobody wrote anything leaves nothing behind.
    if (!isStored.get()) {
      await createDesignProject({ id, name: nameNow(), workspace_id, project_type: 'sheet', folder_id })
      isStored.set(true)
    }
    return saveDesign({ id, workspace_id, kind: 'sheet', current_version, sharedLog, accessToken }, file)
  }
}

type Look = Pick<Book, 'changed' | 'customs'> & { setCustoms: (customs: Customs, follow: () => void) => void }

/** When the cells have to be drawn again: after each change, and once the person writes numbers in another way. */
function followLook(known: Customs): Look & { tellChanged: () => void } {
  const changed = createObservable(0)
  const customs = { ...known }
  const tellChanged = () => changed.set(changed.get() + 1)
  return {
    changed,
    tellChanged,
    customs,
    setCustoms(next, follow) {
      if (next.locale === customs.locale && next.currency === customs.currency) return
      Object.assign(customs, next)
      follow()
      tellChanged()
    },
  }
}

/** What comes back does so on protected sheets, too. */
const earlierVersion = text('sheets:step.version', 'Earlier version')

/** The stored version stays beside what is written together, which is only what has changed since. */
const openShared = ({ project: { id, current_version }, isReadOnly, isNew = false }: Opening) =>
  openSharedDocument({ id, version: current_version ?? null, isReadOnly, isNew, fill: () => undefined })

/** A workbook for as long as it is open in this tab. */
export function openBook(opening: Opening): Book {
  const { project, data, changes = [], isNew = false, isKept, isReadOnly, companyRegion, accessToken } = opening
  const { id, workspace_id, folder_id } = project
  const workbook = openStored(createWorkbook(), data)
  const { tellChanged, ...look } = followLook(opening.customs)
  const keptRegion = data.region ?? (isNew ? undefined : companyRegion)
  /** By whose customs formulas read texts, so that all colleagues get the same results. A new page may hear of the company's later. */
  const region = () => keptRegion ?? look.customs.locale
  const { calculation, showResults } = beginCalculation(workbook, look.customs, region, tellChanged)
  const sheetId = createObservable(firstSheet(workbook, data))
  const selection = createObservable(firstSelection(workbook.sheets.get(sheetId.get())))
  const shared = createObservable<SharedDocument | null | undefined>(undefined)
  const isStored = createObservable(!isNew)
  const onProtected = createObservable(() => undefined as void)
  const history = createJoinedHistory({ names: createObservable({}), undo: () => undefined, redo: () => undefined })
  let name = project.name
  let book: SharedBook | undefined
  let waiting: [Text, Write[]][] = []
  let isUrgent = false
  let joining: Promise<void> | undefined
  let step: Text = text('sheets:step.typing', 'Typing')

  const open = { workbook, calculation, customs: look.customs }
  const pivots = createPivotFollower(open, tellChanged)
  const sheet = () => workbook.sheets.get(sheetId.get()) ?? (workbook.order()[0] as OpenSheet)

  function receive(writes: Write[]): void {
    const find = keepPlaces(sheet(), selection.get())
    const done = workbook.write(writes)
    calculation.follow(done)
    stayInSight({ workbook, sheetId }, isReadOnly)
    if (done.isRearranged) selection.set(find())
    showResults()
    pivots.follow()
  }

  function change(label: Text, writes: Write[], isReturning = false): boolean {
    if (isReadOnly || writes.length === 0) return false
    if (!isReturning && writes.some((write) => isLocked(workbook, write, writes))) {
      onProtected.get()()
      return false
    }
    if (!book) waiting.push([label, writes])
    else {
      step = label
      book.write(writes)
      if (!isReturning) book.write(growWithCells(open, writes), true)
    }
    return true
  }

  const isInHurry = () => isUrgent || document.hidden
  const settle = () => calculation.settle().then(pivots.settle)
  const saved = { workbook, calculation, region, sheetId, isStored, nameNow: () => name, isInHurry, settle }
  const session = createDocumentSession<KeptBook>({
    id,
    workspaceId: workspace_id,
    editorType: 'sheet',
    version: project.current_version ?? null,
    isReadOnly,
    row: { name, folder_id },
    read: () => ({
      changes: book?.all() ?? [],
      ...(countCells(workbook) < small && { data: writeStored(workbook, calculation, sheetId.get()) }),
    }),
    replace: ({ changes: kept }) => void change(text('sheets:step.restore', 'Restore'), kept, true),
    write: createWriter({ ...opening, ...look }, saved),
    onSaved: () => picture.afterSave(),
    onLeft: () => picture.onLeft(),
    joined: async () => joining,
  })
  const picture = keepPicture({ id, workspace_id, accessToken }, () => open)

  function begin(ydoc: Doc): void {
    const opened = shareBook(ydoc, workbook.read, receive)
    book = opened
    const before = opened.all()
    if (before.length > 0) receive(before)
    history.goOnWith(createSharedHistory(opened.undo, () => step))
    rememberPlaces(opened.undo, { workbook, sheetId, selection })
    for (const [label, writes] of waiting) change(label, writes, true)
    waiting = []
  }

  /** Nobody else writes here, so that each change waits to be saved. */
  function beginAlone(): void {
    const ydoc = new Doc()
    ydoc.on('update', () => session.persistence.markDirty())
    begin(ydoc)
    shared.set(null)
  }

  async function join(): Promise<void> {
    if (accessToken) return beginAlone()
    try {
      const opened = await openShared(opening)
      begin(opened.ydoc)
      session.share(opened)
      shared.set(opened)
    } catch (error) {
      console.error('The workbook could not be joined:', error)
      beginAlone()
    }
  }

  // Whoever asks for it waits for it.
  const saveDocument: typeof session.saveDocument = (reason) => {
    isUrgent = reason === 'manual'
    return session.saveDocument(reason).finally(() => (isUrgent = false))
  }

  pivots.follow()
  if (changes.length > 0) receive(changes)
  if (isKept) {
    session.persistence.markDirty()
    session.persistence.markKept(true)
  }

  return {
    id,
    workbook,
    calculation,
    ...look,
    isReadOnly,
    sheetId,
    sheet,
    selection,
    shared,
    history,
    session: { ...session, saveDocument },
    isStored,
    change,
    onProtected,
    join: () => (joining ??= join()),
    start() {
      const leave = session.start()
      return () => {
        isUrgent = true
        leave()
      }
    },
    returnTo: (next) => void change(earlierVersion, openDifferences(workbook, next), true),
    setName: (next) => (name = next),
    setCustoms: (next) =>
      look.setCustoms(next, () => {
        if (!keptRegion) calculation.begin()
        pivots.follow()
      }),
  }
}
