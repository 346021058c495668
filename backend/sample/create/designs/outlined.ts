import { letterforms } from './letterforms'

type Look = { x: number; y: number; size: number; fill: string; family?: string; anchor?: string; spacing?: number }

/** A line of bold text in its real typeface. Letters without a form leave a gap. */
export function outlined(text: string, look: Look): string {
  const { x, y, size, fill, family = 'Golos Text', anchor = 'start', spacing = 0 } = look
  const forms = letterforms[family] ?? {}
  let width = 0
  const letters = text.split('').map((letter) => {
    const [advance, path] = forms[letter] ?? [300, '']
    const placed = path && `<path transform="translate(${Math.round(width)})" d="${path}"/>`
    width += advance + spacing * 1000
    return placed
  })
  const scale = size / 1000
  const before = { start: 0, middle: 0.5, end: 1 }[anchor] ?? 0
  const left = x - before * width * scale
  return `<g fill="${fill}" transform="translate(${left.toFixed(1)} ${y}) scale(${scale})">${letters.join('')}</g>`
}
