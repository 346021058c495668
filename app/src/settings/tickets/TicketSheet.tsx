import { Paperclip } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBatchSignedUrls } from '~/packages/core/files/useBatchSignedUrls'
import { writeBytes } from '~/shared/ui/acceptedFiles'
import { Sheet } from '~/shared/ui/Sheet'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { writeMoment } from '~/shared/ui/times'
import { formatCentsAmount } from './formatCentsAmount'
import type { MySupportTicket, TicketAttachment } from './supportTickets'
import { TicketTypeBadge } from './TicketTypeBadge'

/** One request with everything that came along, and how it ended. */
export function TicketSheet({ ticket, onClose }: { ticket: MySupportTicket; onClose: () => void }) {
  const { t, i18n } = useTranslation('ui-settings')
  const amount = formatCentsAmount(ticket.amount.cents, ticket.amount.currency, i18n.language)
  const priorities: Record<string, string | undefined> = {
    low: t('tickets.low', 'Low priority'),
    high: t('tickets.high', 'High priority'),
    urgent: t('tickets.urgent', 'Urgent'),
  }
  return (
    <Sheet title={ticket.ticket_number || t('tickets.one', 'Request')} onClose={onClose}>
      <div className="flex flex-col gap-5 p-4">
        <div>
          <h3 className="heading text-xl wrap-break-word">{ticket.subject}</h3>
          <p className="mt-2 flex flex-wrap items-center gap-2 text-xs text-muted-foreground">
            <StatusBadge status={ticket.status} />
            <TicketTypeBadge type={ticket.type} />
            <span className="tnum">{writeMoment(ticket.created_at, i18n.language)}</span>
            {priorities[ticket.priority] && <span>{priorities[ticket.priority]}</span>}
            {amount && <span className="tnum">{amount}</span>}
          </p>
        </div>
        {ticket.resolution_notes && (
          <section className="rounded-lg border bg-green-soft p-3 text-sm">
            <h4 className="font-semibold text-green-text">{t('tickets.answer', 'Answer')}</h4>
            <p className="mt-1 wrap-break-word whitespace-pre-wrap">{ticket.resolution_notes}</p>
          </section>
        )}
        {ticket.answers.map(({ id, text, created_at }) => (
          <section key={id} className="rounded-lg border bg-green-soft p-3 text-sm">
            <h4 className="flex justify-between gap-3 font-semibold text-green-text">
              {t('tickets.answer', 'Answer')}
              <time dateTime={created_at} className="tnum text-xs font-normal">
                {writeMoment(created_at, i18n.language)}
              </time>
            </h4>
            <p className="mt-1 wrap-break-word whitespace-pre-wrap">{text}</p>
          </section>
        ))}
        {ticket.description && (
          <p className="max-h-96 overflow-y-auto text-sm wrap-break-word whitespace-pre-wrap">{ticket.description}</p>
        )}
        {ticket.attachments.length > 0 && <Attachments files={ticket.attachments} />}
      </div>
    </Sheet>
  )
}

function Attachments({ files }: { files: TicketAttachment[] }) {
  const { t, i18n } = useTranslation('ui-settings')
  const keys = files.map(({ storage_key }) => storage_key)
  const { getUrl } = useBatchSignedUrls(keys, files[0]?.bucket)
  return (
    <section>
      <h4 className="text-sm font-semibold">{t('tickets.attachments', 'Attachments')}</h4>
      <ul className="mt-1">
        {files.map(({ filename, size, storage_key }) => {
          const url = getUrl(storage_key)
          const isPicture = /\.(png|jpe?g|gif|webp)$/i.test(filename)
          return (
            <li key={storage_key} className="border-b py-2 text-sm last:border-0">
              <a
                href={url ?? undefined}
                target="_blank"
                rel="noopener noreferrer"
                className="flex items-center gap-2 hover:underline"
              >
                <Paperclip size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
                <span className="min-w-0 flex-1 truncate">{filename}</span>
                <span className="tnum shrink-0 text-xs text-subtle-foreground">{writeBytes(size, i18n.language)}</span>
              </a>
              {isPicture && url && (
                <img src={url} alt={filename} className="mt-2 max-h-56 w-full rounded-md border object-contain" />
              )}
            </li>
          )
        })}
      </ul>
    </section>
  )
}
