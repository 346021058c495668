import { useQuery } from '@tanstack/react-query'
import { Ban, BellRing, CircleCheck, CircleX, Eye, Hourglass, Mail, PenLine, Send, ShieldCheck } from 'lucide-react'
import type { LucideIcon } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { jsonObject } from '~/packages/db/jsonObject'
import { QueryView } from '~/shared/ui/QueryView'
import { Timeline } from '~/shared/ui/Timeline'
import type { Tone } from '~/shared/ui/tones'
import { envelopeEventsQuery } from './envelopesData'
import { MarkedText } from '~/shared/ui/MarkedText'

const looks: Record<string, { icon: LucideIcon; tone: Tone; words: Text }> = {
  sent: { icon: Send, tone: 'blue', words: text('esignature:event.sent', '<b>{{who}}</b> sent it') },
  notified: {
    icon: Mail,
    tone: 'neutral',
    words: text('esignature:event.notified', '<b>{{who}}</b> was asked to sign'),
  },
  reminded: { icon: BellRing, tone: 'amber', words: text('esignature:event.reminded', '<b>{{who}}</b> was reminded') },
  opened: { icon: Eye, tone: 'teal', words: text('esignature:event.opened', '<b>{{who}}</b> opened it') },
  verified: {
    icon: ShieldCheck,
    tone: 'teal',
    words: text('esignature:event.verified', '<b>{{who}}</b> confirmed who they are'),
  },
  signed: { icon: PenLine, tone: 'green', words: text('esignature:event.signed', '<b>{{who}}</b> signed') },
  declined: { icon: CircleX, tone: 'red', words: text('esignature:event.declined', '<b>{{who}}</b> declined') },
  recalled: { icon: Ban, tone: 'neutral', words: text('esignature:event.recalled', '<b>{{who}}</b> recalled it') },
  expired: { icon: Hourglass, tone: 'orange', words: text('esignature:event.expired', 'Not signed in time') },
  completed: { icon: CircleCheck, tone: 'green', words: text('esignature:event.completed', 'All have signed') },
}

/** What has happened to an envelope, the latest first. */
export function EnvelopeEvents({ id }: { id: string }) {
  const { t } = useTranslation('esignature')
  const events = useQuery(envelopeEventsQuery(id))
  return (
    <QueryView query={events} size="panel" errorTitle={t('eventsFailed', 'What happened could not be loaded')}>
      {(rows) => (
        <Timeline
          items={rows.flatMap(({ id: eventId, event_type, person_name, details, created_at }) => {
            const look = looks[event_type]
            if (!look) return []
            const { reason } = jsonObject(details)
            const { icon, tone, words } = look
            const sentence = (
              <MarkedText text={t(words.key, words.english)} values={{ who: person_name ?? '' }} marks={{ b: <b /> }} />
            )
            return { id: eventId, at: created_at, icon, tone, sentence, text: typeof reason === 'string' && reason }
          })}
        />
      )}
    </QueryView>
  )
}
