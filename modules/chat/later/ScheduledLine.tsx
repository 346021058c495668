import { CalendarClock } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Sheet } from '~/shared/ui/Sheet'
import type { Place } from '~/modules/chat/messages/messagesData'
import { isWrittenFor } from './scheduledData'
import { ScheduledList } from './ScheduledList'
import { useScheduled } from './useScheduled'

/** Above the field: how many messages wait to be sent here. Leads to them. */
export function ScheduledLine({ place }: { place: Place }) {
  const { t } = useTranslation('chat')
  const [isOpen, setOpen] = useState(false)
  const messages = useScheduled().scheduled.data?.filter((message) => isWrittenFor(message, place)) ?? []
  if (messages.length === 0) return null
  const failed = messages.filter(({ status }) => status === 'failed').length
  const words = [
    messages.length > failed && t('later.count', '{{count}} scheduled', { count: messages.length - failed }),
    failed > 0 && t('later.countFailed', '{{count}} not sent', { count: failed }),
  ]
  return (
    <p className="pb-1">
      <Button size="xs" variant="ghost" icon={CalendarClock} onClick={() => setOpen(true)}>
        {words.filter(Boolean).join(' · ')}
      </Button>
      {isOpen && (
        <Sheet title={t('later.title', 'Scheduled messages')} onClose={() => setOpen(false)}>
          <ScheduledList messages={messages} />
        </Sheet>
      )}
    </p>
  )
}
