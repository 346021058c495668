import { ScratchPool, type Surface } from './ScratchPool'

const hasFilters = () => 'filter' in CanvasRenderingContext2D.prototype

type Pixels = { data: Uint8ClampedArray; width: number; height: number }

/** The mean of each pixel's neighbours along a row or a column, for all of them in one go. */
function averageLine(from: Float32Array, to: Float32Array, start: number, step: number, count: number, reach: number) {
  let sum = 0
  const at = (place: number) => (place < 0 || place >= count ? 0 : (from[start + place * step] ?? 0))
  for (let place = -reach; place < reach; place++) sum += at(place)
  for (let place = 0; place < count; place++) {
    sum += at(place + reach)
    to[start + place * step] = sum / (2 * reach + 1)
    sum -= at(place - reach)
  }
}

/** Three means in a row look like the soft blur of browsers. Clear pixels give no colour to others. */
export function blurPixels({ data, width, height }: Pixels, radius: number): void {
  const reach = Math.max(1, Math.round((Math.sqrt(4 * radius ** 2 + 1) - 1) / 2))
  let from = new Float32Array(data.length)
  let to = new Float32Array(data.length)
  for (let at = 0; at < data.length; at += 4) {
    const opacity = data[at + 3] ?? 0
    from[at + 3] = opacity
    for (let channel = at; channel < at + 3; channel++) from[channel] = ((data[channel] ?? 0) * opacity) / 255
  }
  const average = (start: number, step: number, count: number) => {
    for (let channel = 0; channel < 4; channel++) averageLine(from, to, start + channel, step, count, reach)
  }
  for (let round = 0; round < 3; round++) {
    for (let row = 0; row < height; row++) average(row * width * 4, 4, width)
    ;[from, to] = [to, from]
    for (let column = 0; column < width; column++) average(column * 4, width * 4, height)
    ;[from, to] = [to, from]
  }
  for (let at = 0; at < data.length; at += 4) {
    const opacity = from[at + 3] ?? 0
    data[at + 3] = opacity
    for (let channel = at; channel < at + 3; channel++)
      data[channel] = opacity > 0 ? ((from[channel] ?? 0) * 255) / opacity : 0
  }
}

const changes: Record<string, (value: number, grey: number, strength: number) => number> = {
  brightness: (value, _, strength) => value * strength,
  contrast: (value, _, strength) => (value - 127.5) * strength + 127.5,
  saturate: (value, grey, strength) => grey + (value - grey) * strength,
}

/** Changes colours as the filter of that name does. */
export function changeColors({ data }: Pixels, name: string, strength: number): void {
  const change = changes[name]
  if (!change) return
  for (let at = 0; at < data.length; at += 4) {
    const [red = 0, green = 0, blue = 0] = [data[at], data[at + 1], data[at + 2]]
    const grey = 0.213 * red + 0.715 * green + 0.072 * blue
    for (let channel = at; channel < at + 3; channel++) data[channel] = change(data[channel] ?? 0, grey, strength)
  }
}

/** Draws a canvas onto another one through a filter such as "blur(4px)", also in browsers whose canvases know none. */
export function drawFiltered(target: Surface, from: Surface, filter: string, pool: ScratchPool): void {
  const { context } = target
  const { canvas, x, y } = from
  if (filter === 'none' || hasFilters()) {
    context.filter = filter
    context.drawImage(canvas, x, y)
    context.filter = 'none'
    return
  }
  const [, name = '', amount = '0'] = /^(\w+)\(([\d.]+)/.exec(filter) ?? []
  const strength = Number(amount)
  // A strong blur leaves nothing fine, so that fewer pixels do.
  const scale = name === 'blur' ? Math.min(1, 4 / Math.max(1, strength)) : 1
  const [width, height] = [Math.ceil(canvas.width * scale), Math.ceil(canvas.height * scale)]
  const small = pool.acquireScratch(width, height)
  small.context.imageSmoothingQuality = 'high'
  small.context.drawImage(canvas, 0, 0, canvas.width * scale, canvas.height * scale)
  const image = small.context.getImageData(0, 0, width, height)
  if (name === 'blur') blurPixels(image, strength * scale)
  else changeColors(image, name, strength)
  small.context.putImageData(image, 0, 0)
  context.imageSmoothingQuality = 'high'
  context.drawImage(small.canvas, x, y, width / scale, height / scale)
  pool.releaseScratch(small)
}

/** Draws a whole canvas softly onto another one, for once. */
export function drawBlurred(
  context: CanvasRenderingContext2D,
  canvas: HTMLCanvasElement,
  radius: number,
  x = 0,
  y = 0,
) {
  const pool = new ScratchPool()
  drawFiltered({ canvas: context.canvas, context, x: 0, y: 0 }, { canvas, context, x, y }, `blur(${radius}px)`, pool)
  pool.destroy()
}
