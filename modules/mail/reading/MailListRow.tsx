import { comma } from '~/packages/core/languages/comma'
import { Archive, Flag, Paperclip, Star } from 'lucide-react'
import { memo } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { Avatar } from '~/shared/ui/Avatar'
import { Checkbox } from '~/shared/ui/Checkbox'
import { classes } from '~/shared/ui/classes'
import type { MailFolder } from '~/modules/mail/services/mailFolders'
import { DeliveryStatus } from './DeliveryStatus'
import { withoutPrefixes } from './answers'
import { HighlightedText } from './HighlightedText'
import type { MailRow } from './mail'
import { useMailTime } from './MailTime'
import { asTone, toneClasses } from '~/shared/ui/tones'
import { ScheduledSendChip } from './ScheduledSendChip'
import { useSwipeAway } from './useSwipeAway'

export const rowHeight = 77

type Props = {
  row: MailRow
  query: string
  labels: MailFolder[]
  to: string
  isOpen: boolean
  isChosen: boolean
  isChoosing: boolean
  canSwipe: boolean
  onChoose: (row: MailRow, isChosen: boolean, isSpan: boolean) => void
  onOpen: (row: MailRow) => void
  onArchive: (row: MailRow) => void
}

/** Who it is from or for, what it is about, and how it begins. */
export const MailListRow = memo(function MailListRow(props: Props) {
  const { row, query, labels, to, isOpen, isChosen, isChoosing, canSwipe, onChoose, onOpen, onArchive } = props
  const { t } = useTranslation('comms')
  const timeOf = useMailTime()
  const swipe = useSwipeAway(() => onArchive(row), canSwipe)
  const recipients = row.to_addresses.map(({ name, email }) => name || email).join(comma())
  const person = row.is_outbound
    ? recipients
      ? t('toWhom', 'To {{names}}', { names: recipients })
      : t('noRecipients', 'No recipients yet')
    : row.from_name || row.from_address || t('unknownSender', 'Unknown sender')
  const face = row.is_outbound ? recipients || '?' : person
  const isNew = !row.is_read
  const scheduledAt = row.folder === 'scheduled' ? row.scheduled_at : null
  const isConversation = row.thread_count > 1 && !query
  const subject = (isConversation ? withoutPrefixes(row.subject) : row.subject) || t('noSubject', '(no subject)')
  const shownLabels = labels.filter(({ name }) => row.labels.includes(name))
  return (
    <li className="group relative border-b" style={{ height: rowHeight }}>
      {canSwipe && (
        <span className="absolute inset-0 flex items-center justify-end bg-muted" aria-hidden>
          <span className="flex w-24 flex-col items-center gap-1 text-xs font-medium text-muted-foreground">
            <Archive size={18} />
            {t('archiveAction', 'Archive')}
          </span>
        </span>
      )}
      <div
        {...swipe}
        className={classes(
          'relative h-full touch-pan-y bg-card',
          (isOpen || isChosen) && 'before:absolute before:inset-0 before:bg-primary-soft',
        )}
      >
        <Link
          to={to}
          data-mail={row.id}
          aria-current={isOpen || undefined}
          onClick={(event) => {
            if (event.metaKey || event.ctrlKey) return
            event.preventDefault()
            if (event.shiftKey) onChoose(row, !isChosen, true)
            else onOpen(row)
          }}
          className={classes(
            'ring-inset-focus relative flex h-full gap-3 px-4 py-2.5',
            !isOpen && !isChosen && 'hover:bg-hover',
          )}
        >
          {isNew && (
            <span className="absolute start-1 top-6 size-2 rounded-full bg-amber">
              <span className="sr-only">{t('unread', 'Unread')}</span>
            </span>
          )}
          <span
            className={classes(
              'pt-0.5',
              isChoosing ? 'invisible' : 'pointer-fine:group-hover:invisible group-has-[input:focus-visible]:invisible',
            )}
          >
            <Avatar name={face} size={32} />
          </span>
          <span className="min-w-0 flex-1">
            <span className="flex items-center gap-1.5 text-sm">
              <span className={classes('truncate', isNew ? 'font-semibold' : 'font-medium')}>
                <HighlightedText text={person} query={query} />
              </span>
              {isConversation && <span className="tnum text-xs text-subtle-foreground">{row.thread_count}</span>}
              <span className="flex-1" />
              {row.is_flagged && (
                <Flag size={14} className="shrink-0 fill-current text-red" aria-label={t('flagged', 'Flagged')} />
              )}
              {row.is_starred && (
                <Star size={14} className="shrink-0 fill-current text-amber" aria-label={t('starredOne', 'Starred')} />
              )}
              {row.has_attachments && (
                <Paperclip
                  size={14}
                  className="shrink-0 text-subtle-foreground"
                  aria-label={t('hasFiles', 'With files')}
                />
              )}
              {row.is_outbound && !row.is_draft && (
                <DeliveryStatus status={row.delivery_status} reason={row.failure_reason} isCompact />
              )}
              {scheduledAt ? (
                <span className="w-36 shrink-0" />
              ) : (
                <time
                  dateTime={row.received_at}
                  className={classes(
                    'tnum shrink-0 text-xs',
                    isNew ? 'font-medium text-foreground' : 'text-subtle-foreground',
                  )}
                >
                  {timeOf(row.snoozed_until ?? row.received_at)}
                </time>
              )}
            </span>
            <span className="flex items-center gap-1.5 text-sm">
              <span
                className={classes('truncate-name', isNew && 'font-medium', !row.subject && 'text-muted-foreground')}
              >
                <HighlightedText text={subject} query={query} />
              </span>
              {shownLabels.map(({ id, name, color }) => (
                <span
                  key={id}
                  title={name}
                  className={classes('size-2 shrink-0 rounded-full', toneClasses[asTone(color)].solid)}
                >
                  <span className="sr-only">{name}</span>
                </span>
              ))}
            </span>
            <span
              className={classes(
                'block truncate-name text-xs',
                row.failure_reason ? 'text-red-text' : 'text-muted-foreground',
              )}
            >
              <HighlightedText text={row.failure_reason ?? row.body_preview ?? ''} query={query} />
            </span>
          </span>
        </Link>
        {scheduledAt && (
          <span className="absolute end-4 top-2.5 flex">
            <ScheduledSendChip emailId={row.id} scheduledAt={scheduledAt} />
          </span>
        )}
        <span
          className={classes(
            'absolute start-4 top-3 flex size-8 items-center justify-center',
            !isChoosing &&
              'opacity-0 has-focus-visible:opacity-100 pointer-fine:group-hover:opacity-100 pointer-coarse:hidden',
          )}
        >
          <Checkbox
            label={t('select', 'Select “{{subject}}”', { subject })}
            hideLabel
            value={isChosen}
            onChange={() => undefined}
            onClick={(event) => onChoose(row, !isChosen, event.shiftKey)}
          />
        </span>
      </div>
    </li>
  )
})
