/*
 * Shows a button that opens a menu of the entries handed in and looks busy while an export runs;
 * the exporting itself is left to those entries.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import type { MenuEntry } from '~/shared/ui/menuEntries'

export function ExportButton({ entries, isExporting }: { entries: MenuEntry[]; isExporting: boolean }) {
  const { t } = useTranslation('editor')
  return (
    <DropdownMenu
      align="end"
      entries={entries}
      trigger={<Button loading={isExporting}>{t('canvasStyleEditor.export', 'Export')}</Button>}
    />
  )
}
