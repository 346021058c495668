import { useQuery } from '@tanstack/react-query'
import { Archive, Paperclip, Ticket } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { QueryView } from '~/shared/ui/QueryView'
import { RecordPicker } from '~/shared/ui/RecordPicker'
import { Sheet } from '~/shared/ui/Sheet'
import { TicketAge } from '~/modules/support/tickets/TicketMarks'
import { useTicketRights } from '~/modules/support/tickets/useTicketRights'
import { findOpenTickets, mailTextQuery, type SupportMail } from './supportInbox'
import { useSupportInbox } from './useSupportInbox'

/** A mail beside the others, with what can be done with it. */
export function MailSheet({ mail, onClose }: { mail: SupportMail; onClose: () => void }) {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const { canEdit } = useTicketRights()
  const { file, change, putAway } = useSupportInbox()
  const text = useQuery(mailTextQuery(mail.id))
  const [isAdding, setAdding] = useState(false)
  const { id, is_read, subject, from_name, from_address } = mail
  const { mutate: markRead } = change
  useEffect(() => {
    if (!is_read && canEdit) markRead({ id, is_read: true })
  }, [id, is_read, canEdit, markRead])
  const files = mail.message?.attachment_count ?? 0
  const away = () => {
    putAway(mail)
    onClose()
  }
  return (
    <Sheet
      title={subject || t('inbox.noSubject', 'No subject')}
      isModal={false}
      onClose={onClose}
      footer={
        canEdit &&
        (isAdding ? (
          <div className="grid w-full gap-2">
            <RecordPicker
              label={t('inbox.whichTicket', 'To which ticket?')}
              find={(words, signal) => findOpenTickets(workspaceId, from_address, words, signal)}
              value={null}
              onChange={(ticket) => ticket && file.mutate({ mail, ticketId: ticket.value }, { onSuccess: onClose })}
            />
            <Button variant="ghost" onClick={() => setAdding(false)}>
              {t('common:cancel', 'Cancel')}
            </Button>
          </div>
        ) : (
          <div className="flex w-full flex-wrap gap-2">
            <Button
              variant="primary"
              icon={Ticket}
              loading={file.isPending}
              onClick={() => file.mutate({ mail }, { onSuccess: onClose })}
            >
              {t('inbox.makeTicket', 'Make a ticket')}
            </Button>
            <Button onClick={() => setAdding(true)}>{t('inbox.addToTicket', 'Add to ticket')}</Button>
            <Button variant="ghost" icon={Archive} onClick={away}>
              {t('inbox.putAway', 'Put away')}
            </Button>
          </div>
        ))
      }
    >
      <div className="p-4">
        <p className="flex items-center gap-3 border-b pb-4 text-sm">
          <Avatar name={from_name || from_address || ''} size={36} />
          <span className="min-w-0 flex-1">
            <span className="block truncate font-medium">{from_name || from_address}</span>
            {from_name && <bdi className="block truncate text-xs text-muted-foreground">{from_address}</bdi>}
          </span>
          <span className="text-xs text-muted-foreground">
            <TicketAge since={mail.received_at} />
          </span>
        </p>
        <QueryView query={text} size="panel">
          {(body) => <p className="py-4 text-base wrap-anywhere whitespace-pre-wrap">{body}</p>}
        </QueryView>
        {files > 0 && (
          <p className="flex items-center gap-2 text-sm text-muted-foreground">
            <Paperclip size={14} aria-hidden />
            {t('inbox.filesGoAlong', {
              count: files,
              defaultValue_one: '{{count}} file, which is added to the ticket',
              defaultValue_other: '{{count}} files, which are added to the ticket',
            })}
          </p>
        )}
      </div>
    </Sheet>
  )
}
