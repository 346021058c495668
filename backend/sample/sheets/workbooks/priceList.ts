import { type Cell, dark, euros, formula, share, sheetOf } from './sheetOf'

const [margin, tax] = [0.62, 0.25]

const groups: [name: string, products: [article: number, name: string, cost: number][]][] = [
  [
    'Plates',
    [
      [1000, 'Dinner plate, 27 cm', 4.7],
      [1010, 'Tasting plate, 24 cm', 5.5],
      [1020, 'Side plate, 19 cm', 3.1],
      [1030, 'Soup plate, 23 cm', 5.1],
      [1040, 'Saucer, 15 cm', 2.1],
    ],
  ],
  [
    'Bowls',
    [
      [2000, 'Soup bowl, 18 cm', 3.85],
      [2010, 'Rice bowl, 12 cm', 2.7],
      [2020, 'Serving bowl, 30 cm', 14.8],
      [2030, 'Breakfast bowl, 15 cm', 3.4],
      [2040, 'Salad bowl, 26 cm', 11.9],
    ],
  ],
  [
    'Cups',
    [
      [3000, 'Espresso cup', 2.3],
      [3010, 'Mug, 30 cl', 5.2],
      [3020, 'Tea cup, 20 cl', 3.6],
      [3030, 'Beaker, 25 cl', 3.9],
    ],
  ],
  [
    'Planters',
    [
      [4000, 'Planter, 14 cm', 6.1],
      [4010, 'Planter, 22 cm', 11.4],
      [4020, 'Planter, 40 cm', 38],
      [4030, 'Hanging planter', 9.8],
      [4040, 'Herb trough', 16.5],
    ],
  ],
  [
    'Jugs and vases',
    [
      [5000, 'Jug, 1 l', 12.5],
      [5010, 'Bottle vase', 16.1],
      [5020, 'Tall vase', 21.4],
      [5030, 'Bud vase', 4.2],
      [5040, 'Jar with band', 14.9],
    ],
  ],
]
const glazes: [name: string, factor: number][] = [
  ['Cobalt', 1],
  ['Celadon', 0.98],
  ['Satin white', 0.9],
  ['Terracotta', 0.94],
  ['Ochre', 0.96],
]

const round = (number: number, places: number) => Math.round(number * 10 ** places) / 10 ** places
const first = 5

/** What Nordhem pays: less for what it takes most of, so that a few margins are thin. */
const agreed = (price: number, at: number) => round(price * (at % 11 === 7 ? 0.73 : at % 4 === 2 ? 0.92 : 1), 1)

const products = groups.flatMap(([group, kinds]) =>
  kinds.flatMap(([article, name, cost]) =>
    glazes.map(([glaze, factor], at) => ({
      group,
      article: article + at + 1,
      name,
      glaze,
      cost: round(cost * factor, 2),
    })),
  ),
)
const prices = products.map(({ cost }) => round(cost / (1 - margin), 1))
const atNordhem = prices.map(agreed)
const last = first + products.length - 1

const rows = products.map(({ article, name, glaze, cost }, at): Cell[] => {
  const [row, price, agreedPrice] = [first + at, prices[at] ?? 0, atNordhem[at] ?? 0]
  return [
    // A name, not a number to calculate with.
    { value: article, format: { align: 'left' } },
    name,
    glaze,
    { value: cost, format: euros },
    formula(`=ROUND(D${row}/(1-$E$2),1)`, price, euros),
    formula(`=ROUND(E${row}*(1+$E$3),2)`, round(price * (1 + tax), 2), euros),
    { value: agreedPrice, format: euros },
    formula(`=(G${row}-D${row})/G${row}`, (agreedPrice - cost) / agreedPrice, share),
  ]
})

const end = { ...dark, align: 'right' }
const heads: Cell[] = [
  ...['Article', 'Product', 'Glaze'].map((value) => ({ value, format: dark })),
  ...['Cost', 'Price', 'With tax', 'Nordhem', 'Margin'].map((value) => ({ value, format: end })),
]

function averageOf(group: string): Cell {
  const of = atNordhem.filter((_, at) => products[at]?.group === group)
  const places = products.flatMap((product, at) => (product.group === group ? [first + at] : []))
  return formula(
    `=AVERAGE(G${places[0]}:G${places.at(-1)})`,
    of.reduce((sum, price) => sum + price, 0) / of.length,
    euros,
  )
}

const beside: Cell[][] = [
  [
    { value: 'Group', format: dark },
    { value: 'Average', format: end },
  ],
  ...groups.map(([group]): Cell[] => [group, averageOf(group)]),
]
const gap: Cell[] = [null]

const priceSheet = sheetOf(
  'Prices',
  [
    [{ value: 'Autumn price list 2026', format: { bold: true, fontSize: 18 } }],
    [
      { value: 'Euro, from September 1', format: { textColor: '#6B7280' } },
      null,
      null,
      'Margin',
      { value: margin, format: { ...share, bold: true } },
    ],
    [null, null, null, 'Tax', { value: tax, format: { ...share, bold: true } }],
    ...[heads, ...rows].map((row, at) => [...row, ...gap, ...(beside[at] ?? [])]),
  ],
  {
    frozenRows: 4,
    colWidths: { 0: 76, 1: 188, 3: 78, 4: 80, 5: 84, 6: 88, 7: 76, 8: 58, 9: 140, 10: 84 },
    rowHeights: { 0: 40 },
    mergedCells: [{ startRow: 0, endRow: 0, startCol: 0, endCol: 2 }],
    charts: [
      {
        id: 'average-prices',
        // Below the averages that it draws.
        range: { startRow: 3, endRow: 3 + groups.length, startCol: 9, endCol: 10 },
        x: 880,
        y: 268,
        width: 456,
        height: 322,
        kind: 'column',
        title: 'Average price at Nordhem',
      },
    ],
    conditionalFormats: [
      {
        id: 'thin-margins',
        startRow: first - 1,
        endRow: last - 1,
        startCol: 7,
        endCol: 7,
        when: 'below',
        value: '0.5',
        format: { bgColor: '#FDECC8', textColor: '#92400E' },
      },
    ],
  },
)

const retailers: [name: string, town: string, discount: number][] = [
  ['Nordhem Living', 'Oslo', 0.08],
  ['Havn Interiør', 'Bergen', 0.05],
  ['Fjord & Form', 'Ålesund', 0.05],
  ['Kontor Nord', 'Tromsø', 0.1],
  ['Skagen Bord', 'Skagen', 0],
]
const average = prices.reduce((sum, price) => sum + price, 0) / prices.length

const retailerSheet = sheetOf(
  'Retailers',
  [
    [
      ...['Retailer', 'Town'].map((value) => ({ value, format: dark })),
      ...['Discount', 'Average price'].map((value) => ({ value, format: end })),
    ],
    ...retailers.map(([name, town, discount], at): Cell[] => [
      name,
      town,
      { value: discount, format: share },
      formula(`=AVERAGE(Prices!E${first}:E${last})*(1-C${at + 2})`, average * (1 - discount), euros),
    ]),
  ],
  { frozenRows: 1, colWidths: { 0: 160, 3: 120 } },
)

/** What retailers pay. One margin decides on all prices, on both sheets. */
export const priceList = { activeSheetId: priceSheet.id, currency: 'EUR', sheets: [priceSheet, retailerSheet] }
