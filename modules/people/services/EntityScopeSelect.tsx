import { Building2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceEntities } from '~/shared/companies/useWorkspaceEntities'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { useHrCompany } from './useHrCompany'

/** For the header of a page of HR. Without companies there is nothing to choose. */
export function EntityScopeSelect() {
  const { t } = useTranslation('staff')
  const { entities } = useWorkspaceEntities()
  const [company, setCompany] = useHrCompany()
  if (entities.length === 0) return null
  return (
    <DropdownSelect
      icon={Building2}
      isObvious={company === 'all'}
      label={t('company', 'Entity')}
      options={[
        { value: 'all', label: t('allCompanies', 'All Entities') },
        ...entities.map(({ id, entity_name }) => ({ value: id, label: entity_name })),
        { value: 'unassigned', label: t('noCompany', 'Unassigned / Floating') },
      ]}
      value={company}
      onChange={setCompany}
    />
  )
}
