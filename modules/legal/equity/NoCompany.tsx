import { Building2 } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'

/** Shares belong to a company, which comes first. */
export function NoCompany() {
  const { t } = useTranslation('equity')
  const navigate = useNavigate()
  return (
    <EmptyState
      icon={Building2}
      title={t('noCompany', 'No entity yet')}
      text={t('noCompanyText', 'Shares belong to a legal entity. Add your company first')}
      actions={
        <Button variant="primary" onClick={() => void navigate('/ops/entity')}>
          {t('toCompany', 'Add entity')}
        </Button>
      }
    />
  )
}
