import { expect, it } from 'vitest'
import { buildCleanupChips, changedCounts, changedRow, isInView, linkedMailbox, type MailRow } from './mail'
import { parseUnsubscribe } from './unsubscribe'

const row = (changes: Partial<MailRow> = {}) =>
  ({
    id: crypto.randomUUID(),
    folder: 'inbox',
    custom_folder_id: null,
    snoozed_until: null,
    focused: true,
    is_read: false,
    labels: [],
    ...changes,
  }) as unknown as MailRow

it.each([
  ['an archived mail', row(), { folder: 'archive' }, 'archive'],
  ['mail from a folder of one’s own', row({ custom_folder_id: 'f' }), { folder: 'inbox' }, 'inbox'],
  [
    'a sent mail that comes back from the bin',
    row({ folder: 'trash', is_outbound: true }),
    { folder: 'inbox' },
    'sent',
  ],
  [
    'a failed mail that comes back',
    row({ folder: 'trash', is_outbound: true, delivery_status: 'failed' }),
    { folder: 'inbox' },
    'failed',
  ],
  ['a draft that comes back', row({ folder: 'trash', is_draft: true }), { folder: 'inbox' }, 'drafts'],
  ['a snoozed mail', row(), { snoozed_until: '2026-05-14T06:00:00Z' }, 'snoozed'],
  ['a labelled mail', row(), { add_label: 'Press' }, 'label-Press'],
])('finds %s where it belongs', (_, before, changes, view) => {
  expect(isInView(changedRow(before, changes), view)).toBe(true)
  expect(isInView(before, view)).toBe(false)
})

it('keeps the numbers in step, and none below nothing', () => {
  const unread = row()
  const changes = [unread, row({ is_read: true })].map((before) => ({
    before,
    after: changedRow(before, { folder: 'archive' }),
  }))
  expect(changedCounts({ inbox: 3, other: 1, reply: 2 }, changes)).toEqual({ inbox: 2, other: 1, reply: 2 })
  expect(changedCounts({ inbox: 0 }, changes)).toEqual({ inbox: 0 })
})

it('offers to clear what there is enough of, each mail once', () => {
  const newsletters = Array.from({ length: 3 }, () => row({ ai_category: 'newsletter', ai_priority: 'low' }))
  const chips = buildCleanupChips([...newsletters, row({ ai_category: 'notification' }), row({ ai_priority: 'low' })])
  expect(chips).toMatchObject([
    { key: 'newsletter', kind: 'newsletter', ruleCategory: 'newsletter', emailIds: newsletters.map(({ id }) => id) },
  ])
})

it.each([
  ['b', 'b'],
  ['SUPPORT@kiln.example', 'b'],
  ['support', 'a'],
  ['nobody@kiln.example', undefined],
])('opens the mailbox that a link calls "%s"', (link, id) => {
  const mailboxes = [
    { id: 'own', email_address: 'help@kiln.example', mailbox_type: 'personal' },
    { id: 'a', email_address: 'Hello@kiln.example', mailbox_type: 'shared' },
    { id: 'b', email_address: 'support@kiln.example', mailbox_type: 'shared' },
  ]
  expect(linkedMailbox(link, mailboxes)?.id).toBe(id)
})

it.each([
  ['<mailto:leave@a.example?subject=Off%20me>', { mailto: { to: 'leave@a.example', subject: 'Off me' } }],
  ['<ftp://a.example>, <https://a.example/b>', { httpUrl: 'https://a.example/b' }],
  ['<ftp://a.example>', null],
])('reads how to leave a list from %s', (value, info) => {
  const found = parseUnsubscribe({ 'List-Unsubscribe': [value], 'LIST-UNSUBSCRIBE-POST': 'List-Unsubscribe=One-Click' })
  expect(found).toEqual(info && { oneClick: true, listId: undefined, ...info })
})
