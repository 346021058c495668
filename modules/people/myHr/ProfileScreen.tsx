import { MemberPage } from '~/shared/people/MemberPage'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { OwnDetails } from './OwnDetails'

/** What HR knows of the person. They change their address and contacts, and nothing else. */
export function ProfileScreen() {
  const { t } = useTranslation('myHr')
  return (
    <MemberPage title={t('profile', 'My details')}>
      <OwnDetails />
    </MemberPage>
  )
}
