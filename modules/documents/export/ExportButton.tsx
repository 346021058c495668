import { Download } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { useExport } from './useExport'

/** The document as a file, from the top bar. */
export function ExportButton() {
  const { t } = useTranslation('editor')
  const { forms } = useExport()
  return (
    <DropdownMenu
      align="end"
      entries={forms}
      trigger={<IconButton icon={Download} label={t('ribbon.section.export', 'Export')} />}
    />
  )
}
