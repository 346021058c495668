import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'
import { useUserRole } from '~/packages/core/rights/useUserRole'

/** Why there is nothing to send with, and who changes that. */
export function NoMailbox() {
  const { t } = useTranslation('writing')
  const { isAdmin } = useUserRole()
  return (
    <>
      {t('composer.noMailbox', 'There is no mailbox to send from.')}{' '}
      {isAdmin ? (
        <Link to="/settings/departments" className="text-primary-text hover:underline">
          {t('composer.addMailbox', 'Add one')}
        </Link>
      ) : (
        t('composer.askForMailbox', 'An administrator can add one.')
      )}
    </>
  )
}
