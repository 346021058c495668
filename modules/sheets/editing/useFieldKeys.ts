/*
 * Turns key presses into actions on the workbook, for the grid and for the text that is written in
 * a cell. While something is edited, a press goes to write alone; otherwise walk tries it first
 * and command takes what walk leaves. Each of the three answers whether it took the key, and only
 * then is the press kept from the browser and from outer elements. The book, the edit and the
 * state of the suggestions come from the editor's context, so the hook holds no state of its own.
 */
import type { KeyboardEvent } from 'react'
import {
  choose,
  chosenArea,
  extendTo,
  goTo,
  move,
  tableAround,
  usedRange,
  wholeSheet,
} from '~/modules/sheets/book/choose'
import { fillFrom } from '~/modules/sheets/commands/blocks'
import { clearCells } from '~/modules/sheets/commands/cells'
import { useFormatActions } from '~/modules/sheets/toolbar/useFormatActions'
import { MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { isShortcut } from '~/shared/ui/shortcut'
import type { Field } from './edited'
import { suggestionsAt, takeSuggestion } from './suggestions'

const arrows: { [key: string]: { rows: number; cols: number } | undefined } = {
  ArrowUp: { rows: -1, cols: 0 },
  ArrowDown: { rows: 1, cols: 0 },
  ArrowLeft: { rows: 0, cols: -1 },
  ArrowRight: { rows: 0, cols: 1 },
}

type Press = KeyboardEvent<HTMLElement>
/**
 * Ctrl and the command key count as the same here, on each platform.
 */
const isCommand = ({ ctrlKey, metaKey }: Press) => ctrlKey || metaKey

/** An arrow as it points on the sheet: in languages that run the other way, so do its columns. */
function wayOf(press: Press) {
  const way = arrows[press.key]
  // Up and down have 0 columns, so the computed style is read only for left and right.
  const isMirrored = way?.cols && getComputedStyle(press.currentTarget).direction === 'rtl'
  return way && isMirrored ? { rows: 0, cols: -way.cols } : way
}

/** The keys of the grid and of its editor: one or the other, as both have the same focus. */
export function useFieldKeys(field: Field) {
  const { book, editing, clipboard, search, help, proposals } = useSheetEditor()
  const { toggle } = useFormatActions()

  // The order matters: open suggestions come first, then a line break, then the keys that end the
  // edit, then styles, and arrows last. False leaves the key to the text field, which then types
  // or moves its caret.
  function write(press: Press): boolean {
    const now = editing.edited.get()
    if (!now) return false
    // A closed list counts as empty, so Enter, Tab, Escape and the arrows get their plain meaning
    // back.
    const { entries } = help.get().isClosed ? { entries: [] } : suggestionsAt(now.text, now.caret)
    const { highlighted } = help.get()
    if (entries.length > 0) {
      const step = press.key === 'ArrowDown' ? 1 : press.key === 'ArrowUp' ? -1 : 0
      if (step !== 0) {
        // The highlight starts at -1, for none. Down leads from there to 0, and the bounds hold it
        // within the list: with three entries, down from 2 stays at 2.
        help.set({ highlighted: Math.min(entries.length - 1, Math.max(0, highlighted + step)) })
        return true
      }
      // With nothing highlighted, Enter and Tab take the first entry.
      const chosen = entries[Math.max(0, highlighted)]
      if ((press.key === 'Enter' || press.key === 'Tab') && chosen) {
        editing.replace(...takeSuggestion(now.text, now.caret, chosen))
        help.set({ highlighted: -1 })
        return true
      }
      if (press.key === 'Escape') {
        // The first Escape only closes the list. The next finds no entries and gets through to
        // cancel the edit.
        help.set({ highlighted: -1, isClosed: true })
        return true
      }
    }
    // Has to stand before the plain Enter below, which would commit the cell instead of breaking
    // the line.
    if (press.key === 'Enter' && (press.altKey || isCommand(press))) {
      const target = editing.fields[field]
      // The break takes the place of what is selected: in "abcd" with 1 to 3 selected, "a", a
      // break and "d" remain, with the caret at 2. Without a field for this hook the caret of the
      // edit serves as both ends.
      const [start, end] = [target?.selectionStart ?? now.caret, target?.selectionEnd ?? now.caret]
      editing.replace(`${now.text.slice(0, start)}\n${now.text.slice(end)}`, start + 1)
      requestAnimationFrame(() => target?.scrollTo(0, target.scrollHeight))
      return true
    }
    if (press.key === 'Enter') editing.commit({ rows: press.shiftKey ? -1 : 1, cols: 0 })
    else if (press.key === 'Tab') editing.commit({ rows: 0, cols: press.shiftKey ? -1 : 1 })
    else if (press.key === 'Escape') editing.cancel()
    else if (isShortcut(press, '⌘B')) editing.styleText(({ bold }) => ({ bold: !bold }))
    else if (isShortcut(press, '⌘I')) editing.styleText(({ italic }) => ({ italic: !italic }))
    else if (isShortcut(press, '⌘U')) editing.styleText(({ underline }) => ({ underline: !underline }))
    else {
      const way = wayOf(press)
      // In an edit that was not begun by typing, arrows move the caret within the text, so they
      // are left to the browser.
      if (!way || !now.isTyped || isCommand(press)) return false
      // What was begun by typing is done with the next arrow; in a formula that chooses a cell where one can stand.
      if (now.text.startsWith('=')) return editing.pointOn(way, press.shiftKey)
      // In the formula bar, and with Shift, arrows also stay with the text.
      if (now.field !== 'cell' || press.shiftKey) return false
      editing.commit(way)
    }
    return true
  }

  // Moves on the grid while nothing is edited. Proposals get Tab and Escape first. If there is
  // none to dismiss, Escape falls through to command.
  function walk(press: Press): boolean {
    const way = wayOf(press)
    // Without a head of its own, the selection is stretched from the active cell.
    const { active, head = active } = book.selection.get()
    const { shiftKey } = press
    // With Shift the head moves and the selection is extended; without it the step is counted from
    // the active cell. Page down from row 5 asks for row 25.
    const go = shiftKey ? extendTo : goTo
    const from = shiftKey ? head : active
    if (press.key === 'Tab' && !shiftKey && proposals.take()) return true
    if (press.key === 'Escape' && proposals.dismiss()) return true
    if (way) move(book, { ...way, isJump: isCommand(press), isExtending: shiftKey })
    else if (press.key === 'Enter') editing.commit({ rows: shiftKey ? -1 : 1, cols: 0 })
    else if (press.key === 'Tab') editing.commit({ rows: 0, cols: shiftKey ? -1 : 1 })
    else if (press.key === 'PageDown' || press.key === 'PageUp')
      go(book, { ...from, row: from.row + (press.key === 'PageDown' ? 20 : -20) })
    else if (press.key === 'Home') go(book, { row: isCommand(press) ? 0 : from.row, col: 0 })
    else if (press.key === 'End') {
      // End goes to the last used column of the same row, and with Ctrl or the command key to the
      // last used row as well.
      const { maxRow, maxCol } = usedRange(book.sheet())
      go(book, { row: isCommand(press) ? maxRow : from.row, col: maxCol })
    } else return false
    return true
  }

  function command(press: Press): boolean {
    const area = chosenArea(book)
    const { active } = book.selection.get()
    const pressed = (keys: string) => isShortcut(press, keys)
    // Filling down or to the right needs more than one row or column. Over rows 2 to 5, row 2 is
    // the source. With a single row nothing matches, and the key is left alone.
    if (pressed('⌘Z')) book.history.undo()
    else if (pressed('⌘⇧Z') || pressed('⌘Y')) book.history.redo()
    else if (pressed('⌘B')) toggle('bold')
    else if (pressed('⌘I')) toggle('italic')
    else if (pressed('⌘U')) toggle('underline')
    else if (pressed('⌘F')) search.set(search.get() ?? { wanted: '', hits: [], current: 0 })
    else if (pressed('⌘D') && area.endRow > area.startRow)
      fillFrom(book, { ...area, endRow: area.startRow }, area, true)
    else if (pressed('⌘R') && area.endCol > area.startCol)
      fillFrom(book, { ...area, endCol: area.startCol }, area, true)
    else if (pressed('⌘A')) {
      const table = tableAround(book.sheet(), active)
      const isChosen = table.startRow === area.startRow && table.endRow === area.endRow && table.endCol === area.endCol
      // A table of one cell is no useful choice, so the whole sheet is taken at once.
      choose(
        book,
        isChosen || (table.startRow === table.endRow && table.startCol === table.endCol) ? wholeSheet : table,
      )
    } else if (press.key === ' ' && press.shiftKey) choose(book, { ...area, startCol: 0, endCol: MAX_COLS - 1 })
    else if (press.key === ' ' && press.ctrlKey) choose(book, { ...area, startRow: 0, endRow: MAX_ROWS - 1 })
    else if (press.key === 'F2') editing.begin()
    else if (press.key === 'Delete' || press.key === 'Backspace') clearCells(book, area)
    else if (press.key === 'Escape') {
      // Reached only when no proposal was dismissed by the same key.
      clipboard.forget()
      search.set(undefined)
    } else return false
    return true
  }

  return (press: Press) => {
    // While an input method puts a word together, all keys are its own.
    if (press.nativeEvent.isComposing || press.keyCode === 229) return
    // The edit is asked for at the time of the press, not when the hook ran, so a handler from an
    // earlier render still picks the right branch.
    const isTaken = editing.edited.get() ? write(press) : walk(press) || command(press)
    if (!isTaken) return
    press.preventDefault()
    press.stopPropagation()
  }
}
