import { expect, it, vi } from 'vitest'
import { exportCanvasToPngBlob } from './exportCanvasToPngBlob'
import { paintedArea } from './trimmedCanvas'

function canvasThat(answers: (give: (blob: Blob | null) => void) => void, width = 10): HTMLCanvasElement {
  const canvas = document.createElement('canvas')
  return Object.assign(canvas, { width, height: 100, toBlob: answers })
}

it('gives a picture or says why there is none, and never waits for ever', async () => {
  vi.useFakeTimers()
  const picture = new Blob(['picture'])
  await expect(exportCanvasToPngBlob(canvasThat((give) => give(picture)))).resolves.toBe(picture)
  await expect(exportCanvasToPngBlob(canvasThat((give) => give(picture), 0))).rejects.toThrow('zero dimensions')
  await expect(exportCanvasToPngBlob(canvasThat((give) => give(new Blob())))).rejects.toThrow('an empty image')
  const waiting = expect(exportCanvasToPngBlob(canvasThat(() => undefined))).rejects.toThrow('timed out')
  await vi.advanceTimersByTimeAsync(10_000)
  await waiting
})

it.each([
  ['....\n.##.\n..#.', { x: 1, y: 1, width: 2, height: 2 }],
  ['#...\n....\n...#', { x: 0, y: 0, width: 4, height: 3 }],
  ['...#\n....\n....', { x: 3, y: 0, width: 1, height: 1 }],
  ['....\n....\n....', undefined],
])('finds what is painted in\n%s', (drawing, area) => {
  const signs = Array.from(drawing.replaceAll('\n', ''))
  const data = new Uint8ClampedArray(signs.flatMap((sign) => [0, 0, 0, sign === '#' ? 9 : 0]))
  expect(paintedArea({ data, width: 4, height: 3 })).toEqual(area)
})
