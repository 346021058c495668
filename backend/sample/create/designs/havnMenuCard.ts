import { circle, colors, type Drawn, type DrawnPage, line, rectangle, storedPages, text } from './drawing'
import { vessel } from './vessels'

const { pine, terracotta, ember, cobalt, chalk } = colors
const paper = '#f6f1e7'
const size = { width: 1240, height: 1754 }

type Dish = [name: string, what: string, price: string]

const norwegian: Record<string, Dish[]> = {
  'Til å begynne med': [
    ['Østers fra Bømlo', 'Sitron, sjalottløk', '45'],
    ['Røkt makrell', 'Agurk, dill, rugbrød', '165'],
    ['Bakt sellerirot', 'Brunet smør, hasselnøtt', '145'],
  ],
  Hovedretter: [
    ['Skrei', 'Gulrot, lever, rogn', '345'],
    ['Lam fra Voss', 'Kål, bygg, timian', '365'],
    ['Sopp og egg', 'Potet, løvstikke', '265'],
  ],
  'Til slutt': [
    ['Multer', 'Krumkake, fløte', '155'],
    ['Brunost', 'Flatbrød, honning', '135'],
  ],
}

const english: Record<string, Dish[]> = {
  'To begin': [
    ['Oysters from Bømlo', 'Lemon, shallot', '45'],
    ['Smoked mackerel', 'Cucumber, dill, rye', '165'],
    ['Baked celeriac', 'Browned butter, hazelnut', '145'],
  ],
  'Main dishes': [
    ['Cod in season', 'Carrot, liver, roe', '345'],
    ['Lamb from Voss', 'Cabbage, barley, thyme', '365'],
    ['Mushrooms and egg', 'Potato, lovage', '265'],
  ],
  'To finish': [
    ['Cloudberries', 'Wafer, cream', '155'],
    ['Brown cheese', 'Flatbread, honey', '135'],
  ],
}

const rowHeight = 86

/** The list keeps its rows one below the other by itself, so that a dish can be added anywhere. */
function dishList(y: number, dishes: Dish[]): Drawn {
  const width = 960
  const members = dishes.map(([name, what, price], index): Drawn => ({
    type: 'frame',
    name,
    x: 0,
    y: index * rowHeight,
    width,
    height: rowHeight,
    members: [
      text(0, 8, 700, name, { size: 30, fill: pine, weight: '600' }),
      text(0, 46, 700, what, { size: 22, fill: '#6f675a' }),
      text(760, 8, 200, price, { size: 30, fill: terracotta, weight: '500', align: 'right' }),
    ],
  }))
  const autoLayout = {
    layoutMode: 'VERTICAL',
    wrap: 'NO_WRAP',
    primaryAxisAlignItems: 'MIN',
    counterAxisAlignItems: 'MIN',
    itemSpacing: 0,
  }
  return { type: 'frame', name: 'Dishes', x: 140, y, width, height: rowHeight * dishes.length, autoLayout, members }
}

function menu(name: string, title: string, courses: Record<string, Dish[]>): DrawnPage {
  let y = 330
  const parts = Object.entries(courses).flatMap(([course, dishes]) => {
    const heading = [
      text(140, y, 960, course, { size: 44, fill: cobalt, weight: '700' }),
      line(140, y + 64, 960, '#e3d5ba'),
    ]
    const list = dishList(y + 84, dishes)
    y += 84 + list.height + 56
    return [...heading, list]
  })
  return {
    ...size,
    name,
    background: { type: 'color', color: paper },
    elements: [
      rectangle(0, 0, 1240, 24, cobalt, { name: 'Edge' }),
      text(140, 120, 960, title, { size: 104, fill: pine, weight: '700' }),
      ...parts,
      text(140, 1640, 960, 'Restaurant Havn, Bergen', { size: 24, fill: '#6f675a', align: 'center' }),
    ],
  }
}

const front: DrawnPage = {
  ...size,
  name: 'Front',
  background: { type: 'color', color: paper },
  elements: [
    rectangle(0, 0, 1240, 772, cobalt, { name: 'Sea' }),
    circle(620, 772, 322, paper, { name: 'Plate' }),
    circle(620, 772, 226, '#e3d5ba', { name: 'Well' }),
    circle(620, 772, 110, ember, { name: 'Yolk' }),
    text(120, 1240, 1000, 'Havn', { size: 190, fill: pine, weight: '700', align: 'center', height: 200 }),
    text(120, 1460, 1000, 'Meny for høsten · Autumn menu', { size: 34, fill: pine, align: 'center', weight: '500' }),
  ],
}

/** One text in two columns: what is added to the first moves the rest on. */
const columns = [
  'Havn has set its tables with our stoneware since the first evening. The plates are thrown in Oslo, six at a time.',
  'Each glaze is mixed for this house: the blue of the harbour, and the sand below it. No two bowls are quite alike.',
].map((words, index) =>
  text(220 + index * 420, 1300, 380, words, {
    size: 26,
    fill: chalk,
    height: 220,
    autoHeight: false,
    textThreadId: 'havn-menu-card-story',
    textThreadOrder: index,
  }),
)

const back: DrawnPage = {
  ...size,
  name: 'Back',
  background: { type: 'color', color: cobalt },
  elements: [
    vessel('bowl', 620, 900, 300, chalk),
    text(220, 1010, 800, 'Tableware by\nHalden Ceramics', { size: 56, fill: chalk, weight: '700', align: 'center' }),
    text(220, 1180, 800, 'Fired in Oslo, made to be washed every night.', {
      size: 28,
      fill: '#c6d3dc',
      align: 'center',
    }),
    ...columns,
  ],
}

/** The menu of Restaurant Havn, in two languages. */
export const havnMenuCard = storedPages('havn-menu-card', [
  front,
  menu('Norsk', 'Meny', norwegian),
  menu('English', 'Menu', english),
  back,
])
