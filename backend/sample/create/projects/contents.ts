import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Suggesting = { by: string; at: string }

/** A plan on which colleagues have suggestions: what is to come in, and what is to go. */
export function launchPlan({ at }: SampleStart): string {
  let count = 0
  const suggest = (sign: 'insert' | 'delete', words: string, { by, at: time }: Suggesting) => {
    count += 1
    const marks = `data-suggestion-id="launch-${count}" data-author="${by}" data-author-id="${sampleId(by)}" data-created-at="${time}"`
    return `<span data-suggestion-${sign} ${marks}>${words}</span>`
  }
  const priya = { by: 'Priya Raman', at: at(-1, '14:20') }
  const aiko = { by: 'Aiko Maeda', at: at(-2, '10:05') }
  const say = (passage: string, words: string) => `<span data-passage-id="launch-${passage}">${words}</span>`
  const cite = (tag: string, label: string, more = '') =>
    `<span class="doc-citation" data-type="citation" data-tag="${tag}"${more}>(${label})</span>`
  const listed = [
    'Halden Ceramics (2024). <em>Firing log 2024</em>.',
    'Kell, A. (2020). <em>Slow kilns</em>. Ovn.',
    'Nordhem Living (2025). <em>Spring range: opening weeks and stores</em>.',
  ].map(
    (source, index) =>
      `<p class="doc-listing-entry" data-listing-line data-level="1" data-number="${[2, 3, 1][index]}"><span class="doc-listing-text"><span><span class="doc-source">${source}</span></span></span></p>`,
  )
  return `<h1>Nordhem launch plan</h1>
<p>Fourteen shops open their autumn tables on <strong>8 October</strong>. This is what has to stand by then, and who sees to it. In spring the first week sold as much as the three after it ${cite('Nor25', 'Nordhem Living, 2025, p. 4', ' data-pages="4"')}.</p>
<h2>Before the launch</h2>
<ol><li>Price list and delivery plan agreed with Ingrid Solberg</li><li>First ${suggest('delete', '640', aiko)}${suggest('insert', '720', aiko)} plates fired and packed</li><li>${say('posters', 'Posters printed for every window')}</li></ol>
<h2>On the day</h2>
<p>${say('opening', 'Maya opens in Oslo at 10:00')}, Jonas in Bergen. Photos go to Priya by ${suggest('delete', 'noon', priya)}${suggest('insert', '11:30, so that they run at lunch', priya)}.</p>
<h2>Risks</h2>
<ul><li>${say('kiln', 'Kiln 2 is out for maintenance')} until the 20th: cobalt comes last. Our own log counts two days of cooling for it ${cite('Hal24', '2024', ' data-suppressauthor="true"')}, and hurrying costs the colour ${cite('Kel20', 'Kell, 2020')}.</li><li>The carrier wants pallets of 180 cm at most${suggest('insert', ', wrapped twice', aiko)}.</li></ul>
<div class="doc-listing" data-type="bibliography" data-style="apa"><p class="doc-listing-title" data-listing-line>Sources</p>${listed.join('')}</div>`
}

type Said = [passage: string, by: string, days: number, words: string, answer?: [by: string, words: string]]

const said: Said[] = [
  [
    'posters',
    'Jonas Lind',
    -2,
    `@[Priya Raman](${sampleId('Priya Raman')}) do we have the sizes of all windows?`,
    ['Priya Raman', 'Twelve of fourteen. Malmö and Aarhus answer tomorrow.'],
  ],
  ['opening', 'Maya Okafor', -1, 'Ingrid would like to say a few words first. Shall we begin at 9:45?'],
  ['kiln', 'Aiko Maeda', -1, 'If it takes longer, we fire the cobalt in kiln 1 at night.'],
]

/** What colleagues say of the plan. */
export const launchComments = ({ at }: SampleStart) =>
  said.flatMap(([passage, by, days, content, answer]) => {
    const thread = { workspace_id: halden, design_id: sampleId('Nordhem launch plan, document') }
    const id = sampleId(`Comment on ${passage}`)
    const mentions = content.includes('@[') ? [sampleId('Priya Raman')] : []
    const comment = { ...thread, id, user_id: sampleId(by), author_name: by, content, mentions }
    const [answerer = '', words = ''] = answer ?? []
    return [
      { ...comment, element_id: `launch-${passage}`, created_at: at(days, '09:40') },
      ...(answer
        ? [
            {
              ...thread,
              id: sampleId(`Answer on ${passage}`),
              parent_id: id,
              user_id: sampleId(answerer),
              author_name: answerer,
              content: words,
              created_at: at(days, '11:15'),
            },
          ]
        : []),
    ]
  })

const cell = (text: string, more = {}) => ({ id: `cell-${text}`, text, marks: [], ...more })

export const glazeRecipes = JSON.stringify([
  { id: 'title', type: 'heading', level: 1, text: 'Glaze recipes' },
  { id: 'intro', type: 'paragraph', text: 'For a batch of one kilogram. Sieve twice, and let it rest over night.' },
  {
    id: 'recipes',
    type: 'table',
    rows: [
      ['Glaze', 'Feldspar', 'Quartz', 'Ash', 'Oxide'],
      ['Pine', '420 g', '260 g', '280 g', '40 g iron'],
      ['Cobalt', '460 g', '300 g', '225 g', '15 g cobalt'],
      ['Celadon', '480 g', '290 g', '218 g', '12 g iron'],
    ].map((texts, index) => ({
      id: `row-${index}`,
      cells: texts.map((text) => cell(text, index === 0 && { header: true })),
    })),
  },
  { id: 'note', type: 'blockquote', text: 'Cobalt runs above cone 6. Leave the last centimetre free.' },
])
