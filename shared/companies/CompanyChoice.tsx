import { Building2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { useSelectedEntity } from './useSelectedEntity'

/** For the header of a page whose records follow the chosen company. With a single one there is nothing to choose. */
export function CompanyChoice() {
  const { t } = useTranslation('legal')
  const { entities, selectedEntityId, setSelectedEntityId } = useSelectedEntity()
  if (entities.length < 2) return null
  return (
    <DropdownSelect
      icon={Building2}
      label={t('company', 'Entity')}
      options={entities.map(({ id, entity_name }) => ({ value: id, label: entity_name }))}
      value={selectedEntityId}
      onChange={setSelectedEntityId}
    />
  )
}
