import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { dayOf, nearDay } from '~/shared/ui/days'
import { useToday } from '~/shared/ui/useToday'
import { ApprovalSubject } from './ApprovalSubject'
import type { Approval } from '~/modules/essentials/services/approvals'

type Props = { approval: Approval; isDeciding: boolean; onApprove: () => void; onDecline: () => void }

/** A request that waits for the person's answer. */
export function WaitingApproval({ approval, isDeciding, onApprove, onDecline }: Props) {
  const { t, i18n } = useTranslation('essentials')
  const today = useToday()
  const { message, requested_by, expires_at, created_at } = approval
  const moment = (iso: string) =>
    t('approvals.moment', '{{day}}, {{time}}', {
      day: nearDay(dayOf(new Date(iso)), i18n.language, today),
      time: new Date(iso).toLocaleTimeString(i18n.language, { timeStyle: 'short' }),
    })
  return (
    <li className="rounded-lg border bg-card p-4">
      <div className="flex flex-wrap items-center justify-between gap-2 text-sm">
        <Person id={requested_by} size={24} />
        <time dateTime={created_at} className="text-xs text-subtle-foreground">
          {moment(created_at)}
        </time>
      </div>
      <div className="mt-3">
        <ApprovalSubject heading="h2" approval={approval} />
      </div>
      {message && <p className="mt-3 text-base wrap-anywhere">{message}</p>}
      <div className="mt-4 flex flex-wrap items-center gap-2">
        <span className="min-w-0 flex-1 text-xs text-muted-foreground">
          {expires_at && t('approvals.until', 'Answer by {{moment}}', { moment: moment(expires_at) })}
        </span>
        <Button variant="ghost" disabled={isDeciding} onClick={onDecline}>
          {t('approvals.decline', 'Decline')}
        </Button>
        <Button icon={Check} loading={isDeciding} onClick={onApprove}>
          {t('approvals.approve', 'Approve')}
        </Button>
      </div>
    </li>
  )
}
