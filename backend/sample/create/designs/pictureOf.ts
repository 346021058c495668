import { halden } from '~/backend/server/samples/sample'
import { outlined } from './outlined'
import type { storedPages } from './drawing'

type Page = ReturnType<typeof storedPages>[number]
type Element = Page['elements'][number]

/** More than this would not fit beside the other columns of a list. */
const mostElements = 300

const plain = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)

/** What has no colour of its own, such as a gradient, is drawn in this one. */
const colorOf = (fill: unknown) => (typeof fill === 'string' && fill.startsWith('#') ? fill : '#9fb8b2')

function lettering({ text, fontSize, fontWeight, fontFamily, fill, textAlign, width, lineHeight }: Element): string {
  const size = Number(fontSize)
  const [x, anchor] =
    textAlign === 'center'
      ? [Number(width) / 2, 'middle']
      : textAlign === 'right'
        ? [Number(width), 'end']
        : [0, 'start']
  const look = `font-family="Golos Text,sans-serif" font-size="${size}" font-weight="${plain(fontWeight)}" fill="${colorOf(fill)}"`
  const lines = plain(text).split('\n')
  // Small print cannot be read in a picture of this size.
  if (fontFamily === 'Funnel Display') {
    const headline = { x, size, fill: colorOf(fill), family: fontFamily, anchor, spacing: -0.027 }
    return lines
      .map((line, index) => outlined(line, { ...headline, y: size * (0.9 + index * Number(lineHeight)) }))
      .join('')
  }
  const spans = lines.map((line, index) => {
    const y = size * (0.9 + index * Number(lineHeight))
    return `<tspan x="${x}" y="${y.toFixed()}">${escaped(line)}</tspan>`
  })
  return `<text text-anchor="${anchor}" ${look}>${spans.join('')}</text>`
}

function shape(element: Element, page: Page): string {
  const [width, height] = [Number(element.width), Number(element.height)]
  switch (element.type) {
    case 'rectangle':
      return `<rect width="${width}" height="${height}" rx="${Number(element.borderRadius ?? 0)}" fill="${colorOf(element.fill)}"/>`
    case 'circle':
      return `<circle cx="${width / 2}" cy="${height / 2}" r="${width / 2}" fill="${colorOf(element.fill)}"/>`
    case 'svg-path': {
      const paint = element.stroke
        ? `fill="none" stroke="${colorOf(element.stroke)}" stroke-width="11"`
        : `fill="${colorOf(element.fill)}"`
      return `<svg width="${width}" height="${height}" viewBox="${plain(element.svgViewBox)}" preserveAspectRatio="none" overflow="visible"><path d="${plain(element.svgPathData)}" ${paint}/></svg>`
    }
    case 'text':
      return lettering(element)
    default:
      return drawn(page, element.id)
  }
}

const drawn = (page: Page, parentId?: string): string =>
  page.elements
    .filter((element) => element.parentId === parentId)
    .map((element) => {
      const place = `translate(${Math.round(Number(element.x))} ${Math.round(Number(element.y))})`
      return `<g transform="${place}" opacity="${Number(element.opacity ?? 1)}">${shape(element, page)}</g>`
    })
    .join('')

export function drawingOf(page: Page): string {
  const { width, height, background } = page
  const ground = `<rect width="${width}" height="${height}" fill="${background.color}"/>`
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}">${ground}${drawn(page)}</svg>`
}

/** A page as one small picture, as the editor keeps it beside a design after each save. */
export function pictureOf(page: Page | undefined): string | null {
  if (!page || page.elements.length > mostElements) return null
  return `data:image/svg+xml,${encodeURIComponent(drawingOf(page))}`
}

/** The picture of a page with more elements lies in a file of its own. */
export function pictureFileOf(page: Page | undefined, designId: string, by: string, workspace = halden) {
  const name = `${workspace}/${designId}/thumbnail.svg`
  const content = page ? drawingOf(page) : ''
  const file = { bucket: 'design-thumbnails', name, type: 'image/svg+xml', content, by }
  return { file, address: `/storage/v1/object/public/design-thumbnails/${name}` }
}
