import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Button } from '~/shared/ui/Button'

/** Leads away from a project that does not open. People with whom single ones are shared have no list of their own. */
export function BackToProjects({ isPrimary = false }: { isPrimary?: boolean }) {
  const { t } = useTranslation('projects')
  const navigate = useNavigate()
  const hasList = useModuleAccess().canAccess('create', 'view')
  return (
    <Button
      variant={isPrimary ? 'primary' : undefined}
      onClick={() => void navigate(hasList ? '/create/projects' : '/home')}
    >
      {hasList ? t('access.back', 'Go to my projects') : t('common:requireStaff.backToHome', 'Back to Home')}
    </Button>
  )
}
