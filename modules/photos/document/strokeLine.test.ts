/*
 * Checks in which order `createStrokeLine` runs steps and strokes, by noting each event in `done`.
 * A step runs at once while nothing is pending, and otherwise after the pending stroke is kept.
 */
import { expect, it } from 'vitest'
import { createStrokeLine } from './strokeLine'

it('takes back the stroke that was drawn last, also before it is a step', async () => {
  const strokes = createStrokeLine()
  const done: string[] = []
  strokes.step(() => done.push('back at once'))
  expect(done).toEqual(['back at once'])

  let keep = () => undefined as void
  // Sent already, but kept only when `keep` is called, so the step below must wait.
  strokes.add({ sent: Promise.resolve(), kept: new Promise<void>((resolve) => (keep = resolve)) })
  strokes.step(() => done.push('back'))
  const next = strokes.begin(async () => void done.push('next stroke'))
  await Promise.resolve()
  expect(done).toHaveLength(1)
  done.push('first stroke is a step')
  keep()
  await next
  expect(done.slice(1)).toEqual(['first stroke is a step', 'back', 'next stroke'])

  // A stroke that failed holds nobody up.
  await expect(strokes.take(() => Promise.reject(new Error('no layer')))).rejects.toThrow('no layer')
  await strokes.take(async () => void done.push('after it'))
  expect(done.at(-1)).toBe('after it')
})
