import { circle, colors, type Drawn, type DrawnPage, line, rectangle, storedPages, text } from './drawing'
import { vessel, type VesselKind } from './vessels'

const { pine, terracotta, ember, ochre, cobalt, celadon, sand, chalk } = colors
const size = { width: 1920, height: 1080 }
const strips = { headerText: 'Halden Ceramics', showSlideNumber: true, footerText: 'Spring fair, Oslo' }

const slide = (name: string, color: string, elements: Drawn[], more = {}): DrawnPage => ({
  ...size,
  name,
  background: { type: 'color', color },
  elements,
  ...more,
})

const title = (words: string, fill = pine) => text(140, 150, 1100, words, { size: 88, fill, weight: '700' })
const note = (y: number, words: string, fill = '#535a6a', width = 820) => text(140, y, width, words, { size: 34, fill })

const figure = (x: number, value: string, what: string): Drawn[] => [
  line(x, 470, 460, celadon),
  text(x, 510, 460, value, { size: 120, fill: terracotta, weight: '700' }),
  text(x, 670, 460, what, { size: 32, fill: pine }),
]

const months: [string, number][] = [
  ['Nov', 38],
  ['Dec', 64],
  ['Jan', 29],
  ['Feb', 41],
  ['Mar', 55],
  ['Apr', 72],
]

function barChart(x: number, y: number, width: number, height: number): Drawn {
  const pitch = width / months.length
  const bars = months.map(([month, value], index) => {
    const [left, high] = [index * pitch, (value / 80) * (height - 60)]
    const fill = index === months.length - 1 ? terracotta : '#dcb9a8'
    return (
      `<rect x="${left + pitch * 0.15}" y="${height - 60 - high}" width="${pitch * 0.7}" height="${high}" rx="8" fill="${fill}"/>` +
      `<text x="${left + pitch / 2}" y="${height - 12}" text-anchor="middle" font-size="30" font-family="Golos Text" fill="#535a6a">${month}</text>`
    )
  })
  return {
    type: 'chart',
    name: 'Orders by month',
    x,
    y,
    width,
    height,
    chartSvgContent: bars.join(''),
    chartSvgViewBox: `0 0 ${width} ${height}`,
    chartConfig: {
      kind: 'column',
      rows: [['', 'Orders'], ...months.map(([month, value]) => [month, String(value)])],
      colors: [terracotta],
      showLegend: false,
    },
  }
}

const prices = [
  ['Series', 'Pieces', 'Shop', 'Restaurant'],
  ['Fjord plates', '6', '€ 148', '€ 112'],
  ['Brygge bowls', '4', '€ 96', '€ 74'],
  ['Lys cups', '4', '€ 72', '€ 55'],
  ['Skog planters', '1', '€ 64', '€ 49'],
]

const priceTable: Drawn = {
  type: 'table',
  name: 'Table 5 × 4',
  x: 140,
  y: 340,
  width: 1640,
  height: 520,
  fontFamily: 'Golos Text',
  fontSize: 34,
  fill: pine,
  tableConfig: {
    cells: prices.map((cells) => cells.map((words) => ({ text: words }))),
    headerRow: true,
    headerRowStyle: { backgroundColor: pine, textColor: chalk, fontWeight: '600' },
    alternateRowColor: '#f0e7d6',
    borderColor: '#dccfb4',
    borderWidth: 1,
    cellPadding: 22,
  },
}

const product = (name: string, words: string, color: string, kind: VesselKind, fill: string, band: string) =>
  slide(
    name,
    color,
    [
      circle(1420, 560, 380, chalk, { name: 'Light', opacity: 0.6 }),
      vessel(kind, 1420, 840, kind === 'bowl' ? 360 : 560, fill, band),
      title(name),
      note(300, words, pine),
    ],
    strips,
  )

const slides = [
  slide('Title', sand, [
    circle(1440, 560, 400, ember, { name: 'Sun' }),
    rectangle(0, 900, 1920, 180, terracotta, { name: 'Table' }),
    vessel('vase', 1160, 930, 620, pine),
    vessel('jar', 1400, 935, 400, chalk, ochre),
    vessel('bowl', 1660, 945, 200, cobalt),
    {
      ...text(140, 300, 900, 'Spring fair,\nOslo', { size: 140, fill: pine, weight: '700' }),
      animation: { type: 'slide', direction: 'left', duration: 900, easing: 'easeOut' },
    },
    text(140, 640, 800, 'What we show, and to whom', { size: 40, fill: pine, weight: '500' }),
  ]),
  slide(
    'The stand',
    chalk,
    [
      title('Twelve metres of wall'),
      note(290, 'Five plates, each as tall as a person.\nTwo tables, one to touch and one to order.'),
      ...[ember, celadon, cobalt, ochre, pine].map((fill, index) =>
        circle(300 + index * 330, 740, 140, fill, { name: 'Plate' }),
      ),
    ],
    strips,
  ),
  slide(
    'Last year',
    '#ffffff',
    [
      title('Last year in three numbers'),
      ...figure(140, '1,240', 'visitors at the stand'),
      ...figure(730, '86', 'orders within a month'),
      ...figure(1320, '€ 94k', 'from new customers'),
    ],
    strips,
  ),
  slide('Orders', '#ffffff', [title('April was the best month'), barChart(140, 330, 1640, 600)], strips),
  product(
    'Fjord plates',
    'Six plates in cobalt.\nThey stack, and survive the kitchen.',
    '#c6d3dc',
    'bowl',
    cobalt,
    celadon,
  ),
  product('Brygge bowls', 'For soup, and for what is left of it.', '#dfe3da', 'bowl', pine, ochre),
  product('Lys cups', 'A band of ember on every one.', '#e9b9a6', 'mug', chalk, ember),
  product('Skog planters', 'Room for roots, and a saucer.', '#ecdcc6', 'jar', ochre, terracotta),
  slide('Prices', chalk, [title('Prices'), priceTable], strips),
  slide(
    'People',
    '#dfe3da',
    [
      title('Who is there'),
      ...['Maya, Friday', 'Jonas, all days', 'Priya, all days', 'Aiko, Saturday'].map((words, index) =>
        text(140, 360 + index * 110, 900, words, { size: 56, fill: pine, weight: '600' }),
      ),
      vessel('bottle', 1500, 900, 600, celadon),
    ],
    strips,
  ),
  slide(
    'Before we leave',
    '#24453c',
    [
      title('Before we leave', sand),
      text(140, 330, 1200, 'Book the van\nPrint the wall by 4 March\nPack two of everything', {
        size: 44,
        fill: sand,
        weight: '500',
        listType: 'bullet',
        lineBullets: [true, true, true],
        lineHeight: 1.6,
        height: 220,
      }),
    ],
    strips,
  ),
  slide('Thank you', cobalt, [
    text(140, 420, 1640, 'See you at stand 12', { size: 140, fill: chalk, weight: '700', align: 'center' }),
    {
      ...text(140, 620, 1640, 'hello@halden.example', { size: 40, fill: '#c6d3dc', align: 'center' }),
      href: 'mailto:hello@halden.example',
    },
  ]),
]

/** Twelve slides for those who stand at the fair. */
export const springFairDeck = storedPages('spring-fair-deck', slides)
