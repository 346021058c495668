/*
 * Draws the bar of tools for a sheet on a phone: the current sheet's name, the tools, more for the
 * cells, and the assistant. Buttons with a menu put its title and entries into one shared state,
 * from which a single MenuSheet is drawn, so at most one is open at a time. In a read-only book,
 * only switching sheets and the assistant remain.
 */
import { ChevronUp, type LucideIcon, Plus, Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useCellActions } from '~/modules/sheets/menus/useCellActions'
import { addSheet } from '~/modules/sheets/commands/sheets'
import { nameOf } from '~/modules/sheets/model/openSheet'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useHiddenEntry } from '~/modules/sheets/tabs/useHiddenEntry'
import { useOpenSheet } from '~/modules/sheets/tabs/useOpenSheet'
import { useSheetsInTabs } from '~/modules/sheets/tabs/useSheetsInTabs'
import { useTools } from '~/modules/sheets/toolbar/useTools'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { isItem, type MenuEntry } from '~/shared/ui/menuEntries'
import { MenuSheet } from '~/shared/ui/MenuSheet'
import { keepFocus } from '~/shared/writing/keepFocus'

/**
 * Without `active`, the button has no aria-pressed and is a plain button to screen readers; false
 * makes it a toggle that is off. The label is its only name, as the icon is hidden from them.
 */
type ButtonProps = { icon: LucideIcon; label: string; active?: boolean; disabled?: boolean; onClick?: () => void }

/** Large enough for a finger. The press leaves the focus in the cell, so the keyboard stays. */
function MobileToolbarButton({ icon: Icon, label, active, disabled, onClick }: ButtonProps) {
  return (
    <button
      type="button"
      aria-label={label}
      aria-pressed={active}
      disabled={disabled}
      onClick={onClick}
      {...keepFocus}
      className="flex size-11 shrink-0 items-center justify-center rounded-md text-muted-foreground disabled:opacity-50 aria-pressed:bg-primary-soft aria-pressed:text-primary-text"
    >
      <Icon size={18} aria-hidden />
    </button>
  )
}

type Shown = { title: string; entries: MenuEntry[] }

/** The sheets behind one button, and the tools: at the foot, or on the keyboard. */
export function PhoneTools() {
  const { t } = useTranslation('sheets')
  const { book, side } = useSheetEditor()
  const current = useObservable(book.sheetId)
  const open = useOpenSheet()
  // Goes by position alone: whatever `useTools` gives first ends up last, so a, b, c are shown as
  // b, c, a. An empty list stays empty.
  const [font, ...others] = useTools()
  // What is used most has to be reached without scrolling.
  const tools = font ? [...others, font] : others
  // A function, so the entries are made when the button is pressed and not at each drawing.
  const { entries: cellEntries } = useCellActions()
  // Holds the entries as they were at the press; undefined means that no menu is open.
  const [menu, setMenu] = useState<Shown>()
  const sheets = useSheetsInTabs()
  const hiddenEntry = useHiddenEntry()
  // Where the book is read-only, the last two entries are false, which a menu entry may be.
  const sheetEntries: MenuEntry[] = [
    ...sheets.map((sheet) => ({
      label: nameOf(sheet),
      disabled: sheet.id === current,
      onSelect: () => open(sheet.id),
    })),
    'line',
    !book.isReadOnly && hiddenEntry(),
    !book.isReadOnly && {
      label: t('addSheet', 'Add sheet'),
      icon: Plus,
      // Counts hidden sheets too: with two in sight and one hidden, the new one is number 4.
      onSelect: () => addSheet(book, t('newSheet', 'Sheet {{number}}', { number: book.workbook.order().length + 1 })),
    },
  ]
  return (
    <div
      role="toolbar"
      aria-label={t('tools', 'Tools')}
      className="flex h-12 shrink-0 items-center gap-0.5 overflow-x-auto border-t bg-background px-1 [scrollbar-width:none]"
    >
      <button
        type="button"
        onClick={() => setMenu({ title: t('sheets', 'Sheets'), entries: sheetEntries })}
        className="flex h-11 max-w-36 shrink-0 items-center gap-1 px-3 text-sm font-medium text-primary-text"
      >
        <span className="truncate">{nameOf(book.sheet())}</span>
        <ChevronUp size={14} aria-hidden className="shrink-0" />
      </button>
      {!book.isReadOnly &&
        tools.map(({ id, drawn, entry }) => {
          // A button here needs an icon and a label. Tools that lack them, such as those that
          // aren't plain items, are shown as the toolbar draws them.
          if (!isItem(entry) || !entry.icon) return <span key={id}>{drawn}</span>
          const { icon, label, checked, disabled, entries, onSelect } = entry
          // A tool with entries opens them in the shared menu, and its own `onSelect` isn't
          // called.
          const press = entries ? () => setMenu({ title: label, entries }) : onSelect
          return (
            <MobileToolbarButton
              key={id}
              icon={icon}
              label={label}
              active={checked}
              disabled={disabled}
              onClick={press}
            />
          )
        })}
      {!book.isReadOnly && (
        <MobileToolbarButton
          icon={ChevronUp}
          label={t('cellMenu', 'More for these cells')}
          onClick={() => setMenu({ title: t('cellMenu', 'More for these cells'), entries: cellEntries() })}
        />
      )}
      <MobileToolbarButton
        icon={Sparkles}
        label={t('assistant.title', 'Ask AI')}
        onClick={() => side.set({ kind: 'assistant' })}
      />
      {menu && <MenuSheet {...menu} onClose={() => setMenu(undefined)} />}
    </div>
  )
}
