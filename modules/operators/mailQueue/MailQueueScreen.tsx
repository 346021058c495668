import { queryOptions, useQuery } from '@tanstack/react-query'
import { CircleCheck, Clock, MailWarning, MailX } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { StateBadge, type States } from '~/shared/records/states'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'

type Status = 'queued' | 'sent' | 'failed'

const statuses: States<Status> = {
  queued: { label: text('admin:mailQueue.queued', 'Waiting'), icon: Clock, tone: 'amber' },
  sent: { label: text('admin:mailQueue.sent', 'Sent'), icon: CircleCheck, tone: 'green' },
  failed: { label: text('admin:mailQueue.failed', 'Failed'), icon: MailX, tone: 'red' },
}

/** What is said of a mail whose subject is for its reader alone. */
const kinds: Record<string, Text> = {
  mailbox: text('admin:mailQueue.fromMailbox', 'Mail from a mailbox'),
  campaign: text('admin:mailQueue.fromCampaign', 'Mail to many'),
  company: text('admin:mailQueue.fromCompany', 'Mail to a customer'),
  notice: text('admin:mailQueue.notice', 'Notice'),
}

const hour = 3_600_000

const queueQuery = (hours: number, status: string) =>
  queryOptions({
    queryKey: ['email-queue', hours, status],
    queryFn: async ({ signal }) => {
      const p_since = new Date(Date.now() - hours * hour).toISOString()
      const mails = backendClient.rpc('email_queue', { p_since, p_status: status })
      return (await mails.abortSignal(signal).throwOnError()).data
    },
    refetchInterval: 30_000,
  })

/** The mails that leave the platform: which wait, went out or failed, and why. */
export function MailQueueScreen() {
  const { t } = useTranslation('admin')
  const [hours, setHours] = useState('24')
  const [status, setStatus] = useState<'all' | Status>('all')
  const kindOf = (kind: string) => {
    const words = kinds[kind]
    return words && t(words.key, words.english)
  }
  return (
    <Page
      title={t('nav:mailQueue', 'Mail Queue')}
      ground="sheet"
      scrolls={false}
      actions={
        <DropdownSelect
          label={t('mailQueue.since', 'Since')}
          options={[
            { value: '1', label: t('mailQueue.hour', 'Last hour') },
            { value: '24', label: t('mailQueue.day', 'Last 24 hours') },
            { value: '168', label: t('mailQueue.week', 'Last 7 days') },
            { value: '720', label: t('mailQueue.month', 'Last 30 days') },
          ]}
          value={hours}
          onChange={setHours}
        />
      }
    >
      <div className="px-4 pb-3 md:px-6">
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('common:statusLabel', 'Status')}
          options={[
            { value: 'all', label: t('mailQueue.all', 'All') },
            ...Object.entries(statuses).map(([value, { label }]) => ({
              value: value as Status,
              label: t(label.key, label.english),
            })),
          ]}
          value={status}
          onChange={setStatus}
        />
      </div>
      <QueryView
        query={useQuery(queueQuery(Number(hours), status))}
        errorTitle={t('mailQueue.notLoaded', 'The mails could not be loaded')}
      >
        {(mails) =>
          mails.length === 0 ? (
            <EmptyState icon={MailWarning} title={t('mailQueue.empty', 'No mails in this time')} />
          ) : (
            <ul aria-label={t('nav:mailQueue', 'Mail Queue')} className="scroll-region divide-y border-t text-sm">
              {mails.map((mail) => (
                <li key={mail.id} className="flex min-h-13 items-center gap-3 px-4 py-1.5 md:px-6">
                  <span className="min-w-0 flex-1">
                    <span className="block truncate font-medium">{mail.subject || kindOf(mail.kind)}</span>
                    <span className="block truncate text-xs text-muted-foreground">
                      {mail.workspace_id && (
                        <>
                          <Link to={workspaceAddress(mail.workspace_id)} className="text-foreground hover:underline">
                            {mail.workspace_name}
                          </Link>
                          {' · '}
                        </>
                      )}
                      {[[mail.from_email, mail.recipient_email].filter(Boolean).join(' → '), mail.last_error]
                        .filter(Boolean)
                        .join(' · ')}
                    </span>
                  </span>
                  <StateBadge states={statuses} state={mail.status as Status} stored={mail.status} />
                  <span className="w-20 text-end text-xs text-muted-foreground">
                    <Moment value={mail.processed_at ?? mail.created_at} />
                  </span>
                </li>
              ))}
            </ul>
          )
        }
      </QueryView>
    </Page>
  )
}
