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

const remarks = [
  'The log of {kiln} has the readings of this day.',
  '{person} tried it in {kiln} for half a year before we wrote it down here.',
  'With {glaze} it takes {minutes} minutes longer.',
  'This holds for {pieces} of up to {count} centimetres.',
  'Ask {person} before you do it otherwise.',
]

/** On which pages the chapters with their sections begin, and where the figures stand: as the editor counts them. */
// prettier-ignore
const headingPages = [5, 5, 11, 16, 21, 21, 27, 32, 38, 38, 43, 48, 53, 53, 59, 64, 70, 70, 75, 80, 85, 86, 91, 96, 102, 102, 107, 113, 118, 118, 123, 129, 134, 134, 140, 145, 150, 151, 156, 162, 167, 167, 172, 177, 182, 183, 188, 193]
// prettier-ignore
const figurePages = [6, 12, 14, 17, 19, 22, 28, 30, 33, 36, 39, 44, 46, 49, 51, 55, 60, 62, 65, 68, 71, 76, 78, 81, 84, 87, 92, 94, 98, 100, 103, 108, 110, 114, 116, 119, 125, 127, 130, 132, 136, 141, 143, 146, 148, 152, 157, 159, 163, 165, 168, 173, 175, 178, 180, 183, 189, 191, 194, 197]

const figure = (hue: number, index: number) => {
  const bars = Array.from({ length: 9 }, (_, bar) => {
    const height = 30 + ((index * 37 + bar * 53) % 90)
    return `<rect x='${20 + bar * 40}' y='${150 - height}' width='26' height='${height}' fill='hsl(${hue} 35% ${35 + bar * 5}%)'/>`
  })
  const svg = `<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 400 170' width='400' height='170'><rect width='400' height='170' fill='#f4efe6'/>${bars.join('')}</svg>`
  return `<img src="data:image/svg+xml,${encodeURIComponent(svg).replaceAll("'", '%27')}" alt="Heat by shelf, firing ${index}" width="400">`
}

type Line = { target: string; text: string; page?: number; level?: number }

/** Contents and a list of figures, as the editor writes them. */
function listing(title: string, attributes: string, lines: Line[]): string {
  const entries = lines.map(
    ({ target, text, page = 1, level = 1 }) =>
      `<p class="doc-listing-entry" data-listing-line data-target="${target}" data-page="${page}" data-level="${level}"><span class="doc-listing-text">${text}</span><span class="doc-listing-leader"></span><span class="doc-listing-page">${page}</span></p>`,
  )
  return `<div ${attributes} class="doc-listing"><p class="doc-listing-title" data-listing-line>${title}</p>${entries.join('')}</div>`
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
  const fill = (words: string) =>
    words
      .replace('{kiln}', pick(kilns))
      .replace('{pieces}', pick(pieces))
      .replace('{glaze}', pick(glazes))
      .replace('{person}', pick(people))
      .replace('{degrees}', String(500 + roll(70) * 10))
      .replace('{minutes}', String(10 + roll(10) * 5))
      .replace('{count}', String(3 + roll(60)))
  const sentence = () => fill(pick(sentences))
  const paragraph = (end = '') => `<p>${Array.from({ length: 3 + roll(4) }, sentence).join(' ')}${end}</p>`
  const steps = () => `<ol>${Array.from({ length: 4 + roll(3) }, () => `<li><p>${sentence()}</p></li>`).join('')}</ol>`
  const table = () => {
    const cell = (element: string, words: string) => `<${element}><p>${words}</p></${element}>`
    const head = ['Step', 'From', 'To', 'Hours'].map((words) => cell('th', words)).join('')
    const rows = Array.from({ length: 5 }, (_, row) =>
      [`${row + 1}`, `${row * 240} °C`, `${(row + 1) * 240} °C`, `${2 + roll(5)}`].map((words) => cell('td', words)),
    )
    return `<table><tbody><tr>${head}</tr>${rows.map((cells) => `<tr>${cells.join('')}</tr>`).join('')}</tbody></table>`
  }
  const notes: string[] = []
  const note = () => {
    const number = notes.length + 1
    const marks = `data-note-id="handbook-note-${number}" data-note-type="footnote" data-note-number="${number}" data-label="${number}"`
    notes.push(
      `<div data-type="footnote-content" ${marks}><span class="footnote-number">${number}</span><span class="footnote-text">${fill(pick(remarks))}</span></div>`,
    )
    return `<sup data-type="footnote-ref" ${marks}>${number}</sup>`
  }
  const figures: Line[] = []
  const captionedFigure = (hue: number) => {
    const number = figures.length + 1
    const target = `handbook-figure-${number}`
    const words = `Heat by shelf, firing ${number}`
    figures.push({ target, text: `Figure ${number}: ${words}`, page: figurePages[number - 1] })
    const mention = ` <span class="doc-cross-ref" data-type="cross-reference" data-target-id="${target}" data-target-kind="caption" data-ref-format="labelNumber" data-hyperlink="true">Figure ${number}</span> shows where the heat lay.`
    const caption = `<p class="doc-caption" data-type="caption" data-caption-id="${target}" data-label="Figure" data-number="${number}" data-number-text="${number}"><span class="doc-caption-field">Figure ${number}</span><span class="doc-caption-text">: ${words}</span></p>`
    return `${paragraph(mention)}${figure(hue, number)}${caption}`
  }
  const headings: Line[] = []
  const heading = (level: 1 | 2, text: string) => {
    const target = `handbook-${headings.length + 1}`
    headings.push({ target, text, level, page: headingPages[headings.length] })
    return `<h${level} data-block-id="${target}">${text}</h${level}>`
  }
  const section = (name: string, chapter: number, place: number) => {
    const count = chapter * 3 + place
    const parts = Array.from({ length: 32 }, (_, index) => {
      if (index === 5 || (index === 17 && count % 3 > 0)) return captionedFigure(20 + chapter * 15)
      if (index === 9 || (index === 29 && count % 9 === 0)) return `${paragraph()}${table()}`
      if (index === 1 || index === 15 || (index === 27 && count % 2 === 0)) return paragraph(note())
      return index % 11 === 3 ? steps() : paragraph()
    })
    return `${heading(2, name)}${parts.join('')}`
  }
  const text = chapters.map(
    ([name, ...sections], chapter) =>
      `${heading(1, `${chapter + 1}. ${name}`)}${paragraph()}${sections.map((one, place) => section(one, chapter, place)).join('')}`,
  )
  const cover =
    '<div data-type="cover-page" data-look="hills" data-colors="#33483f #b9563a #c8913a" style="--cover-1: #33483f; --cover-2: #b9563a; --cover-3: #c8913a"><p><span style="font-size: 34pt; font-family: Funnel Display"><strong>Kiln handbook</strong></span></p><p><span style="font-size: 14pt">For everyone who fires</span></p><p>Halden Ceramics</p></div>'
  const contents = listing('Contents', 'data-type="table-of-contents" data-levels="2"', headings)
  const figureList = listing('Figures', 'data-type="table-of-figures" data-label="Figure"', figures)
  return `<section>${cover}${contents}${figureList}${text.join('')}</section><section data-type="notes">${notes.join('')}</section>`
}
