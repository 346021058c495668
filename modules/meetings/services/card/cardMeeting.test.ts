import { expect, it } from 'vitest'
import { type CardMeeting, cardStateOf } from './cardMeeting'

const at = (time: string) => `2026-05-14T${time}:00Z`
const visitor = (id: string, joinedAt: string | null, leftAt: string | null = null) => ({
  id,
  name: id,
  userId: id,
  joinedAt: joinedAt && at(joinedAt),
  leftAt: leftAt && at(leftAt),
})
const meeting = {
  title: 'Glazes',
  status: 'live',
  scheduledAt: null,
  startedAt: at('10:00'),
  endedAt: null,
  isClosed: false,
}

it.each<[says: string, changes: Partial<CardMeeting>, state: object]>([
  ['who is there', { visitors: [visitor('ann', '10:00'), visitor('bo', '10:01', '10:05')] }, { kind: 'running' }],
  ['when the last one left', { visitors: [visitor('ann', '10:00', '10:20')] }, { kind: 'ended', at: at('10:20') }],
  ['that nobody came yet', { status: 'draft', visitors: [visitor('ann', null)] }, { kind: 'empty' }],
  ['when it is', { status: 'scheduled', scheduledAt: at('15:00') }, { kind: 'planned', at: at('15:00') }],
  [
    'that it is over, though it was planned for later',
    { status: 'scheduled', scheduledAt: at('15:00'), endedAt: at('11:50'), isClosed: true },
    { kind: 'ended' },
  ],
  ['that it was called off', { status: 'cancelled', scheduledAt: at('15:00') }, { kind: 'cancelled' }],
  [
    'only who came the last time to a series',
    {
      status: 'scheduled',
      endedAt: at('10:30'),
      visitors: [visitor('old', '08:00', '08:30'), visitor('ann', '10:00', '10:30')],
    },
    { kind: 'ended', people: [{ id: 'ann' }] },
  ],
])('tells %s', (_says, changes, state) => {
  expect(cardStateOf({ ...meeting, visitors: [], ...changes }, new Date(at('12:00')))).toMatchObject(state)
})
