import { expect, it } from 'vitest'
import {
  applyStroke,
  copyArea,
  emptyMask,
  joinedArea,
  type KeepMask,
  putArea,
  type RefineBrush,
  stampBrushDab,
  stampBrushLine,
} from './refineMask'

const brush: RefineBrush = { mode: 'erase', size: 9, softness: 0, strength: 0.5 }
const whole = (width = 40, height = 20): KeepMask => {
  const mask = emptyMask(width, height)
  mask.values.fill(255)
  return mask
}
const at = ({ width, values }: KeepMask, x: number, y: number) => values[y * width + x]

it('takes no more away in one stroke than its strength, however often it passes; the next one goes on from there', () => {
  const [mask, stroke] = [whole(), emptyMask(40, 20)]
  const before = whole()
  for (const x of [10, 10, 12, 10]) {
    const area = stampBrushDab(stroke, x, 10, brush)!
    applyStroke(mask, before, stroke, brush, area)
  }
  expect(at(mask, 10, 10)).toBeCloseTo(127.5, -0.5)
  const second = emptyMask(40, 20)
  const area = stampBrushDab(second, 10, 10, brush)!
  const kept = { ...mask, values: mask.values.slice() }
  applyStroke(mask, kept, second, brush, area)
  expect(at(mask, 10, 10)).toBeCloseTo(64, -0.5)
  applyStroke(mask, kept, second, { ...brush, mode: 'restore', strength: 1 }, area)
  expect([at(mask, 10, 10), at(mask, 30, 10)]).toEqual([255, 255])
})

it('is hard or soft at its edge, and draws an even line that stays on the picture', () => {
  const [hard, soft] = [emptyMask(40, 20), emptyMask(40, 20)]
  stampBrushDab(hard, 10.5, 10.5, brush)
  stampBrushDab(soft, 10.5, 10.5, { ...brush, softness: 100 })
  expect([at(hard, 10, 10), at(hard, 13, 10), at(hard, 16, 10)]).toEqual([255, 255, 0])
  expect(at(soft, 10, 10)).toBe(255)
  expect(at(soft, 13, 10)).toBeLessThan(140)
  const line = emptyMask(40, 20)
  const touched = stampBrushLine(line, { x: -5, y: 4 }, { x: 60, y: 4 }, brush)
  expect(touched).toMatchObject({ x: 0, width: 40 })
  expect(Array.from({ length: 40 }, (_, x) => at(line, x, 4)).every((value) => value === 255)).toBe(true)
})

it('gives back what lay under a stroke', () => {
  const mask = whole()
  const area = joinedArea({ x: 3, y: 2, width: 4, height: 4 }, { x: 9, y: 8, width: 2, height: 2 })!
  const copy = copyArea(mask, area)
  mask.values.fill(0)
  putArea(mask, area, copy)
  expect([at(mask, 3, 2), at(mask, 10, 9), at(mask, 11, 9), at(mask, 2, 2)]).toEqual([255, 255, 0, 0])
})
