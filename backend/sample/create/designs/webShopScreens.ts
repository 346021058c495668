import { circle, colors, type Drawn, line, rectangle, storedPages, text } from './drawing'
import { vessel, type VesselKind } from './vessels'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors
const [ink, quiet, paper] = ['#121a2b', '#5c6474', '#ffffff']

type Ware = { name: string; kind: VesselKind; color: string; band?: string; price: string }

const wares: Ware[] = [
  { name: 'Espresso cup', kind: 'mug', color: cobalt, band: chalk, price: '€18' },
  { name: 'Soup bowl', kind: 'bowl', color: celadon, price: '€32' },
  { name: 'Tall vase', kind: 'vase', color: pine, price: '€84' },
  { name: 'Honey jar', kind: 'jar', color: ochre, band: chalk, price: '€46' },
  { name: 'Oil bottle', kind: 'bottle', color: terracotta, price: '€52' },
  { name: 'Morning mug', kind: 'mug', color: ember, band: sand, price: '€24' },
  { name: 'Serving bowl', kind: 'bowl', color: cobalt, price: '€68' },
  { name: 'Bud vase', kind: 'vase', color: terracotta, price: '€29' },
  { name: 'Tea jar', kind: 'jar', color: pine, band: ochre, price: '€54' },
  { name: 'Water bottle', kind: 'bottle', color: celadon, price: '€61' },
]
const wareAt = (index: number): Ware =>
  wares[index % wares.length] ?? { name: 'Cup', kind: 'mug', color: cobalt, price: '€18' }

type Width = { name: string; width: number; height: number; columns: number; edge: number }
const widths: Width[] = [
  { name: 'desktop', width: 1440, height: 1320, columns: 3, edge: 80 },
  { name: 'tablet', width: 820, height: 1560, columns: 2, edge: 40 },
  { name: 'phone', width: 390, height: 1560, columns: 2, edge: 20 },
]

const shelves = [
  'Home',
  'Cups',
  'Bowls',
  'Vases',
  'Jars',
  'Bottles',
  'New this week',
  'Seconds',
  'Gifts under €50',
  'Search',
]

function head({ width, edge, columns }: Width, place: number): Drawn[] {
  const links = ['Shop', 'Glazes', 'Visit us', 'Journal']
  const isWide = columns > 2
  return [
    rectangle(0, 0, width, 72, pine, { name: 'Header' }),
    text(edge, 24, 200, 'Halden Ceramics', { size: 18, fill: chalk, weight: '600' }),
    ...links.flatMap((words, index) =>
      isWide
        ? text(width - edge - 420 + index * 92, 26, 84, words, {
            size: 14,
            fill: index === place % 4 ? ochre : chalk,
          })
        : rectangle(width - edge - 24, 26 + index * 6, 24, 2, chalk, { name: 'Menu' }),
    ),
    ...(isWide ? [circle(width - edge - 12, 36, 12, ember, { name: 'Basket' })] : []),
  ]
}

function foot({ width, height, edge }: Width): Drawn[] {
  return [
    rectangle(0, height - 96, width, 96, sand, { name: 'Footer' }),
    text(edge, height - 62, width / 2, 'Made by hand since 1987', { size: 14, fill: pine }),
    circle(width - edge - 60, height - 48, 10, celadon),
    circle(width - edge - 30, height - 48, 10, terracotta),
  ]
}

/** A ware with its picture, its name and what it costs. */
function card(ware: Ware, x: number, y: number, width: number, isNew: boolean): Drawn[] {
  const high = Math.round(width * 0.82)
  return [
    rectangle(x, y, width, high, ware.color === celadon ? chalk : '#e9eeec', { name: 'Ground', borderRadius: 12 }),
    vessel(ware.kind, x + width / 2, y + high * 0.88, high * 0.68, ware.color, ware.band),
    text(x, y + high + 12, width - 60, ware.name, { size: 16, fill: ink, weight: '600' }),
    text(x + width - 60, y + high + 12, 60, ware.price, { size: 16, fill: quiet, align: 'right' }),
    text(x, y + high + 36, width, 'In stock', { size: 13, fill: quiet }),
    line(x, y + high + 62, width, '#e4e6ea'),
    circle(x + width - 24, y + 24, 10, isNew ? ember : paper, { name: isNew ? 'New' : 'Keep for later' }),
  ]
}

function shelf(name: string, place: number, size: Width): Drawn[] {
  const { width, columns, edge } = size
  const gap = columns > 2 ? 32 : 16
  const wide = (width - 2 * edge - (columns - 1) * gap) / columns
  const top = 248
  return [
    ...head(size, place),
    text(edge, 112, width - 2 * edge, name, { size: width > 800 ? 56 : 40, fill: ink, weight: '700' }),
    text(edge, 184, width - 2 * edge, 'Thrown, glazed and fired in Halden.', { size: 16, fill: quiet }),
    ...Array.from({ length: 6 }, (_, index) => {
      const [x, y] = [edge + (index % columns) * (wide + gap), top + Math.floor(index / columns) * (wide * 0.82 + 72)]
      return card(wareAt(place + index), x, y, wide, index === place % 6)
    }).flat(),
    ...foot(size),
  ]
}

const glazes = [pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk]

function product(place: number, size: Width): Drawn[] {
  const { width, columns, edge } = size
  const isWide = columns > 2
  const ware = wareAt(place)
  const picture = isWide ? 640 : width - 2 * edge
  const high = isWide ? 640 : Math.round(picture * 0.8)
  const [x, y] = isWide ? [edge + picture + 64, 128] : [edge, 112 + high + 88]
  const room = width - x - edge
  const small = (picture - 48) / 4
  return [
    ...head(size, place),
    rectangle(edge, 112, picture, high, ware.color === celadon ? chalk : '#e9eeec', { borderRadius: 16 }),
    vessel(ware.kind, edge + picture / 2, 112 + high * 0.88, high * 0.7, ware.color, ware.band),
    ...Array.from({ length: 4 }, (_, index) => [
      rectangle(edge + index * (small + 16), 128 + high, small, 56, glazes[index] ?? sand, { borderRadius: 8 }),
      vessel(ware.kind, edge + index * (small + 16) + small / 2, 128 + high + 50, 44, paper),
    ]).flat(),
    text(x, y, room, ware.name, { size: isWide ? 56 : 40, fill: ink, weight: '700' }),
    text(x, y + 72, room, ware.price, { size: 24, fill: quiet }),
    text(x, y + 120, room, 'Stoneware, fired at 1240 °C.\nGoes into the dishwasher.', { size: 16, fill: ink }),
    ...glazes.map((color, index) =>
      circle(x + 16 + index * 40, y + 204, 14, color, { name: 'Glaze', stroke: ink, strokeWidth: index === 0 ? 2 : 0 }),
    ),
    ...Array.from({ length: 5 }, (_, index) => circle(x + room - 8 - index * 20, y + 84, 7, index ? ochre : sand)),
    text(x, y + 306, room, 'Sent in paper, never in plastic', { size: 13, fill: quiet }),
    ...['Size', 'Glaze'].map((words, index) => text(x + index * 120, y + 172, 110, words, { size: 12, fill: quiet })),
    rectangle(x, y + 248, Math.min(room, 280), 52, ember, { name: 'Button', borderRadius: 26 }),
    text(x, y + 263, Math.min(room, 280), 'Put in basket', { size: 16, fill: paper, weight: '600', align: 'center' }),
    ...['Delivery in three days', 'Thirty days to return it', 'Repaired for free'].flatMap((words, index) => [
      line(x, y + 336 + index * 48, room, '#e4e6ea'),
      circle(x + 8, y + 362 + index * 48, 6, celadon),
      text(x + 28, y + 350 + index * 48, room - 28, words, { size: 15, fill: ink }),
    ]),
    ...foot(size),
  ]
}

const frame = (name: string, x: number, y: number, { width, height }: Width, members: Drawn[]): Drawn => ({
  type: 'frame',
  name,
  x,
  y,
  width,
  height,
  fill: paper,
  frameConfig: { isTopLevel: true },
  members,
})

const apart = 160

/** Each page of the shop in three widths, one beside the other. */
const frames = widths.flatMap((size, row) => {
  const y = widths.slice(0, row).reduce((sum, { height }) => sum + 2 * (height + apart), 0)
  return shelves.flatMap((name, column) => {
    const x = column * (1440 + apart)
    const ware = `${wareAt(column).name}, ${size.name}`
    return [
      frame(`${name}, ${size.name}`, x, y, size, shelf(name, column, size)),
      frame(ware, x, y + size.height + apart, size, product(column, size)),
    ]
  })
})

const ground = { type: 'color' as const, color: '#f7f7f5' }

export const webShopScreens = storedPages('web-shop', [
  { name: 'Page 1', width: 1440, height: 900, background: ground, elements: frames },
]).map((page) => ({ ...page, isEndless: true }))

/** All frames as one small picture, for lists, until somebody changes them. */
export function webShopPicture(): string {
  const [wide, high] = [10 * (1440 + apart) + apart, widths.reduce((sum, one) => sum + 2 * (one.height + apart), apart)]
  const drawn = frames.map(({ x, y, width, height }, index) => {
    const { color } = wareAt(Math.floor(index / 2))
    const part = (top: number, side: number, fill: string, room = 0) =>
      `<path d="M${x + room} ${y + top}h${width - 2 * room}v${side}H${x + room}z" fill="${fill}"/>`
    return (
      part(0, height, paper) +
      part(0, 72, pine) +
      part(240, height / 3, color, width / 10) +
      part(height - 96, 96, sand)
    )
  })
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${-apart} ${-apart} ${wide} ${high}"><path d="M${-apart} ${-apart}h${wide}v${high}H${-apart}z" fill="#f7f7f5"/>${drawn.join('')}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(picture)}`
}
