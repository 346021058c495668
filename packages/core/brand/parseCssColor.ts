import { readColor } from './readColor'

const hex = (part: number) =>
  Math.round(Math.min(255, Math.max(0, part)))
    .toString(16)
    .padStart(2, '0')

const ofParts = (parts: number[], opacity: number) =>
  `#${[...parts, ...(opacity < 1 ? [opacity * 255] : [])].map(hex).join('')}`

/** A share of 1, written as 0.5 or 50%. */
const shareIn = (text = '1') => (text.endsWith('%') ? Number.parseFloat(text) / 100 : Number(text))

/** "rgb(…)", "rgba(…)", "hsl(…)" and "hsla(…)", with commas or without. */
function readFunction(text: string): string | undefined {
  const [, name, inner = ''] = /^(rgb|hsl)a?\(([^()]*)\)$/.exec(text) ?? []
  const parts = inner.trim().split(/[\s,/]+/)
  const opacity = shareIn(parts[3])
  const [first = NaN, second = NaN, third = NaN] = parts.map((part) => Number.parseFloat(part))
  if (!name || parts.length < 3 || parts.length > 4 || Number.isNaN(first + second + third + opacity)) return undefined
  if (name === 'rgb') {
    const whole = parts.slice(0, 3).map((part) => (part.endsWith('%') ? Number.parseFloat(part) * 2.55 : Number(part)))
    return whole.some((part) => Number.isNaN(part) || part < 0 || part > 255) ? undefined : ofParts(whole, opacity)
  }
  const [light, reach] = [third / 100, (second / 100) * Math.min(third / 100, 1 - third / 100)]
  const part = (shift: number) => {
    const place = (((shift + first / 30) % 12) + 12) % 12
    return 255 * (light - reach * Math.max(-1, Math.min(place - 3, 9 - place, 1)))
  }
  return ofParts([part(0), part(8), part(4)], opacity)
}

let drawing: CanvasRenderingContext2D | null | undefined

/** Any colour that the browser knows, such as "tomato" or "oklch(…)": what it draws with it. */
function readDrawn(text: string): string | undefined {
  if (
    typeof CSS === 'undefined' ||
    !CSS.supports?.('color', text) ||
    /^(inherit|initial|unset|revert|currentcolor|var\()/.test(text)
  )
    return undefined
  drawing ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })
  if (!drawing) return undefined
  drawing.clearRect(0, 0, 1, 1)
  drawing.fillStyle = text
  drawing.fillRect(0, 0, 1, 1)
  const [red = 0, green = 0, blue = 0, opacity = 255] = drawing.getImageData(0, 0, 1, 1).data
  return ofParts([red, green, blue], opacity / 255)
}

/** A page has thousands of elements in a few colours. */
const known = new Map<string, string | undefined>()
const mostKnown = 2000

/** Reads any colour of CSS as "#33483f", or "#33483f80" where it lets something through; nothing for what is none. */
export function parseCssColor(text: string): string | undefined {
  if (known.has(text)) return known.get(text)
  const typed = text.trim().toLowerCase()
  const color = typed ? (readColor(typed) ?? readFunction(typed) ?? readDrawn(typed)) : undefined
  if (known.size >= mostKnown) known.clear()
  known.set(text, color)
  return color
}
