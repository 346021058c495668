/*
 * Checks how `withEarlier` joins a new colour change with postponed ones, both onward and back to
 * the first colour.
 */
import { expect, it } from 'vitest'
import { withEarlier } from './colorChanges'

it('takes designs along that did not follow an earlier change, and asks about those no more', () => {
  const earlier = (id: string, colors: Record<string, string>) => ({ id, change: { assetName: 'Cobalt', colors } })
  const postponed = [earlier('first', { '#111111': '#222222' }), earlier('other', { '#777777': '#888888' })]
  const { whole, answered } = withEarlier({ assetName: 'Cobalt', colors: { '#222222': '#333333' } }, postponed)
  // #111111 became #222222, which now becomes #333333, so both lead there. "other" shares no
  // colour and stays unanswered.
  expect(whole.colors).toEqual({ '#111111': '#333333', '#222222': '#333333' })
  expect(answered).toEqual(['first'])
  // Back to where it began: what never followed is right again.
  const back = withEarlier({ assetName: 'Cobalt', colors: { '#222222': '#111111' } }, postponed)
  expect(back.whole.colors).toEqual({ '#222222': '#111111' })
})
