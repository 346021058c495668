import { ChevronDown, Download, FileText, Sheet } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = {
  onExportPDF?: () => void
  onExportCSV?: () => void
  disabled?: boolean
  isBusy?: boolean
}

/** What can be taken along of a page of figures. */
export function ExportMenu({ onExportPDF, onExportCSV, disabled, isBusy }: Props) {
  const { t } = useTranslation('insights')
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button icon={Download} trailingIcon={ChevronDown} disabled={disabled} loading={isBusy}>
          {t('analytics.exportMenu.export', 'Export')}
        </Button>
      }
      entries={[
        {
          label: t('analytics.smartReportPDF', 'Smart Report (PDF)'),
          icon: FileText,
          disabled: !onExportPDF,
          onSelect: onExportPDF,
        },
        {
          label: t('analytics.exportMenu.downloadCSV', 'Download CSV'),
          icon: Sheet,
          disabled: !onExportCSV,
          onSelect: onExportCSV,
        },
      ]}
    />
  )
}
