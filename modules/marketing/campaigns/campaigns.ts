import { CalendarClock, CircleCheck, CirclePause, CircleSlash, FilePen, Layers, Send } from 'lucide-react'
import { personalizeText } from '~/packages/core/marketing/personalizeText'
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

export type CampaignStatus = 'draft' | 'scheduled' | 'queued' | 'sending' | 'sent' | 'paused' | 'cancelled'

export const campaignStatuses: States<CampaignStatus> = {
  draft: { label: text('marketing:status.draft', 'Draft'), icon: FilePen, tone: 'neutral' },
  scheduled: { label: text('marketing:status.scheduled', 'Scheduled'), icon: CalendarClock, tone: 'purple' },
  queued: { label: text('marketing:status.queued', 'Starting'), icon: Layers, tone: 'blue' },
  sending: { label: text('marketing:status.sending', 'Sending'), icon: Send, tone: 'blue' },
  sent: { label: text('marketing:status.sent', 'Sent'), icon: CircleCheck, tone: 'green' },
  paused: { label: text('marketing:status.paused', 'Paused'), icon: CirclePause, tone: 'amber' },
  cancelled: { label: text('marketing:status.cancelled', 'Cancelled'), icon: CircleSlash, tone: 'red' },
}

export const campaignStatus = (stored: string): CampaignStatus | undefined =>
  stored in campaignStatuses ? (stored as CampaignStatus) : undefined

/** Mails leave, or are about to. */
export const isRunning = (status: string): boolean => status === 'queued' || status === 'sending'

export const campaignList: RecordList = {
  id: 'campaigns',
  name: text('marketing:campaigns', 'Campaigns'),
  href: '/marketing/campaigns',
  sort: '-created_at',
  filters: [
    {
      id: 'status',
      kind: 'choice',
      label: text('marketing:statusLabel', 'Status'),
      choices: Object.entries(campaignStatuses).map(([value, { label }]) => ({ value, label })),
    },
    { id: 'created_by', kind: 'person', label: text('marketing:author', 'Written by') },
  ],
}

export const campaignAddress = (id: string): string => `${campaignList.href}/${id}`

/** Where the design of a campaign is changed. From there it leads back here. */
export const designAddress = ({ id, design_id }: { id: string; design_id: string | null }): string =>
  `/create/email-editor?design=${design_id}&campaign=${id}`

/** A name often is the subject, with fields that only readers have. */
export const campaignTitle = (name: string): string => personalizeText(name, { name: '…', email: '…' })

/** How many of those who got a mail did something with it, in percent. */
export const shareOf = (count: number, sent: number): number | undefined =>
  sent > 0 ? (100 * count) / sent : undefined

/** The local day and time as an instant. Undefined while one of them is missing: nothing leaves by mistake. */
export const instantOf = (day: string | null, time: string | null): string | undefined =>
  day && time ? new Date(`${day}T${time}`).toISOString() : undefined

/** Why somebody gets no mail. */
export type LeftOut = 'unsubscribed' | 'bounced' | 'complained' | 'no_news' | 'twice' | 'no_address'

export const leftOutWords: Record<LeftOut, ReturnType<typeof text>> = {
  unsubscribed: text('marketing:leftOut.unsubscribed', 'Unsubscribed'),
  bounced: text('marketing:leftOut.bounced', 'Bounced'),
  complained: text('marketing:leftOut.complained', 'Marked as spam'),
  no_news: text('marketing:leftOut.noNews', 'Wants no news and offers'),
  twice: text('marketing:leftOut.twice', 'Address twice'),
  no_address: text('marketing:leftOut.noAddress', 'No address'),
}
