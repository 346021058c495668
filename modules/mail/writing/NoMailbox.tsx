import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useIsMobile } from '~/shared/ui/useMatchMedia'

/** Why there is nothing to send with, and where everybody makes a mailbox of their own. On phones the mail covers that page. */
export function NoMailbox({ onLeave }: { onLeave: () => void }) {
  const { t } = useTranslation('writing')
  const isPhone = useIsMobile()
  return (
    <>
      {t('composer.noMailbox', 'There is no mailbox to send from.')}{' '}
      <Link to="/intelligence/mail" onClick={() => isPhone && onLeave()} className="text-primary-text hover:underline">
        {t('composer.addMailbox', 'Add one')}
      </Link>
    </>
  )
}
