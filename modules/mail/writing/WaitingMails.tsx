import { CircleAlert, WifiOff } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { openWaitingMail, useWaitingMails } from './waitingMails'

/** Mail that was sent without a connection, above the list. Until it leaves it can be opened and changed. */
export function WaitingMails({ mailboxId }: { mailboxId: string }) {
  const { t } = useTranslation('comms')
  const mails = useWaitingMails(mailboxId)
  if (mails.length === 0) return null
  return (
    <ul aria-label={t('waiting.title', 'Waiting email')} className="border-b">
      {mails.map((waiting) => {
        const { id, mail, problem } = waiting
        const Icon = problem === undefined ? WifiOff : CircleAlert
        return (
          <li key={id}>
            <button
              type="button"
              onClick={() => void openWaitingMail(waiting)}
              className="ring-inset-focus flex w-full items-start gap-3 bg-amber-soft px-4 py-2 text-start text-sm"
            >
              <Icon size={16} className="mt-0.5 shrink-0 text-amber-text" aria-hidden />
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{mail.subject || t('noSubject', '(no subject)')}</span>
                <span className="block truncate text-xs text-muted-foreground">{mail.to.join(', ')}</span>
                <span className="block text-xs text-amber-text">
                  {problem === undefined
                    ? t('waiting.connection', 'Waits for a connection')
                    : t('ea.notSent', 'Not sent: {{reason}}', { reason: problem })}
                </span>
              </span>
            </button>
          </li>
        )
      })}
    </ul>
  )
}
