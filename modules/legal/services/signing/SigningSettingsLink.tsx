import { Settings } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { IconButton } from '~/shared/ui/IconButton'

/** Leads administrators to how signing pages and mails look. */
export function SigningSettingsLink() {
  const { t } = useTranslation('esignature')
  const navigate = useNavigate()
  if (!useModuleAccess().isAdminOrOwner) return null
  return (
    <IconButton
      icon={Settings}
      label={t('signingSettings', 'Signing settings')}
      onClick={() => void navigate('/ops/autosign/settings')}
    />
  )
}
