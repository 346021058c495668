import { expect, it } from 'vitest'
import { newTurns } from './turns'

it('lets senders take turns, and refuses only who piles up far more than others', async () => {
  const take = newTurns()
  const done: string[] = []
  const ask = (sender: string) => take(sender, async () => void done.push(sender))
  const failing = take('a', () => Promise.reject(new Error('No')))
  const all = Promise.allSettled('a a a b b c'.split(' ').map(ask))
  await expect(failing).rejects.toThrow('No')
  await all
  expect(done.join('')).toBe('abcaba')

  const flood = await Promise.allSettled(Array.from({ length: 400 }, () => ask('a')))
  expect(flood.filter(({ status }) => status === 'rejected').length).toBeGreaterThan(90)
  await expect(ask('b')).resolves.toBeUndefined()
  await expect(Promise.all(Array.from({ length: 400 }, () => ask('')))).resolves.toHaveLength(400)
})
