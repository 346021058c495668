/*
 * Shows the address of the selection in a text box and moves the selection to what is typed there.
 * While `typed` is undefined the box follows the book; focusing copies the address into `typed`,
 * which then holds the draft. Enter and leaving the box both lead to `go`, which ends the draft
 * before it moves anywhere.
 */
import { type KeyboardEvent, useState } from 'react'
import { extendTo, goTo } from '~/modules/sheets/book/choose'
import {
  boundsOf,
  cellKey,
  isInGrid,
  MAX_COLS,
  MAX_ROWS,
  parseCellKey,
  rangeName,
} from '~/modules/sheets/model/address'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'

/** Where one is, and the way to any other cell. */
export function CellReferenceBox() {
  const { t } = useTranslation('sheets')
  const { book, focusGrid } = useSheetEditor()
  const { active, range } = useObservable(book.selection)
  const area = boundsOf(range)
  // A range that reaches the last row or column, such as a whole column, is named by its active
  // cell alone.
  const isWhole = area.endRow === MAX_ROWS - 1 || area.endCol === MAX_COLS - 1
  const address = isWhole ? cellKey(active.row, active.col) : rangeName(area)
  const [typed, setTyped] = useState<string>()

  const go = () => {
    // "b2: c5" gives B2 and C5; "b2" alone leaves `to` undefined.
    const [from, to] = (typed ?? '')
      .toUpperCase()
      .split(':')
      .map((key) => parseCellKey(key.trim()))
    setTyped(undefined)
    // An unchanged address leads nowhere, so visiting the box leaves the selection as it is. An
    // end outside the grid is ignored below, and the start alone is chosen.
    if (!from || !isInGrid(from) || typed === address) return
    goTo(book, from)
    if (to && isInGrid(to)) extendTo(book, to)
  }
  const press = (event: KeyboardEvent<HTMLInputElement>) => {
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    event.preventDefault()
    if (event.key === 'Enter') go()
    else setTyped(undefined)
    focusGrid()
  }
  return (
    <input
      type="text"
      value={typed ?? address}
      onFocus={({ currentTarget }) => {
        setTyped(address)
        // Whoever is typing in a cell by then would be torn away from it.
        requestAnimationFrame(() => document.activeElement === currentTarget && currentTarget.select())
      }}
      onChange={({ target }) => setTyped(target.value)}
      onBlur={() => typed !== undefined && go()}
      onKeyDown={press}
      aria-label={t('formulaBar.cellReferenceAria', 'Cell reference (type A1 and press Enter to navigate)')}
      spellCheck={false}
      autoComplete="off"
      autoCorrect="off"
      autoCapitalize="characters"
      enterKeyHint="go"
      className="h-full w-24 shrink-0 border-e bg-transparent px-4 text-sm font-medium uppercase outline-none focus:bg-primary-soft max-md:w-18 max-md:px-2 pointer-coarse:text-lg"
    />
  )
}
