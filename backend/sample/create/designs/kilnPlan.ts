import type { Json } from '~/packages/db/database.types'
import { sampleId } from '~/backend/server/samples/sample'

type Element = { id: string; type: string; parentId?: string; [field: string]: Json | undefined }
type Place = { x: number; y: number; width: number; height: number }

const [yellow, peach, green, blue, purple, white] = ['#f9e2a0', '#f6c4b0', '#cfe1c3', '#c6dbe9', '#dccdf0', '#ffffff']
const note = { width: 220, height: 180 }
const [gap, head] = [20, 68]

const wide = (columns: number) => gap + columns * (note.width + gap)
const high = (rows: number) => head + rows * (note.height + gap)

/** A section with its notes from left to right, row by row; an empty text leaves a place free. */
function section(id: string, name: string, place: Place, columns: number, color: string, words: string[]): Element[] {
  const notes = words.flatMap((text, index): Element[] => {
    if (!text) return []
    const [column, row] = [index % columns, Math.floor(index / columns)]
    const [x, y] = [gap + column * (note.width + gap), head + row * (note.height + gap)]
    const look = { stickyColor: color, fill: color, stickySize: 'M', fontSize: 21, fontFamily: 'Nunito Sans' }
    return [
      {
        id: `${id}-${index + 1}`,
        type: 'sticky',
        x,
        y,
        ...note,
        parentId: id,
        name: text.slice(0, 30),
        text,
        ...look,
        fontWeight: '600',
        textAlign: 'center',
        zIndex: 10,
      },
    ]
  })
  return [{ id, type: 'section', name, ...place, zIndex: 1, children: notes.map((one) => one.id) }, ...notes]
}

const top = high(5)
const columns = { waiting: 0, bisque: 640, glaze: 1040, ready: 1440, aside: 1760 }
const below = top + 60

const sections = [
  section('waiting', 'Waiting', { x: columns.waiting, y: 0, width: wide(2), height: top }, 2, yellow, [
    'Test tiles for the fair',
    'Nordhem plates, first 1,400',
    'Fair samples, cobalt',
    'Soup bowls, celadon',
    'Seconds for the shop',
    'Planters for Solvang Bad',
    '',
    'Espresso cups for Havn',
    '',
    'Vases, second batch',
  ]),
  section('bisque', 'Kiln 1, bisque', { x: columns.bisque, y: 0, width: wide(1), height: top }, 1, peach, [
    '1000 °C\nJune 2',
    '1000 °C\nJune 8',
    '980 °C, slowly\nJune 15',
    '1000 °C\nJune 19',
    '1000 °C\nJune 25',
  ]),
  section('glaze', 'Kiln 2, glaze', { x: columns.glaze, y: 0, width: wide(1), height: top }, 1, peach, [
    '1240 °C\nJune 4',
    '1230 °C, reduced\nJune 10',
    '1240 °C\nJune 17',
    '1240 °C\nJune 22',
    '1260 °C\nJune 29',
  ]),
  section('ready', 'Ready', { x: columns.ready, y: 0, width: wide(1), height: top }, 1, green, [
    'Marco packs for Nordhem, June 5',
    'On the shelf in the shop, June 12',
    'Solvang Bad collects, June 19',
    'To Havn by bicycle, June 24',
    'Photos with Freya, June 30',
  ]),
  section('tests', 'Test kiln', { x: columns.aside, y: 0, width: wide(2), height: high(2) }, 2, blue, [
    'Cobalt, 1260 °C\nJune 3',
    'Aiko reads the tiles, June 4',
    'Iron red, 1220 °C\nJune 11',
    'Third try with less iron?',
  ]),
  section(
    'people',
    'Who does what',
    { x: columns.aside, y: top - high(2), width: wide(2), height: high(2) },
    2,
    white,
    ['Bilal loads from 06:00', 'Tomas watches the nights', 'Samir keeps the dates', 'Ida washes the shelves'],
  ),
  section('slow', 'What slows us down?', { x: 0, y: below, width: wide(5), height: high(1) }, 5, blue, [
    'Shelves cool too slowly',
    'Glaze arrives late',
    'Two people for one kiln',
    'No room for wet pots',
    'Orders change on Fridays',
  ]),
  section('care', 'Maintenance', { x: wide(5) + 60, y: below, width: wide(4), height: high(1) }, 4, purple, [
    'New door seal,\nkiln 2',
    'Thermocouple,\nkiln 2',
    'Vent filter',
    'Electrician,\nJune 23',
  ]),
].flat()

const join = (from: string, to: string): Element => ({
  id: `${from}-to-${to}`,
  type: 'connector',
  connectorFromId: from,
  connectorToId: to,
  zIndex: 8,
})

/** From the order to the first firing, the second, and out of the door. */
const ways = [1, 2, 3, 4, 5].flatMap((row) => [
  join(`waiting-${row * 2}`, `bisque-${row}`),
  join(`bisque-${row}`, `glaze-${row}`),
  join(`glaze-${row}`, `ready-${row}`),
])

const stamp = (id: string, parentId: string, stampEmoji: string, x: number, y: number, size = 48): Element => ({
  id,
  type: 'stamp',
  name: `Stamp ${stampEmoji}`,
  stampEmoji,
  parentId,
  x,
  y,
  width: size,
  height: size,
  zIndex: 20,
})

const stamps = [
  stamp('stamp-done', 'waiting-2', '✅', 190, -18),
  stamp('stamp-heart', 'waiting-3', '❤️', 186, 148),
  stamp('stamp-fire', 'tests-1', '🔥', 188, -20),
  stamp('stamp-eyes', 'glaze-2', '👀', -22, -16),
  stamp('stamp-party', 'ready-1', '🎉', 188, 146),
  stamp('stamp-attention', 'care-1', '❗', 190, -18),
]

/** Five people with three votes each, of which some were kept. */
const votes: Record<string, string[]> = {
  'slow-1': ['Bilal Khan', 'Tomas Novak', 'Ida Solheim', 'Samir Haddad'],
  'slow-2': ['Aiko Maeda', 'Samir Haddad'],
  'slow-3': ['Bilal Khan', 'Tomas Novak', 'Ida Solheim', 'Samir Haddad', 'Aiko Maeda'],
  'slow-4': ['Ida Solheim'],
}
const given = Object.entries(votes).flatMap(([noteId, people]) =>
  people.map((person, index): Element => ({
    ...stamp(`vote-${noteId}-${index + 1}`, noteId, '👍', 16 + index * 36, 136, 32),
    voteId: 'slows-us-down',
    voterId: sampleId(person),
  })),
)

const elements: Element[] = [...sections, ...ways, ...stamps, ...given].map((element) => {
  const children = [...stamps, ...given].filter(({ parentId }) => parentId === element.id).map(({ id }) => id)
  return children.length > 0 ? { ...element, children } : element
})

export const kilnPlan = [
  {
    id: 'kiln-plan',
    name: 'Page 1',
    width: 1920,
    height: 1080,
    isEndless: true,
    background: { id: 'kiln-plan-ground', type: 'color', color: '#ffffff' },
    elements,
  },
]

const escaped = (text: string) => text.replace(/[&<>"]/g, (sign) => `&#${sign.charCodeAt(0)};`)
const plain = (value: unknown) => (typeof value === 'string' ? value : '')
const numberOf = (value: unknown) => Number(value ?? 0)

/** The board as one small picture, for lists, until somebody changes it. */
export function kilnPlanPicture(): string {
  const byId = new Map(elements.map((element) => [element.id, element]))
  const placeOf = ({ x, y, width, height, parentId }: Element): Place => {
    const around = byId.get(parentId ?? '')
    const outer = around ? placeOf(around) : { x: 0, y: 0 }
    return { x: outer.x + numberOf(x), y: outer.y + numberOf(y), width: numberOf(width), height: numberOf(height) }
  }
  const [width, height, room] = [columns.aside + wide(2), below + high(1), 48]
  const drawn = elements.map((element) => {
    const { x, y, width: w, height: h } = placeOf(element)
    if (element.type === 'section')
      return `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="16" fill="#fdfdfc" stroke="#dfdfda" stroke-width="2"/><text x="${x + 24}" y="${y + 44}" font-size="26" font-weight="600">${escaped(plain(element.name))}</text>`
    if (element.type === 'sticky') {
      const lines = [0.78, 0.5].map(
        (share, line) =>
          `<rect x="${x + (w - w * share) / 2}" y="${y + 70 + line * 26}" width="${w * share}" height="10" rx="5" fill="#1e293b" opacity=".4"/>`,
      )
      return `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="3" fill="${plain(element.stickyColor)}"/>${lines.join('')}`
    }
    if (element.type === 'stamp' && !element.voteId)
      return `<text x="${x + w / 2}" y="${y + h * 0.85}" font-size="${w * 0.8}" text-anchor="middle">${plain(element.stampEmoji)}</text>`
    if (element.type !== 'connector') return ''
    const [from, to] = [element.connectorFromId, element.connectorToId].map((id) => byId.get(plain(id)))
    if (!from || !to) return ''
    const [start, end] = [placeOf(from), placeOf(to)]
    const [left, right, middle] = [start.x + start.width, end.x - 4, start.y + start.height / 2]
    return `<path d="M${left} ${middle}H${right - 14}" stroke="#566072" stroke-width="3"/><path d="M${right - 18} ${middle - 9}L${right} ${middle}L${right - 18} ${middle + 9}Z" fill="#566072"/>`
  })
  const box = `${-room} ${-room} ${width + 2 * room} ${height + 2 * room}`
  const ground = `<rect x="${-room}" y="${-room}" width="100%" height="100%" fill="#f7f7f5"/>`
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${box}" font-family="Golos Text,sans-serif" fill="#121a2b">${ground}${drawn.join('')}</svg>`
  return `data:image/svg+xml,${encodeURIComponent(picture)}`
}
