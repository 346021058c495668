/*
 * Shows the mails of a chosen period and state, and lets operators with the right area send some
 * of them again. The screen holds the two filters, which form the query key, so each combination
 * is loaded and cached by itself. `readQueue` fetches the rows and translates their errors before
 * the table sees them. `MailTable` derives name, time and badge once for both columns and list
 * rows, and after a resend it invalidates the queue in all its combinations.
 */
import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, Clock, MailWarning, MailX, Send } from 'lucide-react'
import { useState } from 'react'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { text, type Text } from '~/packages/core/text'
import { backendClient } from '~/packages/db/backendClient'
import { workspaceAddress } from '~/modules/operators/services/workspaceAddress'
import { StateBadge, type States } from '~/shared/records/states'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { showToast } from '~/shared/ui/showToast'

/**
 * The rows carry their status as plain text, so `MailTable` casts it to this type for the badge.
 */
type Status = 'queued' | 'sent' | 'failed'

/**
 * Serves both the badge and the filter: the choices after 'All' are built from these entries in
 * this order, so a new state appears in both.
 */
const statuses: States<Status> = {
  queued: { label: text('admin:mailQueue.queued', 'Waiting'), icon: Clock, tone: 'amber' },
  sent: { label: text('admin:mailQueue.sent', 'Sent'), icon: CircleCheck, tone: 'green' },
  failed: { label: text('admin:mailQueue.failed', 'Failed'), icon: MailX, tone: 'red' },
}

/** What is said of a mail whose subject is for its reader alone. */
const kinds: Record<string, Text> = {
  mailbox: text('admin:mailQueue.fromMailbox', 'Email from a mailbox'),
  campaign: text('admin:mailQueue.fromCampaign', 'Campaign'),
  company: text('admin:mailQueue.fromCompany', 'Email to a customer'),
  notice: text('admin:mailQueue.notice', 'Notice'),
}

/**
 * In milliseconds.
 */
const hour = 3_600_000

/**
 * `status` goes to the database as it is, the word 'all' included, so the database function has to
 * know that word.
 */
async function readQueue(hours: number, status: string, signal: AbortSignal) {
  // The window slides with each fetch: 24 hours are 86,400,000 ms before now, not the start of the
  // day.
  const p_since = new Date(Date.now() - hours * hour).toISOString()
  const mails = backendClient.rpc('email_queue', { p_since, p_status: status })
  const { data } = await mails.abortSignal(signal).throwOnError()
  // Translating an error is asynchronous, hence `Promise.all`, which keeps the order of the rows.
  // The id becomes text for the table and is turned back into a number for sending. The recipient
  // and the colon are cut from the error before it is translated; a mail without an error keeps
  // its empty value and skips the translation.
  return Promise.all(
    data.map(async (mail) => ({
      ...mail,
      id: String(mail.id),
      // The address stands beside it.
      last_error: mail.last_error && (await translateRefusal(mail.last_error.replace(`${mail.recipient_email}: `, ''))),
    })),
  )
}
/**
 * One row as `readQueue` returns it, with the id as text and the error translated, not as the
 * database sends it.
 */
type QueuedMail = Awaited<ReturnType<typeof readQueue>>[number]

/**
 * Looks again after 5 seconds while a waiting mail is in the list, otherwise after 30. Before the
 * first answer there is no data, so the slower pace holds. With the filter on sent or failed mails
 * it normally stays at 30 too.
 */
const queueQuery = (hours: number, status: string) =>
  queryOptions({
    queryKey: ['email-queue', hours, status],
    queryFn: ({ signal }) => readQueue(hours, status, signal),
    // One that is sent again leaves a moment later.
    refetchInterval: ({ state }) => (state.data?.some(({ status }) => status === 'queued') ? 5000 : 30_000),
  })

/** The mails that leave the platform: which wait, went out or failed, and why. */
export function MailQueueScreen() {
  const { t } = useTranslation('admin')
  // Kept as text because the options of the dropdown are texts, and turned into a number only for
  // the query.
  const [hours, setHours] = useState('24')
  // Starts with every state. 'all' belongs to the filter alone and is no state of a mail.
  const [status, setStatus] = useState<'all' | Status>('all')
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
        errorTitle={t('mailQueue.notLoaded', 'The emails could not be loaded')}
      >
        {(mails) =>
          mails.length === 0 ? (
            <EmptyState icon={MailWarning} title={t('mailQueue.empty', 'No emails in this period')} />
          ) : (
            <MailTable mails={mails} />
          )
        }
      </QueryView>
    </Page>
  )
}

/** Campaigns go on by themselves. What left is only sent again where the platform wrote it, such as a link to sign in. */
const canGoAgain = ({ kind, status }: QueuedMail) => kind !== 'campaign' && (status !== 'sent' || kind === 'platform')

/** Which mail of whom waits or failed, and why. */
function MailTable({ mails }: { mails: QueuedMail[] }) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  // Sending again needs the 'workspaces' area as well as a mail that `canGoAgain` accepts. A
  // failed notice may go, a sent one may not, a sent mail of kind 'platform' may, and a campaign
  // never does. Where either condition fails, the menu gets false in place of an entry.
  const maySend = opensArea(useOperatorAreas(), 'workspaces')
  const sendAgain = useMutation({
    // Takes the whole mail and not just its id, because `onSuccess` gets the same value and needs
    // the address for its message.
    mutationFn: async ({ id }: QueuedMail) => {
      // `throwOnError` turns a refusal by the database into a failed mutation. Without it the
      // message of success would appear even then.
      await backendClient.rpc('send_email_again', { p_id: Number(id) }).throwOnError()
    },
    meta: { failureTitle: t('mailQueue.notAgain', 'The email could not be sent again') },
    onSuccess: (_, { recipient_email }) => {
      showToast({ title: t('mailQueue.again', 'On its way to {{address}} again', { address: recipient_email }) })
      // The short key matches by its beginning, so every combination of hours and status is
      // refreshed. A mail that was sent again may have to move from the failed to the waiting
      // ones, which are cached separately.
      return queryClient.invalidateQueries({ queryKey: ['email-queue'] })
    },
  })
  // Takes the subject if there is one, then the words for the kind, then the kind itself. A
  // 'campaign' without a subject reads "Campaign", while 'platform' has no words in `kinds` and
  // would appear as it is stored.
  const subjectOf = ({ subject, kind }: QueuedMail) => {
    const words = kinds[kind]
    return subject || (words ? t(words.key, words.english) : kind)
  }
  // The time of processing where there is one, otherwise that of creation, so a mail not yet
  // processed still has a moment to show and sort by.
  const at = ({ processed_at, created_at }: QueuedMail) => processed_at ?? created_at
  const badge = ({ status }: QueuedMail) => <StateBadge states={statuses} state={status as Status} stored={status} />
  return (
    <DataTable
      label={t('nav:mailQueue', 'Mail Queue')}
      rows={mails}
      nameOf={subjectOf}
      menuOf={(mail) => [
        maySend &&
          canGoAgain(mail) && {
            label: t('mailQueue.sendAgain', 'Send again'),
            icon: Send,
            // Goes out at once, without asking for confirmation.
            onSelect: () => sendAgain.mutate(mail),
          },
      ]}
      columns={[
        {
          id: 'subject',
          label: t('mailQueue.mail', 'Email'),
          width: 190,
          sortBy: subjectOf,
          cell: (mail) => <span className="font-medium">{subjectOf(mail)}</span>,
        },
        {
          id: 'status',
          label: t('common:statusLabel', 'Status'),
          width: 140,
          stays: true,
          // Sorts by the stored word and not by the translated label, so the order is the same in
          // each language.
          sortBy: ({ status }) => status,
          cell: badge,
        },
        {
          id: 'at',
          label: t('mailQueue.at', 'When'),
          width: 110,
          stays: true,
          sortBy: at,
          cell: (mail) => <Moment value={at(mail)} />,
        },
        {
          id: 'to',
          label: t('mailQueue.to', 'To'),
          width: 200,
          sortBy: ({ recipient_email }) => recipient_email,
          cell: ({ recipient_email }) => recipient_email,
        },
        {
          id: 'error',
          label: t('mailQueue.whyNot', 'Why it has not left'),
          width: 260,
          // Already translated and freed of the address in `readQueue`.
          cell: ({ last_error }) => last_error,
        },
        {
          id: 'workspace',
          label: t('domains.workspace', 'Workspace'),
          width: 140,
          sortBy: ({ workspace_name }) => workspace_name,
          // A mail that belongs to no workspace has no link here, and its list row gets no `href`
          // either.
          cell: ({ workspace_id, workspace_name }) =>
            workspace_id && <RecordLink name={workspace_name} href={workspaceAddress(workspace_id)} hasMark={false} />,
        },
        {
          id: 'from',
          label: t('mailQueue.from', 'From'),
          width: 170,
          sortBy: ({ from_email }) => from_email,
          cell: ({ from_email }) => from_email,
        },
      ]}
      listRow={(mail) => ({
        href: mail.workspace_id ? workspaceAddress(mail.workspace_id) : undefined,
        title: subjectOf(mail),
        end: <Moment value={at(mail)} />,
        detail: [mail.last_error, mail.recipient_email, mail.workspace_name].filter(Boolean).join(' · '),
        badge: badge(mail),
      })}
    />
  )
}
