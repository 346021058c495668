import { expect, it } from 'vitest'
import { searchedText, smsLogToMessage, socialMessageToMessage, type SmsLog, type SocialMessage } from './texts'

const log = { id: '1', transcript: 'Hi', created_at: '2026-05-14T08:00:00Z', status: 'sent' } as SmsLog
const post = { id: '2', message_text: 'Hi', created_at: '2026-05-14T08:00:00Z', status: 'received' } as SocialMessage

it('brings texts and messages of other services into one form', () => {
  const author = (direction: string | null, ai_handled: boolean) =>
    smsLogToMessage({ ...log, direction, ai_handled }, 't').authorKind
  expect([author('outbound', false), author('outbound', true), author('inbound', true), author(null, false)]).toEqual([
    'human_agent',
    'ai',
    'customer',
    'customer',
  ])
  expect(smsLogToMessage({ ...log, status: 'undelivered', metadata: { problem: 'Landline' } }, 't')).toMatchObject({
    id: 'cl_1',
    status: 'failed',
    problem: 'Landline',
  })
  const of = (platform: string, author_kind: string) => {
    const { channel, authorKind } = socialMessageToMessage(
      { ...post, platform, direction: 'outbound', author_kind },
      't',
    )
    return [channel, authorKind]
  }
  expect([of('whatsapp', 'user'), of('facebook', 'ai')]).toEqual([
    ['whatsapp', 'human_agent'],
    ['messenger', 'ai'],
  ])
})

it.each([
  ['912 34 567', '91234567'],
  ['+47 (0) 912', '+47912'],
  [' 24 plates ', '24 plates'],
])('looks for %j as %j', (typed, searched) => expect(searchedText(typed)).toBe(searched))
