import { expect, it, test } from 'vitest'
import { addDialogAttachments } from './attachments'
import { isAutomatedErrorTicket } from './automatedErrors'
import { dateRangeForPreset } from './datePresets'
import { describeTicketFilters } from './describeTicketFilters'
import { splitName } from './requester'
import { parseDefaultStages } from './settings/defaultStages'
import { detectLanguageCode } from './ticket/language'
import { normalizeReplyDraft } from './ticket/replyDraft'
import { moveOnBoard, type TicketBoard } from './ticketBoard'
import type { ListedTicket } from './ticketsData'

test.each([
  ['this_week', '2026-05-13', '2026-05-11', null],
  ['this_week', '2026-05-11', '2026-05-11', null],
  ['last_week', '2026-05-13', '2026-05-04', '2026-05-11'],
  ['yesterday', '2026-03-01', '2026-02-28', '2026-03-01'],
  ['last_month', '2026-01-31', '2025-12-01', '2026-01-01'],
  ['older_than_7_days', '2026-05-13', null, '2026-05-06'],
  ['all', '2026-05-13', null, null],
])('reads the time "%s" on %s', (preset, today, after, before) => {
  const midnight = (day: string | null) => day && new Date(`${day}T00:00`).toISOString()
  const range = dateRangeForPreset(preset, new Date(`${today}T00:05`))
  expect(range).toEqual({ after: midnight(after), before: midnight(before) })
})

it('says in one line what a list is narrowed by', () => {
  const open = { search: '', status: 'open', priority: 'all', date: 'last_7_days' }
  expect(describeTicketFilters(open)).toBe('status open · date last 7 days')
  expect(describeTicketFilters({ search: '' })).toBe('No filters applied')
})

test.each([
  ['We send six plates.', 'Mats', 'Hi Mats,\n\nWe send six plates.\n\nBest regards,\nNadia'],
  ['Dear customer,\nThey come. [ Your  Name ]', 'Mats', 'Hi Mats,\nThey come. Nadia'],
  ['Hello mats,\nThey come.\nKind regards,\nThe kiln', 'Mats', 'Hello mats,\nThey come.\nKind regards,\nThe kiln'],
  ['They come.', '', 'Hi there,\n\nThey come.\n\nBest regards,\nNadia'],
  ['  ', 'Mats', ''],
  [
    'Hei Mats,\n\nDe er på vei.\n\nVennlig hilsen,\nNadia',
    'Mats',
    'Hei Mats,\n\nDe er på vei.\n\nVennlig hilsen,\nNadia',
  ],
])('gives the draft %j for "%s" its greeting and sign-off', (draft, customer, answer) => {
  expect(normalizeReplyDraft(draft, customer, 'Nadia')).toBe(answer)
})

test.each([
  ['釉薬のサンプル', 'JA'],
  ['两个样品', 'ZH'],
  ['Un plato para la mesa', 'ES'],
  ['Die Teller sind da', 'DE'],
  ['Six of the plates are chipped', null],
  ['To był prezent, o ile pamiętam', null],
])('takes %s for %s', (text, code) => expect(detectLanguageCode(text)).toBe(code))

test.each([
  ['ERR_PRICES', true],
  ['[error] Cannot open', true],
  ['0123456789abcdef0123456789abcdef', true],
  ['Error in our order', false],
])('knows by the subject %j whether a program wrote it: %s', (subject, isIt) => {
  expect(isAutomatedErrorTicket({ subject, category: 'general', custom_fields: null })).toBe(isIt)
})

it('takes as many files as fit, and names the others', () => {
  const file = (name: string, megabytes: number) => ({ name, type: '', size: megabytes * 2 ** 20 }) as File
  const { added, problems } = addDialogAttachments(
    [file('a.png', 9), file('b.png', 9)],
    [file('film.mov', 14), file('c.png', 9), file('d.png', 9), file('e.PNG', 2), file('run.exe', 1)],
  )
  expect(added.map(({ name }) => name)).toEqual(['c.png', 'e.PNG'])
  expect(problems).toEqual([
    { key: 'fileTooLarge', filename: 'film.mov' },
    { key: 'totalTooLarge' },
    { key: 'unsupportedFile', filename: 'run.exe' },
  ])
})

it('reads the stages of a rule, with the colours that everybody knows', () => {
  const stages = parseDefaultStages('New, In Progress,, QA、Done')
  expect(stages.map(({ name, color, is_terminal }) => [name, color, is_terminal])).toEqual([
    ['New', '#3b82f6', false],
    ['In Progress', '#f59e0b', false],
    ['QA', '#22c55e', false],
    ['Done', '#6b7280', true],
  ])
})

it('names a contact by what is known of them', () => {
  expect(splitName('Mats', 'mats@havn.example')).toMatchObject({ first_name: 'Mats', last_name: null })
  expect(splitName('', 'mats@havn.example')).toMatchObject({ first_name: 'mats', last_name: null })
})

it('moves a card with the numbers of both columns, also below what is loaded', () => {
  const card = (id: string, created_at: string) => ({ id, created_at }) as ListedTicket
  const [old, middle, fresh] = [card('old', '2026-01'), card('middle', '2026-02'), card('fresh', '2026-03')]
  const board: TicketBoard = {
    open: { tickets: [fresh, old], count: 2 },
    resolved: { tickets: [middle], count: 5 },
  }
  const columns = ({ open, resolved }: TicketBoard) =>
    [open, resolved].map((one) => [one?.tickets.map(({ id }) => id), one?.count])
  expect(columns(moveOnBoard(board, 'fresh', 'resolved'))).toEqual([
    [['old'], 1],
    [['fresh', 'middle'], 6],
  ])
  expect(columns(moveOnBoard(board, 'old', 'resolved'))).toEqual([
    [['fresh'], 1],
    [['middle'], 6],
  ])
})
