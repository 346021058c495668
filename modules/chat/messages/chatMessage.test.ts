import { expect, it } from 'vitest'
import { type ChatMessage, mergeMessages, normalizeChatMessage } from './chatMessage'

const message = (id: string, second: number, more: Partial<ChatMessage> = {}): ChatMessage => ({
  ...normalizeChatMessage({ id, channel_id: 'c', user_id: 'maya', content: id }),
  created_at: new Date(second * 1000).toISOString(),
  updated_at: new Date(second * 1000).toISOString(),
  ...more,
})

it('keeps one copy of each message in the order of time, whatever comes first or twice', () => {
  const sent = message('b', 2, { updated_at: '', _state: 'sending', user_reaction_emojis: ['👍'] })
  const shown = mergeMessages([message('c', 3), sent], [message('a', 1), message('b', 2), message('c', 3)])
  expect(shown.map(({ id }) => id)).toEqual(['a', 'b', 'c'])
  expect([shown[1]?._state, shown[1]?.user_reaction_emojis]).toEqual([undefined, ['👍']])

  const edited = message('a', 1, { content: 'New', updated_at: new Date(9000).toISOString() })
  const [late] = mergeMessages([edited], [message('a', 1)])
  expect(late?.content).toBe('New')
  expect(mergeMessages(shown, [message('b', 2, { is_deleted: true })]).map(({ id }) => id)).toEqual(['a', 'c'])
  const answered = message('b', 2, { is_deleted: true, reply_count: 2, updated_at: new Date(9000).toISOString() })
  expect(mergeMessages(shown, [answered]).map(({ is_deleted }) => is_deleted)).toEqual([false, true, false])
})

it('knows its own message in a row with another id', () => {
  const sent = message('mine', 2, { content: 'Hi', updated_at: '', _state: 'sending' })
  const stored = message('stored', 5, { content: 'Hi' })
  const other = message('other', 5, { content: 'Hi', user_id: 'aiko' })
  expect(mergeMessages([sent], [stored, other]).map(({ id }) => id)).toEqual(['other', 'stored'])
})
