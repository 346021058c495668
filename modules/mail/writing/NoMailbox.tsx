import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'

/** Why there is nothing to send with, and where everybody makes a mailbox of their own. */
export function NoMailbox() {
  const { t } = useTranslation('writing')
  return (
    <>
      {t('composer.noMailbox', 'There is no mailbox to send from.')}{' '}
      <Link to="/intelligence/mail" className="text-primary-text hover:underline">
        {t('composer.addMailbox', 'Add one')}
      </Link>
    </>
  )
}
