import { breakLines } from '~/packages/core/languages/breakLines'
import { readCsv } from '~/shared/records/csv'
import { newCanvas } from './pictures'

/** Drawn like paper, and so the same in both themes. */
const paper = { ground: '#ffffff', ink: '#33404f', line: '#dcdfe4', head: '#dff1e8' }
const font = (size: number, weight = 400) => `${weight} ${size}px "Golos Text", system-ui, sans-serif`

/** The first rows of a table. */
export async function drawCsv(file: Blob, width = 1600, height = 1200): Promise<HTMLCanvasElement | null> {
  // Up to the end of a line: a letter cut in two would make the rest unreadable.
  const start = new Uint8Array(await file.slice(0, 200_000).arrayBuffer())
  const whole = file.size > start.length ? start.subarray(0, start.lastIndexOf(10) + 1) : start
  const rows = (await readCsv(new Blob([whole]))).slice(0, 16).map((row) => row.slice(0, 6))
  if (rows.length === 0) return null
  const { canvas, context } = newCanvas(width, height, paper.ground)
  const columns = Math.max(...rows.map((row) => row.length), 1)
  const [column, line] = [width / columns, height / 16]
  context.fillStyle = paper.head
  context.fillRect(0, 0, width, line)
  rows.forEach((row, index) => {
    context.fillStyle = paper.ink
    context.font = font(line * 0.42, index === 0 ? 600 : 400)
    row.forEach((value, place) =>
      context.fillText(value.slice(0, 24), place * column + 24, (index + 0.65) * line, column - 40),
    )
    context.fillStyle = paper.line
    context.fillRect(0, (index + 1) * line, width, 2)
  })
  return canvas
}

/** Lines of a text on a sheet. */
export function drawText(lines: string[], width: number, height: number): HTMLCanvasElement {
  const { canvas, context } = newCanvas(width, height, paper.ground)
  const size = width / 28
  context.fillStyle = paper.ink
  let top = size * 3
  lines.slice(0, 40).forEach((text, index) => {
    context.font = font(index === 0 ? size * 1.4 : size, index === 0 ? 600 : 400)
    for (const line of breakLines(text, width - size * 4, (words) => context.measureText(words).width)) {
      if (top < height - size) context.fillText(line, size * 2, top)
      top += size * 1.6
    }
    top += size * 0.6
  })
  return canvas
}

/** How loud a sound is over its length. */
export async function drawSound(file: Blob, width = 1600, height = 800): Promise<HTMLCanvasElement | null> {
  // The whole of a long recording would not fit into memory.
  if (file.size > 40 * 1024 * 1024) return null
  const player = new OfflineAudioContext(1, 1, 44_100)
  const samples = (await player.decodeAudioData(await file.arrayBuffer())).getChannelData(0)
  const { canvas, context } = newCanvas(width, height, '#eef0f5')
  const bars = 80
  const piece = Math.max(1, Math.floor(samples.length / bars))
  const loudness = Array.from({ length: bars }, (_, bar) => {
    let most = 0
    for (let at = bar * piece; at < Math.min((bar + 1) * piece, samples.length); at += 16)
      most = Math.max(most, Math.abs(samples[at]!))
    return most
  })
  const loudest = Math.max(...loudness, 0.01)
  context.fillStyle = '#5a6b8c'
  loudness.forEach((value, bar) => {
    const tall = Math.max(8, (value / loudest) * height * 0.6)
    context.fillRect((bar + 0.25) * (width / bars), (height - tall) / 2, width / bars / 2, tall)
  })
  return canvas
}
