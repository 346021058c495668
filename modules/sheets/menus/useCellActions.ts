/*
 * Builds the menu for the chosen cells and the copy and paste actions behind it. entries() reads
 * the choice, the active cell and the state of the sheet anew at each call, then puts together
 * groups that depend on them. Copy and paste hand the sheet's clipboard small objects shaped like
 * the data of a browser event, as a menu has no such event to offer.
 */
import {
  Clipboard as ClipboardIcon,
  ClipboardType,
  Combine,
  Copy,
  Eraser,
  ExternalLink,
  Palette,
  Plus,
  Scissors,
  Sparkles,
} from 'lucide-react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { clearCells } from '~/modules/sheets/commands/cells'
import { toggleMerge } from '~/modules/sheets/commands/merging'
import { linkOf } from '~/modules/sheets/grid/cellLook'
import { openLink } from '~/modules/sheets/links/openLink'
import { MAX_COLS, MAX_ROWS } from '~/modules/sheets/model/address'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { copyFormattedText } from '~/packages/core/clipboard/copyTextToClipboard'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isItem, type MenuEntry } from '~/shared/ui/menuEntries'
import { readClipboardContent } from '~/shared/writing/readClipboard'
import { useLineEntries } from './useLineEntries'

/** What can be done with the chosen cells, rows or columns. */
export function useCellActions() {
  const { t } = useTranslation('sheets')
  const { book, clipboard, dialog, focusGrid } = useSheetEditor()
  const linesOf = useLineEntries()

  const copy = (isCut: boolean) => {
    const data: { [type: string]: string } = {}
    // The clipboard must write into data before this call returns, as the next line already reads
    // it.
    clipboard.copy({ setData: (type, content) => void (data[type] = content) }, isCut)
    void copyFormattedText(data['text/html'] ?? '', data['text/plain'] ?? '')
  }
  const paste = async (isValuesOnly: boolean) => {
    const { html = '', text = '' } = await readClipboardContent()
    // Any type other than text/html is answered with the plain text.
    clipboard.paste({ getData: (type) => (type === 'text/html' ? html : text) }, isValuesOnly)
    focusGrid()
  }

  /** A protected sheet says why its entries rest, and leaves the menu open. */
  const locked = (entries: MenuEntry[]): MenuEntry[] =>
    entries.map((entry) =>
      isItem(entry)
        ? {
            ...entry,
            entries: entry.entries && locked(entry.entries),
            isLocked: !entry.entries,
            staysOpen: !entry.entries,
            onSelect: book.onProtected.get(),
          }
        : entry,
    )

  function entries(): MenuEntry[] {
    const area = chosenArea(book)
    // A choice counts as whole columns only if it runs from the first row to the last possible
    // one. With the whole sheet chosen, both this and isWholeRow are true.
    const isWholeCol = area.startRow === 0 && area.endRow === MAX_ROWS - 1
    const isWholeRow = area.startCol === 0 && area.endCol === MAX_COLS - 1
    const copying = { label: t('copy', 'Copy'), icon: Copy, shortcut: '⌘C', onSelect: () => copy(false) }
    const asking = {
      label: t('assistant.summarise', 'Summarize with AI'),
      icon: Sparkles,
      // The assistant is loaded only when chosen. The cells are described after that, so the
      // choice at that moment counts.
      onSelect: () =>
        void Promise.all([
          import('~/modules/sheets/assistant/askAboutSheet'),
          import('~/modules/sheets/assistant/sheetContext'),
        ]).then(([{ summarizeSheetData }, { describeCells }]) => summarizeSheetData(describeCells(book))),
    }
    // The link is that of the active cell, even if the chosen area is larger.
    const link = linkOf(book, book.sheet(), book.selection.get().active.row, book.selection.get().active.col)
    const following: MenuEntry[] = link
      ? [{ label: t('openLink', 'Open link'), icon: ExternalLink, onSelect: () => openLink(book, link) }, 'line']
      : []
    // Who may only read gets no entry that changes cells, not even a locked one.
    if (book.isReadOnly) return [...following, copying, asking]
    // Used when neither or both of the whole-line tests hold. With the whole sheet chosen, the
    // entries for rows and columns both become false and drop out.
    const ofCells: MenuEntry[] = [
      !isWholeCol && { label: t('rows', 'Rows'), icon: Plus, entries: linesOf('rows') },
      !isWholeRow && { label: t('cols', 'Columns'), icon: Plus, entries: linesOf('cols') },
      { label: t('merge', 'Merge or unmerge cells'), icon: Combine, onSelect: () => toggleMerge(book, area) },
      { label: t('rules', 'Color by rule…'), icon: Palette, onSelect: () => dialog.set({ kind: 'rules' }) },
      'line',
      {
        label: t('clear', 'Clear content'),
        icon: Eraser,
        shortcut: 'Del',
        // The area is the one from when the menu was built, not from the click.
        onSelect: () => clearCells(book, area),
      },
    ]
    const changing: MenuEntry[] = [
      { label: t('cut', 'Cut'), icon: Scissors, shortcut: '⌘X', onSelect: () => copy(true) },
      { label: t('paste', 'Paste'), icon: ClipboardIcon, shortcut: '⌘V', onSelect: () => void paste(false) },
      {
        label: t('pasteValues', 'Paste values only'),
        icon: ClipboardType,
        shortcut: '⌘⇧V',
        onSelect: () => void paste(true),
      },
      'line',
      ...(isWholeRow && !isWholeCol ? linesOf('rows') : isWholeCol && !isWholeRow ? linesOf('cols') : ofCells),
    ]
    // A sheet made by a pivot is locked like a protected one. Copying, following a link and asking
    // stay open, as only the changing entries pass through locked().
    const isLocked = book.sheet().settings.get('isProtected') === true || book.sheet().settings.has('pivot')
    return [...following, copying, ...(isLocked ? locked(changing) : changing), 'line', asking]
  }
  return { entries, copy, paste }
}
