import { expect, it } from 'vitest'
import { emailStats, type EmailEvent } from './emailStats'

const event = (eventType: string, campaignId: string | null, day: number): EmailEvent => ({
  source: campaignId ? 'campaign' : 'inbox',
  eventType,
  campaignId,
  createdAt: `2026-05-${day}T10:00:00Z`,
})

it('counts openings of campaigns only, and each campaign once', () => {
  const events = [
    event('opened', null, 14),
    event('clicked', 'spring', 13),
    event('opened', 'spring', 13),
    event('opened', 'autumn', 12),
  ]
  expect(emailStats(events)).toEqual({
    totalEmails: 4,
    totalCampaigns: 2,
    totalInbox: 1,
    totalOpened: 2,
    totalClicked: 1,
    lastEmailDate: '2026-05-14T10:00:00Z',
  })
  expect(emailStats([]).lastEmailDate).toBeNull()
})
