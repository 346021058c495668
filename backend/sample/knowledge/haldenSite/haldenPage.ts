/** What stands on a page: lines that begin with "# " or "- " are headings and lists, cells of a table stand between "|". */
const pages: Record<string, [title: string, text: string]> = {
  '/': [
    'Tableware from Oslo',
    `We make plates, cups and bottles for every day. All of it is thrown, glazed and fired in our studio in Oslo.
# Made to be used
Everything goes into the dishwasher and the oven. When a cup breaks after twenty years, we make the same one again.
# Visit us
The shop in Ovnsgata 4 is open from Tuesday to Saturday.`,
  ],
  '/tableware': [
    'Tableware',
    `Four series, which go well with each other.
- Pine, a deep green
- Ember, a warm brown that is for vases alone
- Fjord, our cobalt blue
- Dune, matt like sand`,
  ],
  '/tableware/pine': [
    'Pine',
    `A deep green that breaks to brown at the edges. It is safe for food.
| Piece | Size | Price
| Plate | 26 cm | 32 €
| Bowl | 18 cm | 28 €
| Cup | 25 cl | 24 €`,
  ],
  '/tableware/ember': [
    'Ember',
    `A warm brown with iron in it. Ember is not safe for food: it goes on vases and lamps alone.`,
  ],
  '/tableware/fjord': [
    'Fjord',
    `Cobalt blue, in two thin coats. The bottle of this series holds 75 cl and costs 58 €.
It is safe for food, and for the dishwasher.`,
  ],
  '/tableware/dune': [
    'Dune',
    `Matt like sand, and a little rough on the outside. Inside all pieces are glazed smooth.`,
  ],
  '/care': [
    'Care',
    `# Every day
The dishwasher is fine up to 65 degrees.
# Grey lines
Knives leave them. They go with baking soda and a wet cloth.
# Heat and cold
Never take a plate from the freezer straight into the oven.`,
  ],
  '/delivery': [
    'Delivery and returns',
    `We send within four days. Above 100 € it costs nothing.
| Where to | Days | Price
| Norway | 2 | 8 €
| Sweden, Denmark, Finland | 4 | 14 €
| The rest of Europe | 7 | 22 €
# Returns
You can send everything back within 60 days. What arrives broken we replace, if we hear of it within five days.`,
  ],
  '/shops': [
    'Shops',
    `Fourteen shops in Norway and Sweden sell our tableware, among them Nordhem Living in Oslo and Bergen.`,
  ],
  '/wholesale': [
    'For shops and restaurants',
    `Shops get 45 % off from 20 pieces on, and pay within 30 days.
# Your own glaze
For restaurants we mix glazes of their own, from 200 pieces on. That takes ten weeks.`,
  ],
  '/studio': [
    'The studio',
    `Fourteen people, three kilns and 60,000 pieces a year, in an old rope factory by the river.
# Open day
On the first Saturday in June anybody may come and throw a cup.`,
  ],
  '/studio/kilns': [
    'Our kilns',
    `The large kiln takes 210 plates and runs on power from the river. We use its heat for the hall.`,
  ],
  '/studio/clay': ['Our clay', `It comes from Denmark, 300 km away. What is left over goes back into the mill.`],
  '/people': [
    'Who we are',
    `- Maya Okafor began it, in 2009
- Aiko Maeda makes the glazes
- Bilal Khan looks after the kilns
- Jonas Lind speaks with the shops`,
  ],
  '/workshops': [
    'Workshops',
    `Three hours at the wheel, for up to eight people. You take two pieces home after four weeks.
It costs 95 € for each person. Children from ten years on are welcome.`,
  ],
  '/jobs': [
    'Work with us',
    `We look for somebody who throws 60 cups a day and likes it. Write to Leila at jobs@halden.example.`,
  ],
  '/questions': [
    'Questions and answers',
    `# Can I buy seconds?
Yes, in the shop, on the last Saturday of each month, at half the price.
# Do you repair?
We don't repair, but we make the same piece again.`,
  ],
  '/contact': [
    'Contact',
    `Ovnsgata 4, 0556 Oslo. Call +47 22 41 80 00 from nine to four, or write to hello@halden.example.`,
  ],
}

export const haldenHost = 'halden.example'

const escaped = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;')
const cells = (line: string, tag: string) =>
  `<tr>${line
    .slice(2)
    .split(' | ')
    .map((cell) => `<${tag}>${escaped(cell)}</${tag}>`)
    .join('')}</tr>`

/** Phone numbers and mail addresses can be pressed. */
const linked = (text: string) =>
  escaped(text)
    .replace(/[\w.]+@[\w.]+\w/g, '<a href="mailto:$&">$&</a>')
    .replace(/\+47[\d ]+\d/g, '<a href="tel:$&">$&</a>')

function markupOf(text: string): string {
  const lines = text.split('\n')
  return lines
    .map((line, at) => {
      const [before = '', after = ''] = [lines[at - 1], lines[at + 1]]
      if (line.startsWith('# ')) return `<h2>${escaped(line.slice(2))}</h2>`
      if (line.startsWith('- '))
        return `${before.startsWith('- ') ? '' : '<ul>'}<li>${escaped(line.slice(2))}</li>${after.startsWith('- ') ? '' : '</ul>'}`
      if (!line.startsWith('| ')) return `<p>${linked(line)}</p>`
      const isFirst = !before.startsWith('| ')
      return (
        (isFirst ? '<table>' : '') + cells(line, isFirst ? 'th' : 'td') + (after.startsWith('| ') ? '' : '</table>')
      )
    })
    .join('\n')
}

export const haldenPaths = Object.keys(pages)

/** A page of the website of the sample company, which stands nowhere else. */
export function haldenPage(path: string): string | undefined {
  const known = path.replace(/(.)\/+$/, '$1')
  const [title, text] = pages[known] ?? []
  if (!title || !text) return undefined
  // The menu names the main pages; the others are found through these.
  const links = haldenPaths.filter((one) => !one.slice(1).includes('/') || one.startsWith(known))
  const menu = links.map((one) => `<li><a href="${one}">${escaped(pages[one]?.[0] ?? one)}</a></li>`).join('')
  return `<!doctype html><html lang="en"><head><meta charset="utf-8"><title>${escaped(title)} | Halden Ceramics</title>
<meta property="og:site_name" content="Halden Ceramics"><meta name="description" content="${escaped(text.split('\n')[0] ?? '')}"></head>
<body><header><a href="/">Halden Ceramics</a><nav><ul>${menu}</ul></nav></header>
<main><h1>${escaped(title)}</h1>${markupOf(text)}</main><footer>Halden Ceramics AS, Ovnsgata 4, Oslo</footer></body></html>`
}
