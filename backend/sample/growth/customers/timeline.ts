import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import type { dealRows } from './deals'

const launch = 'Retail launch, 14 stores'
const launchLinks = {
  workspace_id: halden,
  contact_id: sampleId('Ingrid Solberg'),
  company_id: sampleId('Nordhem Living'),
  deal_id: sampleId(launch),
}

type Change = [when: [day: number, clock: string], who: string, key: 'stage' | 'value', from: string, to: string]

const launchChanges: Change[] = [
  [[0, '08:47'], 'Maya Okafor', 'value', '101000', '128000'],
  [[-2, '09:58'], 'Priya Raman', 'stage', 'proposal', 'negotiation'],
  [[-9, '16:20'], 'Maya Okafor', 'value', '94000', '101000'],
  [[-13, '11:32'], 'Jonas Lind', 'stage', 'qualified', 'proposal'],
  [[-21, '10:04'], 'Maya Okafor', 'stage', 'lead', 'qualified'],
]

/** What people changed. That a record was made the database writes down by itself. */
export function timelineRows(start: SampleStart, deals: ReturnType<typeof dealRows>) {
  const closed = deals
    .filter((deal) => deal.actual_close_date)
    .map((deal) =>
      change(deal, 'stage', 'negotiation', deal.stage, deal.owner_id, `${deal.actual_close_date}T13:20:00Z`),
    )
  const deal = { id: sampleId(launch), name: launch }
  const launched = launchChanges.map(([[day, clock], who, key, from, to]) =>
    change(deal, key, from, to, sampleId(who), start.at(day, clock)),
  )
  return [...closed, ...launched]
}

function change(
  { id, name }: { id: string; name: string },
  key: 'stage' | 'value',
  from: string,
  to: string,
  actor_id: string,
  created_at: string,
) {
  const typed = (text: string) => (key === 'value' ? Number(text) : text)
  return {
    workspace_id: halden,
    entity_type: 'deal',
    entity_id: id,
    activity_type: 'updated',
    title: `Updated deal: ${name}`,
    description: `${key}: ${from} → ${to}`,
    actor_id,
    related_deal_id: id,
    metadata: { updates: { [key]: typed(to) }, previous: { name, [key]: typed(from) } },
    created_at,
  }
}

type Activity = {
  when: [day: number, clock: string]
  who?: string
  type: string
  direction?: 'inbound' | 'outbound'
  subject?: string
  text?: string
  details?: { duration_seconds: number }
}

const launchActivities: Activity[] = [
  {
    when: [-2, '10:05'],
    who: 'Maya Okafor',
    type: 'proposal_sent',
    direction: 'outbound',
    subject: 'Store launch, version 2',
  },
  {
    when: [-12, '09:30'],
    who: 'Maya Okafor',
    type: 'proposal_sent',
    direction: 'outbound',
    subject: 'Store launch, version 1',
  },
  {
    when: [-16, '13:00'],
    who: 'Maya Okafor',
    type: 'meeting',
    subject: 'Visit to the store in Stockholm',
    text: 'Henrik showed the shelves at the entrance. Room for 40 plates and 24 bowls in each store.',
    details: { duration_seconds: 90 * 60 },
  },
  {
    when: [-23, '17:45'],
    who: 'Priya Raman',
    type: 'note',
    text: 'Ingrid saw our shelf at the spring fair and asked for prices for all their stores.',
  },
]

/** Calls stand in their own log. */
export const launchCall = (start: SampleStart) => ({
  ...launchLinks,
  id: sampleId('Call about the shelf displays'),
  created_by: sampleId('Jonas Lind'),
  type: 'call',
  direction: 'outbound',
  from_number: '+442079460101',
  to_number: '+46701740610',
  status: 'completed',
  duration_seconds: 14 * 60,
  summary: 'Wants the shelf displays in oak. Sends store plans on Thursday.',
  created_at: start.at(-2, '15:20'),
})

export const activityRows = (start: SampleStart) =>
  launchActivities.map(({ when, who, type, direction, subject, text, details }) => ({
    ...launchLinks,
    activity_type: type,
    direction: direction ?? null,
    subject: subject ?? null,
    description: text ?? null,
    metadata: details ?? {},
    activity_date: start.at(...when),
    created_by: who ? sampleId(who) : null,
    created_at: start.at(...when),
  }))
