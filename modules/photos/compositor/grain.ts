import type { ScratchPool, Surface } from './ScratchPool'

/** The same grain at the same place, however often it is drawn. */
function grainAt(x: number, y: number): number {
  const mixed = Math.imul((x * 374_761_393 + y * 668_265_263) | 0, 1_274_126_177)
  return (((mixed ^ (mixed >>> 16)) >>> 0) / 0xff_ff_ff_ff) * 2 - 1
}

/** Grain of brightness, its strength from 0 to 100. */
export function drawNoise({ canvas, context, x, y }: Surface, amount: number): void {
  const { width, height } = canvas
  const image = context.getImageData(0, 0, width, height)
  const { data } = image
  for (let at = 0; at < data.length; at += 4) {
    if (!data[at + 3]) continue
    const pixel = at / 4
    const shift = grainAt(x + (pixel % width), y + Math.floor(pixel / width)) * amount * 1.28
    data[at] = (data[at] ?? 0) + shift
    data[at + 1] = (data[at + 1] ?? 0) + shift
    data[at + 2] = (data[at + 2] ?? 0) + shift
  }
  context.putImageData(image, 0, 0)
}

/** Dots in the colours of the picture on white, the larger the darker it is there. */
export function drawHalftone(surface: Surface, size: number, pool: ScratchPool): void {
  const { canvas, context, x, y } = surface
  const step = Math.max(2, size)
  // The raster hangs on the photo, so that it stays where it is when only a part is drawn.
  const [left, top] = [Math.floor(x / step) * step, Math.floor(y / step) * step]
  const columns = Math.ceil((x + canvas.width - left) / step)
  const rows = Math.ceil((y + canvas.height - top) / step)
  const small = pool.acquireScratch(columns, rows)
  small.context.imageSmoothingQuality = 'high'
  small.context.drawImage(canvas, (x - left) / step, (y - top) / step, canvas.width / step, canvas.height / step)
  const { data } = small.context.getImageData(0, 0, columns, rows)
  pool.releaseScratch(small)
  context.globalCompositeOperation = 'source-atop'
  context.fillStyle = '#ffffff'
  context.fillRect(x, y, canvas.width, canvas.height)
  for (let row = 0; row < rows; row++)
    for (let column = 0; column < columns; column++) {
      const at = (row * columns + column) * 4
      const [red = 0, green = 0, blue = 0, opacity = 0] = data.subarray(at, at + 4)
      if (!opacity) continue
      const darkness = 1 - (0.299 * red + 0.587 * green + 0.114 * blue) / 255
      context.fillStyle = `rgb(${red}, ${green}, ${blue})`
      context.beginPath()
      context.arc(left + (column + 0.5) * step, top + (row + 0.5) * step, step * 0.72 * Math.sqrt(darkness), 0, 7)
      context.fill()
    }
  context.globalCompositeOperation = 'source-over'
}

/** Makes each pixel differ more from those beside it. */
export function sharpen({ canvas, context }: Surface, strength: number): void {
  const { width, height } = canvas
  const image = context.getImageData(0, 0, width, height)
  const before = image.data.slice()
  const row = width * 4
  for (let at = 0; at < before.length; at += 4) {
    if (!before[at + 3]) continue
    for (let channel = at; channel < at + 3; channel++) {
      const own = before[channel] ?? 0
      let around = 0
      // What is clear or beyond the edge says nothing.
      for (const by of [-4, 4, -row, row]) around += (before[at + by + 3] ? before[channel + by] : own) ?? own
      image.data[channel] = own + (own - around / 4) * strength
    }
  }
  context.putImageData(image, 0, 0)
}

/** As if seen through moving water. */
export function ripple({ context, canvas, x, y }: Surface, from: Surface, reach: number, length: number): void {
  context.clearRect(x, y, canvas.width, canvas.height)
  for (let line = 0; line < canvas.height; line++) {
    const aside = Math.sin(((line + y) * 2 * Math.PI) / Math.max(4, length)) * reach
    context.drawImage(from.canvas, 0, line, canvas.width, 1, x + aside, y + line, canvas.width, 1)
  }
}
