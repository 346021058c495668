import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { Page } from '~/shared/ui/Page'
import { CompanySignatures } from './CompanySignatures'
import { OwnSignatures } from './own/OwnSignatures'

/** What stands below one's own mail, and for administrators what the company adds to everybody's. */
export function SignaturesScreen() {
  const { t } = useTranslation('ui-settings')
  const { isAdminOrOwner } = useModuleAccess()
  return (
    <Page title={t('signatures.companyTitle', 'Email Signatures')} width="form">
      <OwnSignatures />
      {isAdminOrOwner && <CompanySignatures />}
    </Page>
  )
}
