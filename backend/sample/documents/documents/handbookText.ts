/** The kiln handbook of the studio: two hundred pages, the same each time. It shows how the editor carries a long text. */

const chapters: [name: string, ...sections: string[]][] = [
  ['Before you begin', 'Who may fire alone', 'What to wear', 'The log beside each kiln'],
  ['The three kilns', 'Kiln 1, the large one', 'Kiln 2, for glazes', 'Kiln 3, for tests'],
  ['Clay that is dry enough', 'Signs of damp', 'Drying in winter', 'Thick and thin together'],
  ['Loading', 'Shelves and props', 'Room between the pieces', 'Plates, bowls, tall vases'],
  ['The first firing', 'Slow until 600 degrees', 'Holding', 'Opening too early'],
  ['Glazing', 'Sieving', 'Thickness', 'Feet without glaze'],
  ['The second firing', 'Cone 6, step by step', 'Cooling for matt glazes', 'What the cones tell'],
  ['Our glazes', 'Pine', 'Cobalt', 'Chalk, ochre and celadon'],
  ['Faults and their causes', 'Pinholes', 'Crawling', 'Cracks and warping'],
  ['Keeping the kilns well', 'Each week', 'Each month', 'Elements and thermocouples'],
  ['When something goes wrong', 'Power cuts', 'Smoke and smells', 'Whom to call'],
  ['Figures for planning', 'Hours and kilowatt hours', 'Pieces for each load', 'The year at a glance'],
]

const kilns = ['Kiln 1', 'Kiln 2', 'Kiln 3', 'the large kiln', 'the test kiln']
const pieces = ['dinner plates', 'breakfast bowls', 'mugs', 'serving dishes', 'tall vases', 'planters', 'jars']
const glazes = ['Pine', 'Cobalt', 'Chalk', 'Ochre', 'Celadon', 'Terracotta']
const people = ['Bilal', 'Tomas', 'Aiko', 'Samir', 'Ida']

const sentences = [
  'Load {pieces} on the lower shelves of {kiln}, where the heat arrives last.',
  '{person} writes the time of each step into the log, and the reading of the cone beside it.',
  'At {degrees} degrees the vents close, and nobody opens the door before the next morning.',
  'A shelf that has sagged by more than three millimetres goes back to the rack by the wall.',
  '{glaze} needs a slow cooling; without it the surface turns glossy and the colour loses its depth.',
  'Leave a finger of room between the {pieces}, because they move a little while they shrink.',
  'If the reading stands still for longer than {minutes} minutes, look at the contactor first.',
  'We fire {kiln} with a full load only: half a load costs nearly as much and comes out less even.',
  'Touch the inside of a foot with your wrist; what feels cool there is still damp.',
  'Last autumn {count} {pieces} cracked because they stood beside the window overnight.',
  'Wipe the feet with a wet sponge, then check them once more against the light.',
  'The cone behind the spy hole has the last word, whatever the display says.',
  '{person} keeps the test tiles in the drawer below the scales, sorted by date.',
  'Sieve {glaze} twice through the fine mesh and let it stand for a day before it is used.',
  'Between {degrees} degrees and the top the kiln climbs no faster than {count} degrees an hour.',
  'Write down what you changed, even if it was only the place of one shelf.',
  'After {minutes} minutes of holding the glaze has settled, and small bubbles have closed.',
  'The {pieces} for Nordhem Living go into the middle, since their colour has to match the sample.',
]

const figure = (hue: number, index: number) => {
  const bars = Array.from({ length: 9 }, (_, bar) => {
    const height = 30 + ((index * 37 + bar * 53) % 90)
    return `<rect x='${20 + bar * 40}' y='${150 - height}' width='26' height='${height}' fill='hsl(${hue} 35% ${35 + bar * 5}%)'/>`
  })
  const svg = `<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 400 170' width='400' height='170'><rect width='400' height='170' fill='#f4efe6'/>${bars.join('')}</svg>`
  return `<img src="data:image/svg+xml,${encodeURIComponent(svg).replaceAll("'", '%27')}" alt="Heat by shelf, firing ${index}" width="400">`
}

/** Numbers that seem to be drawn by lot, and are the same each time. */
function createDice(seed: number): (sides: number) => number {
  let state = seed
  return (sides) => {
    state = (state * 48271) % 2147483647
    return state % sides
  }
}

export function handbookText(): string {
  const roll = createDice(1240)
  const pick = (list: string[]) => list[roll(list.length)] ?? ''
  const sentence = () =>
    pick(sentences)
      .replace('{kiln}', pick(kilns))
      .replace('{pieces}', pick(pieces))
      .replace('{glaze}', pick(glazes))
      .replace('{person}', pick(people))
      .replace('{degrees}', String(500 + roll(70) * 10))
      .replace('{minutes}', String(10 + roll(10) * 5))
      .replace('{count}', String(3 + roll(60)))
  const paragraph = () => `<p>${Array.from({ length: 3 + roll(4) }, sentence).join(' ')}</p>`
  const steps = () => `<ol>${Array.from({ length: 4 + roll(3) }, () => `<li><p>${sentence()}</p></li>`).join('')}</ol>`
  const table = () => {
    const cell = (element: string, words: string) => `<${element}><p>${words}</p></${element}>`
    const head = ['Step', 'From', 'To', 'Hours'].map((words) => cell('th', words)).join('')
    const rows = Array.from({ length: 5 }, (_, row) =>
      [`${row + 1}`, `${row * 240} °C`, `${(row + 1) * 240} °C`, `${2 + roll(5)}`].map((words) => cell('td', words)),
    )
    return `<table><tbody><tr>${head}</tr>${rows.map((cells) => `<tr>${cells.join('')}</tr>`).join('')}</tbody></table>`
  }
  let figures = 0
  let tables = 0
  const section = (name: string, chapter: number) => {
    const parts = Array.from({ length: 32 }, (_, index) => {
      if (index % 12 === 5 && figures < 60) return `${paragraph()}${figure(20 + chapter * 15, (figures += 1))}`
      if (index % 20 === 9 && tables < 40) {
        tables += 1
        return `${paragraph()}${table()}`
      }
      return index % 11 === 3 ? steps() : paragraph()
    })
    return `<h2>${name}</h2>${parts.join('')}`
  }
  const text = chapters.map(
    ([name, ...sections], chapter) =>
      `<h1>${chapter + 1}. ${name}</h1>${paragraph()}${sections.map((one) => section(one, chapter)).join('')}`,
  )
  return `<section><h1>Kiln handbook</h1><p>Halden Ceramics, for everyone who fires.</p>${text.join('')}</section>`
}
