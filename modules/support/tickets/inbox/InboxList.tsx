import { useQuery } from '@tanstack/react-query'
import { Archive, MailCheck, Paperclip, Ticket } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate, useSearchParams } from 'react-router'
import { departmentMailboxesQuery } from '~/shared/mail/departmentMailboxes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DataTable, type TableColumn } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordLink } from '~/shared/ui/RecordLink'
import { TicketAge } from '~/modules/support/tickets/TicketMarks'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { MailSheet } from './MailSheet'
import { supportInboxQuery, type SupportMail } from './supportInbox'
import { useSupportInbox } from './useSupportInbox'

const senderOf = ({ from_name, from_address }: SupportMail) => from_name || from_address || ''

/** Mail to the support mailboxes that belongs to no ticket yet. */
export function InboxList() {
  const { t } = useTranslation('support')
  const [params, setParams] = useSearchParams()
  const inbox = useQuery(supportInboxQuery(useWorkspaceId()))
  const { canEdit } = useTicketRights()
  const { file, putAway } = useSupportInbox()
  const openId = params.get('mail') ?? undefined
  const open = inbox.data?.find(({ id }) => id === openId)
  const hrefOf = ({ id }: SupportMail) => `?${new URLSearchParams({ tab: 'inbox', mail: id })}`
  const columns: TableColumn<SupportMail>[] = [
    {
      id: 'subject',
      label: t('ticketBoard.subject', 'Subject'),
      width: 320,
      grow: 4,
      cell: (mail) => (
        <span className="flex min-w-0 items-center gap-2">
          <span className={classes('size-2 shrink-0 rounded-full', !mail.is_read && 'bg-primary')} />
          <span className={classes('min-w-0 shrink-0 max-w-2/3', mail.is_read ? 'font-medium' : 'font-semibold')}>
            <RecordLink name={mail.subject || t('inbox.noSubject', 'No subject')} href={hrefOf(mail)} hasMark={false} />
          </span>
          <span className="min-w-0 truncate-name text-muted-foreground">{mail.preview}</span>
          {(mail.message?.attachment_count ?? 0) > 0 && (
            <Paperclip
              size={14}
              className="shrink-0 text-subtle-foreground"
              aria-label={t('inbox.files', 'With files')}
            />
          )}
        </span>
      ),
    },
    { id: 'sender', label: t('inbox.sender', 'Sender'), width: 180, grow: 1, stays: true, cell: senderOf },
    {
      id: 'received',
      label: t('waiting', 'Waiting'),
      width: 108,
      grow: 0,
      stays: true,
      cell: ({ received_at }) => <TicketAge since={received_at} />,
    },
  ]
  return (
    <>
      <QueryView query={inbox} errorTitle={t('inbox.failed', 'The email could not be loaded')} empty={<NoMail />}>
        {(mails) => (
          <DataTable
            label={t('inbox.title', 'Inbox')}
            rows={mails}
            columns={columns}
            openId={openId}
            nameOf={({ subject }) => subject}
            menuOf={
              canEdit
                ? (mail) => [
                    {
                      label: t('inbox.makeTicket', 'Make a ticket'),
                      icon: Ticket,
                      onSelect: () => file.mutate({ mail }),
                    },
                    { label: t('inbox.putAway', 'Put away'), icon: Archive, onSelect: () => putAway(mail) },
                  ]
                : undefined
            }
            listRow={(mail) => ({
              href: hrefOf(mail),
              mark: <Avatar name={senderOf(mail)} size={36} />,
              title: senderOf(mail),
              end: <TicketAge since={mail.received_at} />,
              detail: mail.subject,
              badge: !mail.is_read && <span className="size-2 rounded-full bg-primary" />,
            })}
          />
        )}
      </QueryView>
      {open && <MailSheet key={open.id} mail={open} onClose={() => setParams({ tab: 'inbox' }, { replace: true })} />}
    </>
  )
}

/** Nothing waits, or nothing can come in. */
function NoMail() {
  const { t } = useTranslation('support')
  const navigate = useNavigate()
  const { canManage } = useTicketRights()
  const { data: mailboxes } = useQuery(departmentMailboxesQuery(useWorkspaceId(), 'support'))
  if (mailboxes?.length !== 0) {
    return (
      <EmptyState
        icon={MailCheck}
        title={t('inbox.empty', 'No email is waiting here')}
        text={t('inbox.emptyText', 'Email to your support mailboxes waits here until it belongs to a ticket')}
      />
    )
  }
  return (
    <EmptyState
      icon={MailCheck}
      title={t('inbox.noMailbox', 'No support mailbox yet')}
      text={t('inbox.noMailboxText', 'Choose one, and what customers write to it arrives here')}
      actions={
        canManage && (
          <Button variant="primary" onClick={() => void navigate('/settings/departments')}>
            {t('mailChannel.open', 'Choose mailboxes')}
          </Button>
        )
      }
    />
  )
}
