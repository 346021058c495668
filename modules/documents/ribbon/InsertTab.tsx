import { useTranslation } from 'react-i18next'
import { RibbonGroup } from './RibbonGroup'
import { TableSizePicker } from './TableSizePicker'

/** What comes into the text beside its words. */
export function InsertTab() {
  const { t } = useTranslation('editor')
  return (
    <RibbonGroup label={t('ribbon.section.tables', 'Tables')} last>
      <TableSizePicker />
    </RibbonGroup>
  )
}
