/*
 * Strokes one gradient line through the shape painter and reads the operators back as text,
 * checking that the line becomes a clipped area filled with shading.
 */
import { PDFContext, PDFOperatorNames } from '@cantoo/pdf-lib'
import { expect, it } from 'vitest'
import { identity } from '~/shared/drawing/vectors/geometry'
import { createPdfDrawing } from './pdfDrawing'
import { createShapePainter } from './pdfShapes'

it('draws a line in all of its colours', () => {
  const context = PDFContext.create()
  const drawing = createPdfDrawing(context)
  const stop = (offset: number, r: number) => ({ offset, color: { r, g: 0, b: 0 }, cover: 1 })
  const commands = [
    { type: 'M' as const, x: 0, y: 0 },
    { type: 'L' as const, x: 100, y: 0 },
  ]
  const points: [number, number, number, number] = [0, 0, 100, 0]
  const ink = { kind: 'linear' as const, points, matrix: identity, stops: [stop(0, 0), stop(1, 1)] }
  createShapePainter(context).drawShape(drawing, { commands, fillRule: 'nonzero', line: { ink, width: 10 } })
  // Operands print before the operator's name, so a clip is the bare name while a shading fill has
  // its resource name in front. In a point such as `0 5 m`, the second part is y, half the width
  // of 10.
  const written = drawing.operators.map(String)
  expect(written).toContain(PDFOperatorNames.ClipNonZero)
  expect(written.some((operator) => operator.endsWith(PDFOperatorNames.ShadingFill))).toBe(true)
  // As thick as the line.
  expect(
    written.filter((operator) => / [ml]$/.test(operator)).map((operator) => Math.abs(Number(operator.split(' ')[1]))),
  ).toEqual([5, 5, 5, 5])
})
