import { expect, it } from 'vitest'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { animationStartState } from './animationState'
import { pageMovements, pageTimes } from './pageMotion'

const fade = { type: 'fade', duration: 500 }
const box = (id: string, y: number, more: Partial<CanvasElement> = {}): CanvasElement => ({
  id,
  type: 'rectangle',
  y,
  ...more,
})
const three = [
  box('low', 300, { animation: fade }),
  box('high', 0, { animation: fade }),
  box('middle', 100, { animation: fade }),
]

it('plays elements at once, or from the top down one after the other', () => {
  expect(pageTimes({ elements: three })).toEqual({ entrance: 500, stand: 5000, total: 6000 })
  const inTurn = { elements: three, animateTogether: false, pageDuration: { duration: 3000 } }
  expect(pageTimes(inTurn)).toEqual({ entrance: 1500, stand: 3000, total: 6000 })
  expect(pageMovements(inTurn).map(({ id, animation }) => [id, animation.delay])).toEqual([
    ['high', 0],
    ['middle', 500],
    ['low', 1000],
  ])
})

it('gives the movement of the page to what has none of its own, but not to what is hidden or lies in a group', () => {
  const elements = [
    box('still', 0, { animation: { type: 'none' } }),
    box('own', 1, { animation: { type: 'zoom', delay: 200, duration: 0 } }),
    box('hidden', 2, { visible: false }),
    box('member', 3, { parentId: 'group' }),
  ]
  const page = { elements, defaultAnimation: { type: 'rise', duration: 400 } }
  expect(pageMovements(page).map(({ id, animation }) => [id, animation.type])).toEqual([
    ['still', 'rise'],
    ['own', 'zoom'],
  ])
  expect(pageTimes(page).entrance).toBe(700)
})

it('plays movements of older designs as their nearest', () => {
  expect(animationStartState('typewriter')).toEqual(animationStartState('wipe'))
  expect(animationStartState('unknown')).toEqual({})
})
