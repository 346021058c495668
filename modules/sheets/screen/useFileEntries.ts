import { FileInput } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useSheetEditor } from './SheetEditorContext'

/** What the menu of the name offers besides the name itself. */
export function useFileEntries(): MenuEntry[] {
  const { t } = useTranslation('sheets')
  const { dialog, book, isGuest } = useSheetEditor()
  return [
    'line',
    !(book.isReadOnly && isGuest) && {
      label: t('import.entry', 'Import…'),
      icon: FileInput,
      onSelect: () => dialog.set({ kind: 'import' }),
    },
  ]
}
