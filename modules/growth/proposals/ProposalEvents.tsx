import type { UseQueryResult } from '@tanstack/react-query'
import { CircleCheck, CircleX, Clock, Download, Eye, Send, type LucideIcon } from 'lucide-react'
import { useEffect } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useProfile } from '~/packages/core/people/useProfile'
import { typedHand } from '~/shared/documents/signatureMarkup'
import { loadWebFont } from '~/shared/signing/loadWebFont'
import { classes } from '~/shared/ui/classes'
import { QueryView } from '~/shared/ui/QueryView'
import { writeMoment } from '~/shared/ui/times'
import type { ProposalEvent } from './proposalsData'

type Look = { icon: LucideIcon; tone: string }
const looks: Partial<Record<string, Look>> = {
  sent: { icon: Send, tone: 'bg-blue-soft text-blue-text' },
  opened: { icon: Eye, tone: 'bg-green-soft text-green-text' },
  viewed: { icon: Eye, tone: 'bg-muted text-muted-foreground' },
  downloaded: { icon: Download, tone: 'bg-purple-soft text-purple-text' },
  signed: { icon: CircleCheck, tone: 'bg-green-soft text-green-text' },
  declined: { icon: CircleX, tone: 'bg-red-soft text-red-text' },
}

/** How something that happened to a document looks. */
export const engagementEventIcon = (kind: string): Look =>
  looks[kind] ?? { icon: Clock, tone: 'bg-muted text-muted-foreground' }

/** What the customer did with a proposal, and with what they signed. */
export function ProposalEvents({ query }: { query: UseQueryResult<ProposalEvent[]> }) {
  const { t, i18n } = useTranslation('proposals')
  return (
    <QueryView query={query} size="panel" errorTitle={t('historyFailed', 'What happened could not be loaded')}>
      {(events) => (
        <ol className="grid gap-4">
          {events.map((event) => {
            const { icon: Icon, tone } = engagementEventIcon(event.kind)
            return (
              <li key={event.id} className="flex gap-3 text-sm">
                <span className={classes('flex size-7 shrink-0 items-center justify-center rounded-full', tone)}>
                  <Icon size={14} aria-hidden />
                </span>
                <div className="min-w-0 flex-1 pt-0.5">
                  <EventWords event={event} />
                  <time dateTime={event.created_at} className="block text-xs text-subtle-foreground">
                    {writeMoment(event.created_at, i18n.language)}
                  </time>
                </div>
              </li>
            )
          })}
        </ol>
      )}
    </QueryView>
  )
}

/** A signature that somebody has typed, in the hand of the paper. */
function TypedName({ children }: { children: string | null }) {
  useEffect(() => void loadWebFont(typedHand, [400]), [])
  return (
    <span
      style={{ fontFamily: `${typedHand}, cursive` }}
      className="my-2 block rounded-md border bg-card px-3 py-2 text-2xl"
    >
      {children}
    </span>
  )
}

function EventWords({ event }: { event: ProposalEvent }) {
  const { t } = useTranslation('proposals')
  const { profile } = useProfile(event.created_by ?? undefined)
  const { kind, person_name, person_title, email, reason, signature_data, signature_type } = event
  const quiet = 'block text-xs text-muted-foreground wrap-anywhere'
  if (kind === 'sent') {
    const to = Array.isArray(event.to) ? event.to.map(String).join(', ') : ''
    return (
      <>
        <span className="font-medium">
          {t('eventSent', 'Sent by {{name}}', { name: profile?.display_name ?? '…' })}
        </span>
        {to && <span className={quiet}>{to}</span>}
      </>
    )
  }
  if (kind === 'opened') return <span className="font-medium">{t('eventOpened', 'Opened by the customer')}</span>
  if (kind === 'viewed') return <span>{t('eventViewed', 'Read again by the customer')}</span>
  if (kind === 'downloaded') return <span>{t('eventSaved', 'Printed or saved by the customer')}</span>
  if (kind === 'declined') {
    return (
      <>
        <span className="font-medium">
          {person_name
            ? t('eventDeclinedBy', 'Declined by {{name}}', { name: person_name })
            : t('declined', 'Declined')}
        </span>
        {reason && <span className="mt-1 block rounded-md bg-muted px-3 py-2 wrap-anywhere">{reason}</span>}
      </>
    )
  }
  return (
    <>
      <span className="font-medium">{t('eventSigned', 'Signed by {{name}}', { name: person_name ?? '' })}</span>
      {person_title && <span className={quiet}>{person_title}</span>}
      <span className={quiet}>
        {email ? t('proven', '{{email}}, confirmed', { email }) : t('notProven', 'Address not confirmed')}
      </span>
      {signature_type === 'draw' && signature_data?.startsWith('data:image/png') ? (
        <img
          src={signature_data}
          alt={t('signature', 'Signature')}
          className="my-2 h-16 max-w-full rounded-md border bg-[white] object-contain px-3"
        />
      ) : (
        <TypedName>{signature_data}</TypedName>
      )}
    </>
  )
}
