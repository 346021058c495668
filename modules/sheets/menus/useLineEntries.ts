/*
 * Builds the menu for chosen rows or columns. The hook takes the open book and translations from
 * React, then gives back a function that turns a kind into entries. That function reads the
 * selection and the sheet at once, and the handlers keep the places found then, so it has to be
 * called again whenever the selection changes. Changes go out through commands that receive the
 * book.
 */
import { ArrowDownAZ, ArrowDownZA, Eye, EyeOff, Plus, Snowflake, Trash2 } from 'lucide-react'
import { chosenArea } from '~/modules/sheets/book/choose'
import { deleteLines, freeze, hideLines, insertLines, type Kind } from '~/modules/sheets/commands/lines'
import { sortCells } from '~/modules/sheets/dataTools/sortCells'
import { columnLetters } from '~/modules/sheets/model/address'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'

/** What can be done with the rows or the columns that are chosen. */
export function useLineEntries() {
  const { t } = useTranslation('sheets')
  const { book } = useSheetEditor()
  return (kind: Kind): MenuEntry[] => {
    const area = chosenArea(book)
    const isRows = kind === 'rows'
    // Both ends belong to the selection and count from 0: rows 2 to 4 on screen give from 1, to 3
    // and a count of 3.
    const [from, to] = isRows ? [area.startRow, area.endRow] : [area.startCol, area.endCol]
    const count = to - from + 1
    const sheet = book.sheet()
    // Hidden marks are kept by a line's own number, not by its place, so each place must pass
    // through idAt before the lookup.
    const { hidden, idAt } = sheet[kind]
    // A hidden one lies between two that are chosen, or beside the first.
    const near = Array.from({ length: Math.min(count + 2, 2000) }, (_, at) => from - 1 + at).filter(
      (at) => at >= 0 && hidden.has(idAt(at)),
    )
    // A setting that was never written counts as nothing frozen. Both numbers are needed, as
    // freezing takes rows and columns together.
    const frozen = [
      Number(sheet.settings.get('frozenRows') ?? 0),
      Number(sheet.settings.get('frozenCols') ?? 0),
    ] as const
    // The name as seen on screen: a last row of 3 reads "4", a last column of 3 reads "D".
    const place = isRows ? String(to + 1) : columnLetters(to)
    return [
      {
        label: isRows
          ? t('insertAbove', {
              defaultValue_one: 'Insert row above',
              defaultValue_other: 'Insert {{count}} rows above',
              count,
            })
          : t('insertBefore', {
              defaultValue_one: 'Insert column before',
              defaultValue_other: 'Insert {{count}} columns before',
              count,
            }),
        icon: Plus,
        // As many new lines as are chosen, put before the first of them.
        onSelect: () => insertLines(book, kind, from, count),
      },
      {
        label: isRows
          ? t('insertBelow', {
              defaultValue_one: 'Insert row below',
              defaultValue_other: 'Insert {{count}} rows below',
              count,
            })
          : t('insertAfter', {
              defaultValue_one: 'Insert column after',
              defaultValue_other: 'Insert {{count}} columns after',
              count,
            }),
        icon: Plus,
        // Inserting works before a place, so coming after the selection means the place behind its
        // last line.
        onSelect: () => insertLines(book, kind, to + 1, count),
      },
      {
        label: isRows
          ? t('deleteRows', { defaultValue_one: 'Delete row', defaultValue_other: 'Delete {{count}} rows', count })
          : t('deleteCols', {
              defaultValue_one: 'Delete column',
              defaultValue_other: 'Delete {{count}} columns',
              count,
            }),
        icon: Trash2,
        danger: true,
        onSelect: () => deleteLines(book, kind, from, to),
      },
      'line',
      !isRows && {
        label: t('sort.up', 'Smallest or A first'),
        icon: ArrowDownAZ,
        // Offered for columns alone; a false stands in the list where an entry doesn't apply.
        onSelect: () => sortCells(book, true),
      },
      !isRows && {
        label: t('sort.down', 'Largest or Z first'),
        icon: ArrowDownZA,
        onSelect: () => sortCells(book, false),
      },
      'line',
      near.length === 0 && {
        label: isRows
          ? t('hideRows', { defaultValue_one: 'Hide row', defaultValue_other: 'Hide {{count}} rows', count })
          : t('hideCols', { defaultValue_one: 'Hide column', defaultValue_other: 'Hide {{count}} columns', count }),
        icon: EyeOff,
        // Hiding and showing exclude each other: one hidden line in or beside the selection is
        // enough to offer showing instead.
        onSelect: () => hideLines(book, kind, from, to, true),
      },
      near.length > 0 && {
        label: isRows
          ? t('showRows', {
              defaultValue_one: 'Show hidden row',
              defaultValue_other: 'Show {{count}} hidden rows',
              count: near.length,
            })
          : t('showCols', {
              defaultValue_one: 'Show hidden column',
              defaultValue_other: 'Show {{count}} hidden columns',
              count: near.length,
            }),
        icon: Eye,
        // The hidden ones may lie scattered, so each is shown as a range of one line.
        onSelect: () => near.forEach((at) => hideLines(book, kind, at, at, false)),
      },
      {
        label: isRows
          ? t('freezeRows', 'Freeze up to row {{place}}', { place })
          : t('freezeCols', 'Freeze up to column {{place}}', { place }),
        icon: Snowflake,
        // The place of the last line plus one is how many lines are frozen, counted from the
        // sheet's start. The other direction is passed on as it was.
        onSelect: () => (isRows ? freeze(book, to + 1, frozen[1]) : freeze(book, frozen[0], to + 1)),
      },
    ]
  }
}
