import { Bell } from 'lucide-react'
import { expect, it } from 'vitest'
import { notificationItem, offeredItem, requestItem, type Request } from './catchUp'
import { canBeDone, groupItems, mergeItems } from './mergeItems'
import { destinationOf, type Notification } from './notifications'

const news = (fields: Partial<Notification>): Notification => ({
  id: 'n1',
  type: null,
  title: 'News',
  message: null,
  priority: null,
  link: null,
  related_entity_type: null,
  related_entity_id: null,
  workspace_id: 'w1',
  is_read: false,
  read_at: null,
  created_at: '2026-05-14T08:00:00+00:00',
  details: null,
  source: null,
  ...fields,
})

it.each<[Partial<Notification>, string | undefined]>([
  [{ type: 'chat_mention', link: '/wiki', details: { channel_id: 'c1' } }, '/wiki'],
  [{ type: 'chat_mention', details: { channel_id: 'c1', message_id: 'm1' } }, '/chat/c1?messageId=m1&t=5'],
  [{ type: 'mention', details: { url: '/wiki' } }, '/wiki'],
  [{ type: 'calendar_invite', details: { event_id: 'e1' } }, '/intelligence/calendar?event=e1'],
  [
    { type: 'meeting_invite', details: { start_time: '2026-05-14T09:30:00Z' } },
    '/intelligence/calendar?date=2026-05-14',
  ],
  [{ type: 'meeting_invite', details: { join_url: '/meet/1', event_id: 'e1' } }, '/meet/1'],
  [{ related_entity_type: 'deal', related_entity_id: 'd1' }, '/deal/d1'],
  [{ related_entity_type: 'kiln', related_entity_id: 'k1' }, undefined],
])('opens what %o is about', (fields, address) => {
  const addressOf = (kind: string, id: string) => (kind === 'deal' ? `/deal/${id}` : undefined)
  expect(destinationOf(news(fields), new Date(5), addressOf)?.to).toBe(address)
})

const request = (fields: Partial<Request>): Request => ({
  id: 'r1',
  title: 'Glazes',
  subtitle: '',
  kind: 'export',
  status: 'running',
  createdAt: '2026-05-14T09:00:00+00:00',
  ...fields,
})

it('puts what is urgent first, whatever its source, and the newest of each group first', () => {
  const items = [
    notificationItem(news({ id: 'old', type: 'chat_mention' }), new Map()),
    notificationItem(news({ id: 'task', priority: 'high' }), new Map()),
    requestItem(request({ id: 'export' })),
    requestItem(request({ id: 'approval', kind: 'approval' })),
    notificationItem(news({ id: 'deal', related_entity_type: 'deal' }), new Map()),
  ]
  expect(groupItems(items).map((group) => group.items.map(({ ref }) => ref.id))).toEqual([
    ['approval', 'old'],
    ['task'],
    ['export', 'deal'],
  ])
})

it('shows an approval once, also where news tell of it', () => {
  const asked = (id: string, related_entity_id: string) =>
    notificationItem(news({ id, type: 'approval_requested', related_entity_id }), new Map())
  const items = mergeItems(
    [asked('here', 'a1'), asked('elsewhere', 'a2')],
    [requestItem(request({ id: 'a1', kind: 'approval' }))],
  )
  expect(items.map(({ ref }) => ref.id)).toEqual(['elsewhere', 'a1'])
})

it.each<[Partial<Request>, string, boolean]>([
  [{ progress: 41.6 }, '42%', false],
  [{ kind: 'import', progress: 41.6, status: 'awaiting_review' }, 'awaiting review', true],
  [{ kind: 'approval', status: 'pending' }, 'pending', false],
])('says how far the request %o is, and whether it can be put aside', (fields, words, isDone) => {
  const item = requestItem(request(fields))
  expect([item.preview, canBeDone(item)]).toEqual([words, isDone])
})

it('shows what a module hands in once, and is done with the notices of it, too', () => {
  const offer = (id: string) =>
    offeredItem({
      id,
      icon: Bell,
      tone: 'blue',
      sender: '',
      title: '',
      reason: '',
      priority: { score: 35, tier: 'important' },
      at: '2026-05-14T08:00:00+00:00',
      href: '/',
      actions: [],
    })
  const told = [
    news({ id: 'given', type: 'task_assigned', related_entity_type: 'task', related_entity_id: 'task' }),
    news({ id: 'invited', type: 'calendar_invite', details: { event_id: 'event' } }),
    news({ id: 'answered', type: 'contact_answered', link: '/intelligence/mail?mailbox=m&message=mail' }),
    // Says something else of the same task.
    news({ id: 'named', type: 'mention', related_entity_type: 'task', related_entity_id: 'task' }),
  ].map((notice) => notificationItem(notice, new Map()))
  const items = mergeItems(told, [], ['task', 'event', 'mail', 'other'].map(offer))
  expect(items.map(({ ref, notices }) => [ref.id, notices])).toEqual([
    ['named', undefined],
    ['task', ['given']],
    ['event', ['invited']],
    ['mail', ['answered']],
    ['other', undefined],
  ])
})
