import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { estimateLineCount } from './mediaSources'
import type { MenuReading, MenuSection } from './menuReading'

export type MenuStyle = {
  headingFont: string
  bodyFont: string
  primaryColor: string
  textColor: string
  backgroundColor: string
}

export const usualMenuStyle: MenuStyle = {
  headingFont: 'Georgia, "Times New Roman", serif',
  bodyFont: 'Helvetica, Arial, sans-serif',
  primaryColor: '#7c2d12',
  textColor: '#1f1f1f',
  backgroundColor: '#ffffff',
}

type Size = { width: number; height: number }
type Column = { x: number; y: number; width: number }

/** In pixels of a page whose shorter side has 1080. */
const sizes = { title: 72, section: 38, item: 26, note: 20 }
const [lineHeight, priceShare] = [1.25, 0.22]

/** Texts of one section, from the top of a column on. */
function sectionTexts(section: MenuSection, column: Column, scale: number, style: MenuStyle) {
  const texts: CanvasElement[] = []
  let { y } = column
  const write = (text: string, fontSize: number, width: number, look: ElementPatch, isBeside = false) => {
    const height = Math.ceil(estimateLineCount(text, fontSize, width) * fontSize * lineHeight)
    const base = { fontFamily: style.bodyFont, fontWeight: '400', fill: style.textColor, textAlign: 'left' as const }
    const place = { x: column.x, y, width, height, fontSize, lineHeight }
    texts.push({ id: crypto.randomUUID(), type: 'text', text, ...base, ...place, ...look })
    if (!isBeside) y += height
  }
  const heading = { fontFamily: style.headingFont, fontWeight: '700', fill: style.primaryColor }
  write(section.name, sizes.section * scale, column.width, heading)
  if (section.description) write(section.description, sizes.note * scale, column.width, { fontStyle: 'italic' })
  y += 8 * scale
  const wide = column.width * (1 - priceShare)
  for (const { name, description, price } of section.items) {
    if (price) {
      const beside = { x: column.x + wide, textAlign: 'right' as const, fontWeight: '600' }
      write(price, sizes.item * scale, column.width - wide, beside, true)
    }
    write(name, sizes.item * scale, price ? wide : column.width, { fontWeight: '600' })
    if (description) write(description, sizes.note * scale, wide, {})
    y += 12 * scale
  }
  return { texts, end: y + 22 * scale }
}

function laidOut(sections: MenuSection[], page: Size, top: number, count: number, scale: number, style: MenuStyle) {
  const margin = Math.min(page.width, page.height) * 0.08
  const gap = margin * 0.8
  const width = (page.width - 2 * margin - (count - 1) * gap) / count
  const bottom = page.height - margin
  const texts: CanvasElement[] = []
  let [column, y, fits] = [0, top, true]
  for (const section of sections) {
    const at = (place: number, start: number) => ({ x: margin + place * (width + gap), y: start, width })
    let next = sectionTexts(section, at(column, y), scale, style)
    if (next.end > bottom && y > top && column < count - 1) {
      column += 1
      next = sectionTexts(section, at(column, top), scale, style)
    }
    texts.push(...next.texts)
    y = next.end
    if (y > bottom + 40 * scale) fits = false
  }
  return { texts, fits }
}

const scales = [1.5, 1.3, 1.15, 1, 0.9, 0.8, 0.7, 0.6, 0.5, 0.42, 0.35]

/** A menu on a page, each dish and price a text of its own, as large as all of it fits. */
export function menuPage(reading: MenuReading, page: DesignPage, title: string, style: MenuStyle): DesignPage {
  const unit = Math.min(page.width, page.height) / 1080
  const margin = Math.min(page.width, page.height) * 0.08
  const fontSize = sizes.title * unit
  const head: CanvasElement = {
    id: crypto.randomUUID(),
    type: 'text',
    text: title,
    x: margin,
    y: margin,
    width: page.width - 2 * margin,
    height: Math.ceil(fontSize * lineHeight),
    fontSize,
    lineHeight,
    fontFamily: style.headingFont,
    fontWeight: '700',
    fill: style.primaryColor,
    textAlign: 'center',
  }
  const top = margin + fontSize * lineHeight + 30 * unit
  const counts = page.width > page.height ? [2, 3] : [1, 2]
  const tries = scales.flatMap((scale) => counts.map((count) => ({ scale, count })))
  const { sections } = reading
  const lay = ({ scale, count }: { scale: number; count: number }) =>
    laidOut(sections, page, top, count, scale * unit, style)
  const fitting = tries.find((one) => lay(one).fits)
  const { texts } = lay(fitting ?? { scale: 0.35, count: 3 })
  return {
    ...page,
    background: { ...page.background, type: 'color', color: style.backgroundColor },
    elements: [head, ...texts],
  }
}
