import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { MailDomains } from './MailDomains'

type Props = { open: boolean; onOpenChange: (open: boolean) => void }

/** Adds a domain and shows its records, without leaving the page. */
export function EmailDomainSetupDialog({ open, onOpenChange }: Props) {
  const { t } = useTranslation('common')
  if (!open) return null
  return (
    <Dialog
      size="lg"
      title={t('i18n.emailDomainSetup', 'Email Domain Setup')}
      text={t('i18n.emailDomainSetupText', 'Add and verify your domain to start sending emails from your own address.')}
      onClose={() => onOpenChange(false)}
    >
      <MailDomains />
    </Dialog>
  )
}
