/*
 * Gives a function that builds the menu entry for switching hidden sheets on and off. It reads
 * showsHidden when called, and gives false instead of an entry while no sheet is hidden. The tabs
 * follow the same switch.
 */
import { EyeOff } from 'lucide-react'
import { sheetsInSight } from '~/modules/sheets/model/workbook'
import { useSheetEditor } from '~/modules/sheets/screen/SheetEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'

/** Shows hidden sheets to the person who asks, and to nobody else. */
export function useHiddenEntry(): () => MenuEntry {
  const { t } = useTranslation('sheets')
  const { book, showsHidden } = useSheetEditor()
  return () =>
    sheetsInSight(book.workbook).length < book.workbook.order().length && {
      label: t('showHidden', 'Show hidden sheets'),
      icon: EyeOff,
      checked: showsHidden.get(),
      onSelect: () => showsHidden.set(!showsHidden.get()),
    }
}
