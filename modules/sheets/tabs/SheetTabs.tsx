/*
 * Draws the row of sheet tabs, with a button that adds a sheet and a menu on the current tab.
 * Which sheet is open lives in book.sheetId: a click hands the id to the function from
 * useOpenSheet, and the change there draws the row again. Which sheet is being renamed lives here,
 * and both a double click and the menu set it, whereupon a text field takes the place of that tab
 * until it is done. In a read-only book the adding, the menu and the renaming fall away and only
 * switching is left.
 */
import { ChevronDown, EyeOff, Lock, Plus } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { addSheet, renameSheet } from '~/modules/sheets/commands/sheets'
import { nameOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable, usePart } from '~/shared/editor/observable'
import { classes } from '~/shared/ui/classes'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'
import { useOpenSheet } from './useOpenSheet'
import { useSheetEntries } from './useSheetEntries'
import { useSheetsInTabs } from './useSheetsInTabs'

/**
 * The field that stands in for a tab while its sheet is renamed. It holds the typed text itself
 * and writes to the book through renameSheet, and onDone tells the row to draw the tab again.
 */
function NameField({ sheet, onDone }: { sheet: OpenSheet; onDone: () => void }) {
  const { t } = useTranslation('sheets')
  const { book, focusGrid } = useSheetEditor()
  // The name is taken once, at the start, so a change from elsewhere does not overwrite what is
  // being typed.
  const [name, setName] = useState(nameOf(sheet))
  const press = (event: KeyboardEvent) => {
    // While an input method is composing, Enter picks a word and must not end the field. Other
    // keys go on to the input as usual.
    if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return
    if (event.key === 'Enter') renameSheet(book, sheet, name)
    onDone()
    focusGrid()
  }
  // The field grows with its text but keeps a least width: a name of two letters gets 6ch, one of
  // ten gets 12ch.
  return (
    <input
      autoFocus
      aria-label={t('sheetName', 'Name of the sheet')}
      value={name}
      maxLength={100}
      onFocus={({ target }) => target.select()}
      onChange={({ target }) => setName(target.value)}
      onKeyDown={press}
      onBlur={() => {
        // Leaving the field by a click elsewhere keeps the typed name as well, without calling the
        // focus back to the grid.
        renameSheet(book, sheet, name)
        onDone()
      }}
      style={{ width: `${Math.max(6, name.length + 2)}ch` }}
      className="mx-2 h-6 rounded-xs border border-primary bg-card px-1 text-sm outline-none pointer-coarse:text-lg"
    />
  )
}

/** The sheets of the workbook, at its foot. */
export function SheetTabs() {
  const { t } = useTranslation('sheets')
  const { book, focusGrid } = useSheetEditor()
  // The subscription marks another tab as current as soon as the open sheet changes, wherever that
  // came from.
  const current = useObservable(book.sheetId)
  // Drawn again only where names, order or protection are others.
  usePart(book.changed, () =>
    book.workbook
      .order()
      .reduce(
        (sign, sheet) =>
          `${sign}${sheet.id}${nameOf(sheet)}${Boolean(sheet.settings.get('isProtected'))}${Boolean(sheet.settings.get('isHidden'))} `,
        '',
      ),
  )
  const open = useOpenSheet()
  // The id of the sheet whose name is being written, or undefined while none is.
  const [renamed, setRenamed] = useState<string>()
  // The menu gets the same setter that a double click uses, so both ways lead to the one field.
  const entriesOf = useSheetEntries(setRenamed)
  const sheets = useSheetsInTabs()
  // A double click has to ask about protection itself. In the menu the entries of a protected
  // sheet are locked by useSheetEntries.
  const canRename = (sheet: OpenSheet) => !book.isReadOnly && !sheet.settings.get('isProtected')
  return (
    <div className="flex min-w-0 flex-1 items-stretch">
      {!book.isReadOnly && (
        <span className="flex w-13 shrink-0 items-center justify-center">
          <IconButton
            size="sm"
            icon={Plus}
            tooltipSide="top"
            label={t('addSheet', 'Add sheet')}
            onClick={() => {
              // Hidden sheets are counted too: with two tabs and one hidden sheet the new one is
              // called Sheet 4.
              addSheet(book, t('newSheet', 'Sheet {{number}}', { number: book.workbook.order().length + 1 }))
              focusGrid()
            }}
          />
        </span>
      )}
      {/* The menu between the tabs is none of them. */}
      <div
        role="tablist"
        aria-label={t('sheets', 'Sheets')}
        aria-owns={sheets.flatMap(({ id }) => (id === renamed ? [] : `tab-${id}`)).join(' ')}
      />
      <div className="flex min-w-0 overflow-x-auto [scrollbar-width:none]">
        {sheets.map((sheet) => {
          const isCurrent = sheet.id === current
          // A sheet under its new name has no element with a tab id, which is why aria-owns above
          // leaves it out.
          if (renamed === sheet.id)
            return (
              <span key={sheet.id} className="flex shrink-0 items-center">
                <NameField sheet={sheet} onDone={() => setRenamed(undefined)} />
              </span>
            )
          // The tab and its menu button lie side by side in a span, since a button may not hold
          // another one. On a double click the first click has already opened the sheet, and the
          // second finds it open and does nothing more, so the name field appears on the current
          // sheet.
          return (
            <span
              key={sheet.id}
              className={classes(
                'flex shrink-0 items-center border-t-2 border-transparent text-sm',
                isCurrent
                  ? 'border-primary bg-card font-medium text-primary-text'
                  : 'text-muted-foreground hover:text-foreground',
              )}
            >
              <button
                type="button"
                id={`tab-${sheet.id}`}
                role="tab"
                aria-selected={isCurrent}
                // A formula that is being written may go on on another sheet.
                {...keepFocus}
                onClick={() => open(sheet.id)}
                onDoubleClick={() => canRename(sheet) && setRenamed(sheet.id)}
                className={classes(
                  'flex h-full items-center gap-1.5 ps-4',
                  isCurrent && !book.isReadOnly ? 'pe-1' : 'pe-4',
                )}
              >
                {sheet.settings.get('isProtected') === true && (
                  <Lock size={12} aria-label={t('isProtected', 'Protected')} className="shrink-0" />
                )}
                {sheet.settings.get('isHidden') === true && (
                  <EyeOff size={12} aria-label={t('isHidden', 'Hidden')} className="shrink-0" />
                )}
                {nameOf(sheet)}
              </button>
              {isCurrent && !book.isReadOnly && (
                <DropdownMenu
                  side="top"
                  align="start"
                  entries={entriesOf(sheet)}
                  trigger={
                    <button
                      type="button"
                      aria-label={t('sheetMenu', 'More for {{name}}', { name: nameOf(sheet) })}
                      className="flex h-full items-center ps-1 pe-3"
                    >
                      <ChevronDown size={14} aria-hidden />
                    </button>
                  }
                />
              )}
            </span>
          )
        })}
      </div>
    </div>
  )
}
