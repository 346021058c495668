/*
 * Builds the entries of the menu that belongs to one sheet, from the state of the book at the
 * moment the returned function is called. Entries that change what the sheet is or shows are
 * gathered apart, so that protection can lock them together, while copying, moving and protection
 * itself stay outside that group. Flags are written through book.change, and the larger steps go
 * to the sheet commands.
 */
import {
  ArrowLeft,
  ArrowRight,
  Copy,
  Eye,
  EyeOff,
  Grid2x2,
  Lock,
  LockOpen,
  Pencil,
  SquareFunction,
  TableProperties,
  Trash2,
} from 'lucide-react'
import { deleteSheet, duplicateSheet, hideSheet, moveSheet } from '~/modules/sheets/commands/sheets'
import { nameOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { keyIn, sheetsInSight } from '~/modules/sheets/model/workbook'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { isItem, type MenuEntry } from '~/shared/ui/menuEntries'
import { useHiddenEntry } from './useHiddenEntry'
import { useSheetsInTabs } from './useSheetsInTabs'

/**
 * The name of the step under which changes to what a sheet shows are handed to book.change.
 */
const display = text('sheets:step.display', 'Display')

/** The menu of a sheet. */
export function useSheetEntries(rename: (id: string) => void) {
  const { t } = useTranslation('sheets')
  const { book, isGuest } = useSheetEditor()
  const tabs = useSheetsInTabs()
  const hiddenEntry = useHiddenEntry()
  return (sheet: OpenSheet): MenuEntry[] => {
    // Three lists are in play: all sheets, those not hidden, and those with a tab.
    const [all, inSight] = [book.workbook.order(), sheetsInSight(book.workbook)]
    // The place counts tabs, but moveSheet gets a place among all sheets. With A, a hidden H and
    // B, moving A to the right aims at tab 1, which is B and stands at 2 in the whole order.
    const place = tabs.indexOf(sheet)
    // Hidden ones between two tabs stay behind the one that moves.
    const moveTo = (tab: number) => moveSheet(book, sheet, all.indexOf(tabs[tab] ?? sheet))
    const isHidden = sheet.settings.get('isHidden') === true
    const { settings } = sheet
    const isProtected = settings.get('isProtected') === true
    // A flag is stored as true or cleared with null, and false is never written here.
    const turn = (name: string, isOn: boolean) => book.change(display, [['settings', keyIn(sheet, name), isOn || null]])
    // Tells whether a flag is set. For the flags that hide something the tick is therefore its
    // opposite.
    const shown = (name: string) => settings.get(name) === true
    // Hiding and deleting are offered only while another sheet stays in sight, or for a sheet that
    // is hidden already. The last visible one gets neither.
    const changing: MenuEntry[] = [
      { label: t('common:rename', 'Rename'), icon: Pencil, onSelect: () => rename(sheet.id) },
      {
        label: t('hideLines', 'Gridlines'),
        icon: Grid2x2,
        checked: !shown('hidesGridlines'),
        onSelect: () => turn('hidesGridlines', !shown('hidesGridlines')),
      },
      {
        label: t('hideHeadings', 'Row and column headings'),
        icon: TableProperties,
        checked: !shown('hidesHeadings'),
        onSelect: () => turn('hidesHeadings', !shown('hidesHeadings')),
      },
      {
        label: t('showFormulas', 'Show formulas'),
        icon: SquareFunction,
        checked: shown('showsFormulas'),
        onSelect: () => turn('showsFormulas', !shown('showsFormulas')),
      },
      (isHidden || inSight.length > 1) && {
        label: isHidden ? t('showSheet', 'Show to everybody') : t('hideSheet', 'Hide sheet'),
        icon: isHidden ? Eye : EyeOff,
        onSelect: () => hideSheet(book, sheet, !isHidden),
      },
      'line',
      (isHidden || inSight.length > 1) && {
        label: t('common:delete', 'Delete'),
        icon: Trash2,
        danger: true,
        onSelect: () => deleteSheet(book, sheet),
      },
    ]
    // Locked entries keep their place and label but lose their tick, and choosing one runs the
    // book's own answer to a protected sheet. Lines and left-out entries pass through unchanged.
    const locked = (entry: MenuEntry): MenuEntry =>
      isItem(entry)
        ? { ...entry, checked: undefined, isLocked: true, staysOpen: true, onSelect: book.onProtected.get() }
        : entry
    // The first tab gets no move to the left and the last none to the right.
    return [
      {
        label: t('duplicate', 'Duplicate'),
        icon: Copy,
        onSelect: () => duplicateSheet(book, sheet, t('sheetCopy', '{{name}}, copy', { name: nameOf(sheet) })),
      },
      place > 0 && {
        label: t('moveLeft', 'Move to the left'),
        icon: ArrowLeft,
        onSelect: () => moveTo(place - 1),
      },
      place < tabs.length - 1 && {
        label: t('moveRight', 'Move to the right'),
        icon: ArrowRight,
        onSelect: () => moveTo(place + 1),
      },
      // Guests were let in to write, not to decide who else may.
      !isGuest && {
        label: isProtected ? t('unprotect', 'Switch protection off') : t('protect', 'Protect sheet'),
        icon: isProtected ? LockOpen : Lock,
        onSelect: () =>
          book.change(text('sheets:step.protect', 'Protection'), [
            ['settings', keyIn(sheet, 'isProtected'), !isProtected || null],
          ]),
      },
      hiddenEntry(),
      'line',
      ...(isProtected ? changing.map(locked) : changing),
    ]
  }
}
