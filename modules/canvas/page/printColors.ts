import { readColor } from '~/packages/core/brand/readColor'

/** The most saturation that four inks hold, by the angle of the hue; between two angles it runs evenly. */
const limits: [angle: number, saturation: number][] = [
  [0, 0.86],
  [30, 0.92],
  [60, 0.96],
  [90, 0.7],
  [120, 0.6],
  [160, 0.62],
  [190, 0.85],
  [220, 0.7],
  [250, 0.58],
  [285, 0.6],
  [320, 0.85],
  [360, 0.86],
]

function limitAt(angle: number): number {
  const next = limits.findIndex(([at]) => at >= angle)
  const [after, before] = [limits[Math.max(next, 0)], limits[Math.max(next - 1, 0)]]
  if (!after || !before || after[0] === before[0]) return after?.[1] ?? 1
  return before[1] + ((angle - before[0]) / (after[0] - before[0])) * (after[1] - before[1])
}

function componentsOf(color: string): number[] | undefined {
  const hex = color.startsWith('#') ? readColor(color) : undefined
  if (hex) return [1, 3, 5].map((at) => Number.parseInt(hex.slice(at, at + 2), 16))
  return /rgba?\((\d+),\s*(\d+),\s*(\d+)/.exec(color)?.slice(1, 4).map(Number)
}

/** A colour as print can show it. One that it can show comes back as it was written. */
export function clampRenderedColor(color: string): string {
  const rgb = componentsOf(color)
  if (!rgb) return color
  const [red = 0, green = 0, blue = 0] = rgb.map((part) => part / 255)
  const [most, least] = [Math.max(red, green, blue), Math.min(red, green, blue)]
  const [lightness, range] = [(most + least) / 2, most - least]
  const saturation = range === 0 ? 0 : range / (1 - Math.abs(2 * lightness - 1))
  if (saturation < 0.1 || lightness < 0.05 || lightness > 0.95) return color
  const sixth =
    most === red ? (green - blue) / range : most === green ? 2 + (blue - red) / range : 4 + (red - green) / range
  const angle = (sixth * 60 + 360) % 360
  const limit = limitAt(angle)
  if (saturation <= limit) return color
  const next = Math.min(0.95, Math.max(0.05, lightness - (lightness - 0.45) * 0.1))
  const alpha = /rgba\(.*,\s*([\d.]+)\)$/.exec(color)?.[1]
  return `hsl(${angle.toFixed(1)} ${(limit * 100).toFixed(1)}% ${(next * 100).toFixed(1)}%${alpha ? ` / ${alpha}` : ''})`
}

const properties =
  'color background-color border-top-color border-right-color border-bottom-color border-left-color outline-color text-decoration-color'.split(
    ' ',
  )

/** Shows a drawn page in the colours of print. Gradients and pictures stay as they are. */
export function clampSubtreeColors(root: HTMLElement | SVGElement): void {
  for (const name of root.getAttribute('style') ? properties : []) {
    const value = root.style.getPropertyValue(name)
    const next = clampRenderedColor(value)
    if (next !== value) root.style.setProperty(name, next)
  }
  for (const name of ['fill', 'stroke']) {
    const value = root.getAttribute(name)
    const next = value && value !== 'none' ? clampRenderedColor(value) : value
    if (next && next !== value) root.setAttribute(name, next)
  }
  for (const child of root.children) {
    if (child instanceof HTMLElement || child instanceof SVGElement) clampSubtreeColors(child)
  }
}
