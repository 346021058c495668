import { CircleCheck, CircleDashed, CirclePause, CircleX, Clock, Send } from 'lucide-react'
import { text } from '~/packages/core/text'
import { jsonText, type JsonObject } from '~/packages/db/jsonObject'
import type { States } from '~/shared/records/states'

export type CampaignState =
  | 'draft'
  | 'queued'
  | 'scheduled'
  | 'sending'
  | 'sent'
  | 'paused'
  | 'failed'
  | 'aborted'
  | 'cancelled'

export const campaignStates: States<CampaignState> = {
  draft: { label: text('admin:campaigns.draft', 'Draft'), icon: CircleDashed, tone: 'neutral' },
  queued: { label: text('admin:campaigns.queued', 'Queued'), icon: Clock, tone: 'blue' },
  scheduled: { label: text('admin:campaigns.scheduled', 'Scheduled'), icon: Clock, tone: 'blue' },
  sending: { label: text('admin:campaigns.sending', 'Sending'), icon: Send, tone: 'amber' },
  sent: { label: text('admin:campaigns.sent', 'Sent'), icon: CircleCheck, tone: 'green' },
  paused: { label: text('admin:campaigns.paused', 'Paused'), icon: CirclePause, tone: 'amber' },
  failed: { label: text('admin:campaigns.ended.failed', 'Failed'), icon: CircleX, tone: 'red' },
  aborted: { label: text('admin:campaigns.ended.aborted', 'Stopped'), icon: CircleX, tone: 'red' },
  cancelled: { label: text('admin:campaigns.ended.cancelled', 'Cancelled'), icon: CircleX, tone: 'neutral' },
}

/** Where all of them are listed. */
export const campaignList = '/super-admin/announcements?tab=mail'

export type PlatformCampaign = {
  id: string
  name: string
  subject: string
  html_content: string
  from_name: string
  reply_to: string
  audience: 'everyone' | 'admins'
  target_workspace_ids: string[]
  target_locales: string[]
  /** Undefined for one that only the mail platform knows; `stored` is its name there. */
  status: CampaignState | undefined
  stored: string
  scheduled_at: string | null
  created_at: string | null
  /** When it began to leave. */
  left_at: string | null
  recipient_count: number
  queued_count: number
  is_queued: boolean
  /** The mail platform may give them for one campaign alone. */
  hasFigures: boolean
  sent_count: number
  open_count: number
  click_count: number
  bounce_count: number
  unsubscribe_count: number
}

const numberOf = (value: unknown) => (typeof value === 'number' ? value : 0)
const textsOf = (value: unknown) =>
  Array.isArray(value) ? value.filter((one): one is string => typeof one === 'string') : []

/** A campaign as the mail platform hands it over. It may leave fields out, and know states of its own. */
export function campaignOf(record: JsonObject): PlatformCampaign {
  const written = (name: string) => jsonText(record[name])
  const status = written('status')
  return {
    id: written('id'),
    name: written('name'),
    subject: written('subject'),
    html_content: written('html_content'),
    from_name: written('from_name'),
    reply_to: written('reply_to'),
    audience: record.audience === 'admins' ? 'admins' : 'everyone',
    target_workspace_ids: textsOf(record.target_workspace_ids),
    target_locales: textsOf(record.target_locales),
    status: status in campaignStates ? (status as CampaignState) : undefined,
    stored: status,
    scheduled_at: jsonText(record.scheduled_at) || null,
    created_at: jsonText(record.created_at) || null,
    left_at: jsonText(record.started_at) || jsonText(record.sent_at) || null,
    recipient_count: numberOf(record.recipient_count),
    queued_count: numberOf(record.queued_count),
    is_queued: record.is_queued !== false,
    hasFigures: typeof record.sent_count === 'number' || status === 'draft',
    sent_count: numberOf(record.sent_count),
    open_count: numberOf(record.open_count),
    click_count: numberOf(record.click_count),
    bounce_count: numberOf(record.bounce_count),
    unsubscribe_count: numberOf(record.unsubscribe_count),
  }
}

/** The addresses in a typed text, which commas part. */
export const addressesIn = (typed: string): string[] =>
  typed
    .split(',')
    .map((address) => address.trim())
    .filter(Boolean)

/** Somebody closed the page while people were being queued, or paused what was on its way. */
export const canContinue = ({ status, is_queued }: Pick<PlatformCampaign, 'status' | 'is_queued'>): boolean =>
  status === 'paused' || (!is_queued && (status === 'queued' || status === 'scheduled'))
