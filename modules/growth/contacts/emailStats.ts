import { jsonObject } from '~/packages/db/jsonObject'
import type { Activity } from '~/modules/growth/services/useCrmActivities'

/** One thing that happened to a mail: sent, received, opened, clicked. */
export type EmailEvent = {
  source: 'campaign' | 'inbox'
  eventType: string
  campaignId: string | null
  createdAt: string
}

export type EmailStats = {
  totalEmails: number
  totalCampaigns: number
  totalInbox: number
  totalOpened: number
  totalClicked: number
  lastEmailDate: string | null
}

/** Mails of a campaign name it; all others went through a mailbox. */
export function emailEventOf({ activity_type, activity_date, created_at, metadata }: Activity): EmailEvent {
  const { campaign_id } = jsonObject(metadata)
  const campaignId = typeof campaign_id === 'string' ? campaign_id : null
  return {
    source: campaignId ? 'campaign' : 'inbox',
    eventType: activity_type.toLowerCase().replace(/^email_/, ''),
    campaignId,
    createdAt: activity_date ?? created_at,
  }
}

/** What became of the mails with a contact, from the latest to the first. */
export function emailStats(events: EmailEvent[]): EmailStats {
  const campaign = events.filter((event) => event.source === 'campaign')
  const count = (type: string) => campaign.filter((event) => event.eventType === type).length
  return {
    totalEmails: events.length,
    totalCampaigns: new Set(campaign.map((event) => event.campaignId)).size,
    totalInbox: events.length - campaign.length,
    totalOpened: count('opened'),
    totalClicked: count('clicked'),
    lastEmailDate: events[0]?.createdAt ?? null,
  }
}
