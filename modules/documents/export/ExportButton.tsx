import { Download, Printer } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useExport } from './useExport'

/** The document as a file, from the top bar. */
export function ExportButton() {
  const { t } = useTranslation('editor')
  const { forms, print } = useExport()
  const preview = { label: t('menu.printPreview', 'Print Preview'), icon: Printer, onSelect: () => void print(true) }
  return (
    <DropdownMenu
      align="end"
      entries={[...forms, 'line', preview]}
      trigger={<IconButton icon={Download} label={t('ribbon.section.export', 'Export')} />}
    />
  )
}
