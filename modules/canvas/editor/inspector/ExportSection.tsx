import { Download } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useExportSelection } from '~/modules/canvas/editor/useExportSelection'
import { Button } from '~/shared/ui/Button'
import { InspectorSection } from './InspectorSection'

export function ExportSection() {
  const { t } = useTranslation('editor')
  const { offersExport, onExportSelection, isExporting } = useExportSelection()
  if (!offersExport) return null
  return (
    <InspectorSection title={t('export.title', 'Export')}>
      <Button size="sm" variant="soft" icon={Download} loading={isExporting} onClick={onExportSelection}>
        {t('export.picture', 'Export as PNG')}
      </Button>
    </InspectorSection>
  )
}
