import { translations } from '~/packages/core/translations'
import { contrastOf, readableOn } from '~/packages/core/brand/brandTheme'
import type { Box, CanvasElement, Point } from '~/shared/drawing/page/element'
import { mixColors, parseCssColorToHexOpacity } from '~/shared/drawing/paint/colors'
import { type DiagramColorScheme, fillOf, textColorOf } from './colorSchemes'
import { createParts, type Parts } from './diagramParts'
import { funnelBars, pyramidBars } from './diagramBars'

/** Draws a diagram of some items around a middle. */
export type DiagramLayout = (items: string[], scheme: DiagramColorScheme, cx: number, cy: number) => CanvasElement[]

type Draw = (parts: Parts, items: string[], scheme: DiagramColorScheme, middle: Point) => void

const layout =
  (prefix: string, draw: Draw): DiagramLayout =>
  (items, scheme, x, y) => {
    const parts = createParts(prefix)
    draw(parts, items, scheme, { x, y })
    return parts.wrapped()
  }

const clamped = (value: number, least: number, most: number) => Math.min(most, Math.max(least, value))

/** Boxes of one size side by side, with the middle of all at a place. */
const row = (
  count: number,
  { x, y }: Point,
  { width, height }: { width: number; height: number },
  gap: number,
): Box[] =>
  Array.from({ length: count }, (_, at) => ({
    x: x - (count * width + (count - 1) * gap) / 2 + at * (width + gap),
    y: y - height / 2,
    width,
    height,
  }))

/** The same one below the other. */
const column = (count: number, { x, y }: Point, size: { width: number; height: number }, gap: number): Box[] =>
  row(count, { x: y, y: x }, { width: size.height, height: size.width }, gap).map((box) => ({
    x: box.y,
    y: box.x,
    ...size,
  }))

/** A shape in the colour of an item, with its words. */
function filledBox(parts: Parts, scheme: DiagramColorScheme, at: number, box: Box, text: string, radius = 8): void {
  parts.box(`r${at}`, box, fillOf(scheme, at), radius)
  parts.label(`t${at}`, box, text, textColorOf(scheme, at), 16)
}

export const linearProcess = layout('lp', (parts, items, scheme, middle) => {
  const size = { width: clamped(900 / items.length, 120, 220), height: 80 }
  for (const [at, box] of row(items.length, middle, size, 60).entries()) {
    filledBox(parts, scheme, at, box, items[at] ?? '')
    if (at === items.length - 1) continue
    const arrow = { x: box.x + box.width + 8, y: middle.y - 12, width: 44, height: 24 }
    parts.rightArrow(`a${at}`, arrow, scheme.connector)
  }
})

export const verticalProcess = layout('vp', (parts, items, scheme, middle) => {
  for (const [at, box] of column(items.length, middle, { width: 360, height: 70 }, 50).entries()) {
    filledBox(parts, scheme, at, box, items[at] ?? '')
    if (at === items.length - 1) continue
    const arrow = { x: middle.x - 12, y: box.y + box.height + 8, width: 24, height: 34 }
    parts.downArrow(`a${at}`, arrow, scheme.connector)
  }
})

const notch = 30

export const chevrons = layout('ch', (parts, items, scheme, middle) => {
  const width = clamped(1000 / items.length, 140, 220)
  for (const [at, box] of row(items.length, middle, { width, height: 90 }, 6).entries()) {
    const tip = `M0,0L${width - notch},0L${width},45L${width - notch},90L0,90`
    parts.shape(`r${at}`, box, at ? `${tip}L${notch},45Z` : `${tip}Z`, fillOf(scheme, at))
    const inset = at ? notch / 2 : 0
    const room = { ...box, x: box.x + inset, width: width - notch - inset }
    parts.label(`t${at}`, room, items[at] ?? '', textColorOf(scheme, at), 16)
  }
})

export const timeline = layout('tl', (parts, items, scheme, { x: cx, y: cy }) => {
  const count = items.length
  const length = Math.min(1100, 250 * count)
  const width = Math.min(180, (0.75 * length) / count)
  parts.box('line', { x: cx - length / 2, y: cy - 3, width: length, height: 6 }, scheme.connector, 3)
  for (const [at, text] of items.entries()) {
    const x = count > 1 ? cx - length / 2 + (at * length) / (count - 1) : cx
    const isAbove = at % 2 === 0
    const card = { x: x - width / 2, y: isAbove ? cy - 108 : cy + 53, width, height: 55 }
    parts.circle(`dot${at}`, { x: x - 7, y: cy - 7, width: 14, height: 14 }, fillOf(scheme, 0))
    parts.box(`stem${at}`, { x: x - 3, y: isAbove ? cy - 53 : cy + 3, width: 6, height: 50 }, scheme.connector)
    parts.box(`card${at}`, card, fillOf(scheme, at), 6)
    parts.label(`txt${at}`, card, text, textColorOf(scheme, at), 14)
  }
})

export const orgChart = layout('oc', (parts, items, scheme, { x: cx, y: cy }) => {
  const size = { width: 180, height: 65 }
  const root = { x: cx - 90, y: cy - 115, ...size }
  const foot = root.y + size.height + 45
  const reports = row(items.length - 1, { x: cx, y: cy + 115 - size.height / 2 }, size, 30)
  const [first, last] = [reports[0], reports.at(-1)]
  parts.box('root', root, fillOf(scheme, 0), 8)
  parts.label('rootTxt', root, items[0] ?? '', textColorOf(scheme, 0), 18, '700')
  parts.box('stemV', { x: cx - 3, y: root.y + size.height, width: 6, height: 45 }, scheme.connector)
  if (first && last && first !== last) {
    const bar = { x: first.x + 90, y: foot - 3, width: last.x - first.x, height: 6 }
    parts.box('barH', bar, scheme.connector, 3)
  }
  for (const [at, box] of reports.entries()) {
    parts.box(`drop${at}`, { x: box.x + 87, y: foot, width: 6, height: 55 }, scheme.connector)
    parts.box(`c${at}`, box, fillOf(scheme, at + 1), 8)
    parts.label(`ct${at}`, box, items[at + 1] ?? '', textColorOf(scheme, at + 1), 16)
  }
})

export const hierarchy = layout('hr', (parts, items, scheme, { x: cx, y: cy }) => {
  const size = { width: 200, height: 60 }
  const below = row(Math.max(0, items.length - 2), { x: cx, y: cy + 120 }, size, 30)
  const span = below.length * 230 - 30
  const top = { x: cx - 100, y: cy - 150, ...size }
  parts.box('l0', top, fillOf(scheme, 0), 8)
  parts.label('l0t', top, items[0] ?? '', textColorOf(scheme, 0), 18, '700')
  parts.box('s0', { x: cx - 3, y: top.y + 60, width: 6, height: 60 }, scheme.connector)
  if (items.length < 2) return
  const width = Math.max(200, 0.7 * span)
  const second = { x: cx - width / 2, y: cy - 30, width, height: 60 }
  parts.box('l1', second, fillOf(scheme, 1), 8)
  parts.label('l1t', second, items[1] ?? '', textColorOf(scheme, 1), 16)
  // A stem outside of the level above would lead to nothing.
  const reach = width / 2 - 3
  for (const [at, box] of below.entries()) {
    const from = clamped(box.x + 100, cx - reach, cx + reach)
    parts.box(`s2${at}`, { x: from - 3, y: cy + 30, width: 6, height: 60 }, scheme.connector)
    parts.box(`l2${at}`, box, fillOf(scheme, at + 2), 8)
    const nameless = translations.t('editor:diagram.item', 'Item {{number}}', { number: at + 3 })
    parts.label(`l2t${at}`, box, items[at + 2] || nameless, textColorOf(scheme, at + 2), 16)
  }
})

/** A place on a ring, by its share of a turn from the top. */
const onRing = ({ x, y }: Point, radius: number, turn: number): Point => {
  const angle = (turn - 0.25) * 2 * Math.PI
  return { x: x + radius * Math.cos(angle), y: y + radius * Math.sin(angle) }
}
const around = ({ x, y }: Point, width: number, height = width): Box => {
  return { x: x - width / 2, y: y - height / 2, width, height }
}

export const cycle = layout('cy', (parts, items, scheme, middle) => {
  const count = items.length
  const radius = 180 + 10 * count
  for (const [at, text] of items.entries()) {
    filledBox(parts, scheme, at, around(onRing(middle, radius, at / count), 160, 65), text, 10)
    const between = onRing(middle, radius - 5, (at + 0.5) / count)
    if (count > 1) parts.circle(`c${at}`, around(between, 16), scheme.connector)
  }
})

const [side, rise, fall] = [91.8, 107.1, 53.55]

export const venn = layout('vn', (parts, items, scheme, { x, y }) => {
  const isPair = items.length === 2
  const opacity = isPair ? 0.75 : 0.7
  const places = isPair
    ? [
        { x: x - 135, y },
        { x: x + 135, y },
      ]
    : [
        { x, y: y - rise },
        { x: x - side, y: y + fall },
        { x: x + side, y: y + fall },
      ]
  for (const [at, place] of places.entries()) parts.circle(`c${at}`, around(place, 360), fillOf(scheme, at), opacity)
  for (const [at, place] of places.entries()) {
    // Where no other circle lies over the words.
    const [outX, outY] = [place.x - x, place.y - y]
    const away = isPair ? 0.45 : 0.9
    const free = { x: place.x + outX * away, y: place.y + outY * away }
    const room = around(free, isPair ? 200 : 150, 120)
    // White shines through.
    const ground = parseCssColorToHexOpacity(mixColors('#ffffff', fillOf(scheme, at), opacity)).hex
    parts.label(`t${at}`, room, items[at] ?? '', readableOn(ground), isPair ? 20 : 18)
  }
})

export const swot = layout('sw', (parts, items, { colors }, { x, y }) => {
  const fills = [colors[0] ?? '#2563EB', colors[2] ?? '#475569', '#059669', '#DC2626']
  for (const [at, fill] of fills.entries()) {
    const box = { x: x - 286 + (at % 2) * 292, y: y - 206 + Math.floor(at / 2) * 212, width: 280, height: 200 }
    parts.box(`r${at}`, box, fill, 8)
    // Letters of this size are read on less contrast.
    const color = contrastOf(fill, '#ffffff') >= 3 ? '#ffffff' : readableOn(fill)
    parts.label(`t${at}`, box, items[at] ?? '', color, 22, '700')
  }
})

export const comparison = layout('cm', (parts, items, scheme, { x, y }) => {
  for (const [at, name] of ['A', 'B'].entries()) {
    const head = { x: x - 308 + at * 316, y: y - 150.5, width: 300, height: 65 }
    parts.box(`h${name}`, head, fillOf(scheme, at), 8)
    const nameless = translations.t('editor:diagram.option', 'Option {{name}}', { name })
    parts.label(`ht${name}`, head, items[at] || nameless, textColorOf(scheme, at), 18, '700')
    for (let line = 0; line < 4; line += 1) {
      const box = { x: head.x, y: head.y + 73 + line * 55, width: 300, height: 51 }
      parts.box(`r${name}${line}`, box, scheme.colors.at(-1) ?? '#E2E8F0', 4)
    }
  }
})

/** As their pictures, three times as large. */
const enlarged = 3

const barDiagram = (prefix: string, barsOf: (count: number) => Box[]) =>
  layout(prefix, (parts, items, scheme, { x, y }) => {
    for (const [at, bar] of barsOf(items.length).entries()) {
      const [left, top] = [x + (bar.x - 60) * enlarged, y + (bar.y - 45) * enlarged]
      const box = { x: left, y: top, width: bar.width * enlarged, height: bar.height * enlarged }
      filledBox(parts, scheme, at, box, items[at] ?? '', 4)
    }
  })

export const funnel = barDiagram('fn', funnelBars)
export const pyramid = barDiagram('py', pyramidBars)
