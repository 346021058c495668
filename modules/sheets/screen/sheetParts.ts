import type { Book } from '~/modules/sheets/book/openBook'
import type { PendingImport } from '~/modules/sheets/files/pendingImport'
import { createObservable, type Observable } from '~/shared/editor/observable'

/** A dialog over the sheet. */
export type SheetDialog =
  | { kind: 'import'; pending?: PendingImport }
  | { kind: 'export' | 'templates' | 'saveTemplate' | 'rules' }

/** What the properties at the end side are about. */
export type Side = { kind: 'chart'; id: string } | { kind: 'pivot' } | { kind: 'assistant' }

/** What is open beside and over the cells. */
export type SheetParts = {
  dialog: Observable<SheetDialog | undefined>
  side: Observable<Side | undefined>
  /** Whether hidden sheets have tabs, too, for the one who asked for them. */
  showsHidden: Observable<boolean>
  /** While a range is chosen on the sheet for what is open beside it. */
  isPicking: Observable<boolean>
  /** The part of the grid that lies over its cells and scrolls with them. */
  overlay: Observable<HTMLElement | undefined>
}

export function createSheetParts(book: Pick<Book, 'selection' | 'sheetId'>): SheetParts {
  const side = createObservable<Side | undefined>(undefined)
  const isPicking = createObservable(false)
  const placeNow = () => `${book.sheetId.get()} ${JSON.stringify(book.selection.get().range)}`
  let [place, sheetId] = [placeNow(), book.sheetId.get()]
  const follow = () => {
    const [before, sheetBefore] = [place, sheetId]
    place = placeNow()
    sheetId = book.sheetId.get()
    if (isPicking.get()) return
    // Whoever goes on to a cell is done with the chart.
    if (place !== before && side.get()?.kind === 'chart') side.set(undefined)
    if (sheetId !== sheetBefore && side.get()?.kind === 'pivot') side.set(undefined)
  }
  book.selection.subscribe(follow)
  book.sheetId.subscribe(follow)
  return {
    dialog: createObservable<SheetDialog | undefined>(undefined),
    side,
    isPicking,
    showsHidden: createObservable(false),
    overlay: createObservable<HTMLElement | undefined>(undefined),
  }
}
