import { Archive, CalendarPlus, CircleAlert, Contact, History, Inbox, Reply, type LucideIcon } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { CountBadge } from '~/shared/ui/CountBadge'
import { canApplyAll, type ActionKind, type EaAction } from './assistant'
import { EaActionRow } from './EaActionRow'
import type { MailEa } from './useMailEa'

type Named = { icon: LucideIcon; title: string; text: string }

function useKindNames(): Record<ActionKind, Named> {
  const { t } = useTranslation('comms')
  return {
    draft_reply: {
      icon: Reply,
      title: t('ea.replies', 'Replies'),
      text: t('ea.repliesText', 'Email that is waiting for a reply. Nothing goes out before you send it.'),
    },
    flag_missed: {
      icon: CircleAlert,
      title: t('ea.missed', 'Missed email'),
      text: t('ea.missedText', 'Nobody has answered these for two days or more.'),
    },
    calendar_event: {
      icon: CalendarPlus,
      title: t('ea.meetings', 'Meetings'),
      text: t('ea.meetingsText', 'Somebody names a day and a time to meet.'),
    },
    rescue_spam: {
      icon: Inbox,
      title: t('ea.rescued', 'Not spam'),
      text: t('ea.rescuedText', 'You have written to these people before.'),
    },
    archive_junk: {
      icon: Archive,
      title: t('ea.junk', 'Newsletters to archive'),
      text: t('ea.junkText', 'They leave the inbox, and stay in the archive.'),
    },
    crm_log_email: {
      icon: History,
      title: t('ea.toLog', 'Email to log'),
      text: t('ea.toLogText', 'Everybody who sees the customer then sees this email in their history.'),
    },
    crm_update_contact: {
      icon: Contact,
      title: t('ea.toUpdate', 'Contacts to update'),
      text: t('ea.toUpdateText', 'The signatures of these emails have details that your contacts lack.'),
    },
  }
}

type Props = {
  kind: ActionKind
  pending: EaAction[]
  /** What was done already, by the assistant itself or with somebody's yes. */
  executed: EaAction[]
  ea: MailEa
  canAnswer: boolean
}

/** More of them are drawn when somebody wants to see them. */
const fewest = 20

/** One kind of proposals, and below them what of it was done and can be taken back. */
export function EaReviewSection({ kind, pending, executed, ea, canAnswer }: Props) {
  const { t } = useTranslation('comms')
  const { icon: Icon, title, text } = useKindNames()[kind]
  const [isWhole, setWhole] = useState(false)
  const rows = [
    ...pending.map((action) => ({ action, isDone: false })),
    ...executed.map((action) => ({ action, isDone: true })),
  ]
  return (
    <section aria-label={title} className="mb-8">
      <header className="flex flex-wrap items-center gap-x-2 border-b pb-2">
        <Icon size={16} className="text-subtle-foreground" aria-hidden />
        <h2 className="text-sm font-semibold">{title}</h2>
        {pending.length > 0 && <CountBadge count={pending.length} />}
        <span className="flex-1" />
        {canApplyAll(kind, pending.length) && (
          <Button size="sm" loading={false} onClick={() => ea.approve(pending).catch(() => undefined)}>
            {t('ea.action.approveAll', 'Apply all')}
          </Button>
        )}
        <p className="w-full text-xs text-muted-foreground">{text}</p>
      </header>
      <ul>
        {rows.slice(0, isWhole ? undefined : fewest).map((row) => (
          <EaActionRow key={row.action.id} kind={kind} ea={ea} canAnswer={canAnswer} {...row} />
        ))}
      </ul>
      {!isWhole && rows.length > fewest && (
        <Button variant="ghost" size="sm" onClick={() => setWhole(true)}>
          {t('ea.showAll', 'Show all {{count}}', { count: rows.length })}
        </Button>
      )}
    </section>
  )
}
