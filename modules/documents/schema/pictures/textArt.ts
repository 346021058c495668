import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** How the letters are painted: attributes of the text, and what they refer to. */
export type TextArtStyle = (prefix: string) => { definitions?: string; attributes: string }

export const textArtLooks = ['filled', 'outlined', 'edged', 'faded', 'striped', 'raised'] as const
export type TextArtLook = (typeof textArtLooks)[number]

/** Each look in two colours. */
export const textArtStyle = (look: TextArtLook, [one = '#33483f', two = '#c8913a']: string[]): TextArtStyle => {
  const [first, second] = [escapeMarkup(one), escapeMarkup(two)]
  const styles: Record<TextArtLook, TextArtStyle> = {
    filled: () => ({ attributes: `fill="${first}"` }),
    outlined: () => ({ attributes: `fill="none" stroke="${first}" stroke-width="2"` }),
    edged: () => ({ attributes: `fill="${second}" stroke="${first}" stroke-width="3" paint-order="stroke"` }),
    faded: (prefix) => ({
      definitions: `<linearGradient id="${prefix}-fade" x2="0" y2="1"><stop stop-color="${first}"/><stop offset="1" stop-color="${second}"/></linearGradient>`,
      attributes: `fill="url(#${prefix}-fade)"`,
    }),
    striped: (prefix) => ({
      definitions: `<pattern id="${prefix}-stripes" width="8" height="8" patternUnits="userSpaceOnUse" patternTransform="rotate(45)"><path d="M0 0H8V8H0Z" fill="${second}"/><path d="M0 0H4V8H0Z" fill="${first}"/></pattern>`,
      attributes: `fill="url(#${prefix}-stripes)" stroke="${first}" stroke-width="1"`,
    }),
    raised: (prefix) => ({
      definitions: `<filter id="${prefix}-shadow" x="-10%" y="-10%" width="130%" height="140%"><feDropShadow dx="4" dy="4" stdDeviation="0" flood-color="${second}"/></filter>`,
      attributes: `fill="${first}" filter="url(#${prefix}-shadow)"`,
    }),
  }
  return styles[look] ?? styles.filled
}

let pen: CanvasRenderingContext2D | null | undefined

function widthOf(text: string, size: number): number {
  pen ??= document.createElement('canvas').getContext('2d')
  if (!pen) return text.length * size * 0.6
  pen.font = `bold ${size}px Arial, Helvetica, sans-serif`
  return pen.measureText(text).width
}

/** Large letters as a picture. */
export function buildTextArtSvg(text: string, style: TextArtStyle, size: number) {
  const padding = Math.round(0.45 * size)
  const width = Math.ceil(Math.max(widthOf(text, size), 0.6 * size) + 2 * padding)
  const height = Math.ceil(1.3 * size + 2 * padding)
  const { definitions, attributes } = style('wa')
  const letters = `<text x="${width / 2}" y="${Math.round(padding + size)}" text-anchor="middle" font-family="Arial, Helvetica, sans-serif" font-weight="bold" font-size="${size}" ${attributes}>${escapeMarkup(text)}</text>`
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">${definitions ? `<defs>${definitions}</defs>` : ''}${letters}</svg>`
  return { src: `data:image/svg+xml,${encodeURIComponent(svg)}`, width, height }
}
