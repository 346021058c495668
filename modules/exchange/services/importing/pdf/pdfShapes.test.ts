/*
 * Checks that shapeElement sets a clipPath only where the clip takes something off the shape.
 */
import { expect, it } from 'vitest'
import type { PathData } from '~/shared/drawing/vectors/paths/pathCommands'
import { boxAsPath } from './pdfClips'
import { shapeElement } from './pdfShapes'

const page = { x: 0, y: 0, width: 400, height: 600 }
const box = boxAsPath({ x: 100, y: 100, width: 200, height: 100 })
/**
 * Touches the same bounds as the box, 100 to 300 across and 100 to 200 down. Comparing bounds
 * alone would therefore find nothing to cut in any case; only the first, where the box's corners
 * stick out, needs a clipPath.
 */
const ellipse: PathData = {
  commands: [
    { type: 'M', x: 300, y: 150 },
    { type: 'C', x1: 300, y1: 178, x2: 255, y2: 200, x: 200, y: 200 },
    { type: 'C', x1: 145, y1: 200, x2: 100, y2: 178, x: 100, y: 150 },
    { type: 'C', x1: 100, y1: 122, x2: 145, y2: 100, x: 200, y: 100 },
    { type: 'C', x1: 255, y1: 100, x2: 300, y2: 122, x: 300, y: 150 },
    { type: 'Z' },
  ],
  fillRule: 'nonzero',
}

it.each([
  ['a box by an ellipse of its size', box, ellipse, true],
  ['a box by itself', box, box, false],
  ['an ellipse by itself', ellipse, ellipse, false],
  ['an ellipse by its box', ellipse, box, false],
])('cuts %s: %s', (_, path, clip, isCut) => {
  const mark = { kind: 'path' as const, index: 0, path, fill: '#0b4f6c', clip, clips: [clip], cover: 1 }
  expect(shapeElement(mark, page)?.clipPath !== undefined).toBe(isCut)
})
