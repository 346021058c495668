/*
 * Checks how gradient lines are measured, turned and carried over to another kind, using a wide
 * box where shares and pixels differ.
 */
import { expect, it } from 'vitest'
import { angleOfLine, firstLines, lineForKind, turnLine } from './gradientLine'

it('turns a gradient about its middle, and keeps the line that was drawn', () => {
  const size = { width: 400, height: 100 }
  expect(angleOfLine(firstLines.linear, size)).toBe(90)
  // Turning to 0 degrees stretches the line from 100 to 400 pixels, so it still spans the box.
  const turned = turnLine({ ...firstLines.linear, x1: 0.5, x2: 0.5 }, size, 0)
  expect(Object.values(turned).map((one) => Math.round(one * 100))).toEqual([0, 50, 100, 50])
  expect(angleOfLine(turnLine(turned, size, -30), size)).toBe(-30)
  const drawn = { x1: 0.2, y1: 0.3, x2: 0.8, y2: 0.4 }
  expect(lineForKind(drawn, 'linear', 'radial')).toBe(drawn)
  expect(lineForKind(firstLines.linear, 'linear', 'radial')).toEqual(firstLines.radial)
})
