import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { extractBlocksText } from '~/packages/core/knowledge/extractBlocksText'

/** What stands on a page, by whom and how many days ago. Lines begin as one types them; `[[Name]]` leads to another page. */
type Written = [title: string, by: string, daysAgo: number, text: string, below?: string]

const folders: Record<string, Written[]> = {
  Recipes: [
    [
      'Blue glaze, cone 6',
      'Aiko Maeda',
      1,
      `Our house blue, for plates, bowls and the large bottles. Two thin coats give an even colour, a third one turns it nearly black. Fire it as described in [[Firing curves]].
! Cobalt oxide is toxic as dust. Wear a mask until everything is wet, as in [[Kiln safety]].
## Recipe for 10 kg
| Material | What it does | Share | Weight
| Nepheline syenite | Melts early | 42 % | 4,200 g
| Silica | Makes it hard | 31 % | 3,100 g
| Whiting | Brings the shine | 25 % | 2,500 g
| Cobalt oxide | Blue | 2 % | 200 g
## Mixing
Weigh the dry materials into the large bucket, then add seven litres of water.
### Sieve twice
1. Through 60 mesh, with the soft brush
1. Through 80 mesh, until nothing stays behind
### Let it rest
Overnight, with the lid on. **Stir before every dip**: the cobalt sinks.
## Dipping and spraying
- Plates: dip for three seconds, and turn them once
- Bottles: spray, in two coats
  - The neck first
  - Then the body from below
## Firing
Cone 6, with a hold of ten minutes. See [[Firing curves]].
## What went wrong before
> In March the whole load was grey: somebody had taken the copper jar.`,
    ],
    [
      'Test tiles, blue',
      'Aiko Maeda',
      3,
      `Tile 14 is the one we use for [[Blue glaze, cone 6]].\n- [x] 12: too pale\n- [x] 13: runs\n- [x] 14: good\n- [ ] 15: with less silica`,
      'Blue glaze, cone 6',
    ],
    [
      'Celadon, cone 10',
      'Maya Okafor',
      9,
      `A soft green that shows every line below it.\n## Recipe\n- Feldspar 40\n- Silica 30\n- Whiting 20\n- Kaolin 10\nIt needs the reduction of [[Firing curves]].`,
    ],
    [
      'Glaze recipes',
      'Aiko Maeda',
      14,
      `Everything we fire, what it costs, and whether it is safe for food. A glaze counts as tested after three firings, as [[Blue glaze, cone 6]] and [[Satin white]] do.\n= Database of glazes`,
    ],
    [
      'Satin white',
      'Aiko Maeda',
      20,
      `Cool slowly between 900 and 750 degrees, or it turns glossy.\nIt likes a thick coat.`,
    ],
  ],
  Kilns: [
    [
      'Kiln safety',
      'Bilal Khan',
      5,
      `Nobody works at the kilns alone.\n! Above 120 degrees the door stays shut.\n## When the alarm rings\n1. Close the gas\n1. Ring Bilal, then Tomas\n1. Wait outside\n## For visitors\nI, {{client_name}}, have read these rules and stay with my guide.\n{{signature}}`,
    ],
    ['Who may fire', 'Bilal Khan', 30, `- Bilal Khan\n- Tomas Novak\n- Ida Solheim, the small kiln`, 'Kiln safety'],
    [
      'Firing curves',
      'Tomas Novak',
      6,
      `## Cone 6\nUp to 600 degrees in four hours, then as fast as the kiln can. Hold for ten minutes.\n## Cone 10\nReduction from 1000 degrees on. Watch the flame at the spy hole.\n\`\`\`
600   4 h
1220  3 h
hold  10 min`,
    ],
    [
      'Changing the elements',
      'Bilal Khan',
      44,
      `Every 150 firings. Switch off the mains first, and take a photo of the old wiring.`,
    ],
  ],
  Sales: [
    [
      'Fair checklist',
      'Priya Raman',
      2,
      `## Before\n- [x] Book the booth\n- [x] Price cards in three languages\n- [ ] Two long cables\n- [ ] 40 small boxes\n## After\n- [ ] Write to everybody within a week`,
    ],
    ['How we price', 'Jonas Lind', 12, `Material and time, times two. Shops get 45 % off.`],
    ['Nordhem Living', 'Jonas Lind', 8, `Fourteen shops by the end of September. They want **boxes without plastic**.`],
  ],
  People: [
    [
      'First week',
      'Leila Hassan',
      30,
      `On Monday there is breakfast at nine.\n- [ ] Make a cup, and keep it\n- [ ] Read [[Kiln safety]]\n- [ ] Meet Bilal at the kilns`,
    ],
    ['Holidays', 'Leila Hassan', 48, `Everybody has 25 days. The studio is closed in the last two weeks of July.`],
  ],
  Care: [
    [
      'Using our tableware',
      'Nadia Rossi',
      12,
      `Bowls and plates are oven-safe up to 220 degrees. Let them warm up with the oven.\nAll pieces may go into the dishwasher, at 65 degrees or less.\nThe microwave is fine for everything without a golden rim.`,
    ],
    [
      'Grey lines and stains',
      'Nadia Rossi',
      26,
      `Knives leave grey lines on matt glazes. They go with baking soda and a wet cloth.\nTea stains go with a spoon of citric acid in warm water.`,
    ],
  ],
  Orders: [
    [
      'Delivery',
      'Marco Conti',
      8,
      `Delivery takes two days in Norway, four days in Sweden, Denmark and Finland, and seven days in the rest of Europe.\nIt costs nothing above 100 €.`,
    ],
    [
      'Returns and breakage',
      'Marco Conti',
      17,
      `You can send everything back within 60 days.\nIf a piece arrives broken, write to us within five days and we send a new one at no cost.`,
    ],
  ],
  '': [
    ['House rules', 'Maya Okafor', 60, `Wash your tools. Label your buckets. Whoever takes the last clay orders more.`],
    ['Ideas for winter', 'Maya Okafor', 1, `- Candle holders\n- A deep bowl for soup`],
  ],
}

const pageId = (title: string) => sampleId(`Wiki page ${title}`)
const folderId = (name: string) => sampleId(`Wiki folder ${name}`)
const pages = Object.entries(folders).flatMap(([folder, written]) =>
  written.map(([title, by, daysAgo, text, below], place) => ({ folder, title, by, daysAgo, text, below, place })),
)
const draft = 'Ideas for winter'
const published = pages.filter(({ title }) => title !== draft)
const documentId = (title: string) => sampleId(`Document of page ${title}`)
const known = new Set(pages.map(({ title }) => title))

/** A line with its signs taken out, and where they stood. */
function readLine(line: string): { text: string; marks?: object[] } {
  const marks: object[] = []
  let text = ''
  for (const piece of line.split(/(\[\[.+?\]\]|\*\*.+?\*\*)/)) {
    const plain = piece.replaceAll(/^(\[\[|\*\*)|(\]\]|\*\*)$/g, '')
    const place = { from: text.length, to: text.length + plain.length }
    if (piece.startsWith('[[') && known.has(plain)) marks.push({ ...place, kind: 'page', link: pageId(plain) })
    else if (piece.startsWith('**')) marks.push({ ...place, kind: 'bold' })
    text += plain
  }
  return marks.length > 0 ? { text, marks } : { text }
}

const signs: [RegExp, string, object?][] = [
  [/^### /, 'heading3'],
  [/^## /, 'heading2'],
  [/^- \[x\] /, 'checklist', { checked: true }],
  [/^- \[ \] /, 'checklist', { checked: false }],
  [/^- /, 'bullet_list'],
  [/^1\. /, 'numbered_list'],
  [/^> /, 'quote'],
  [/^! /, 'callout'],
]

type Block = { block_type: string; content: { text?: string; rows?: string[][] }; isBelow: boolean }

function readBlocks(text: string): Block[] {
  const blocks: Block[] = []
  for (const line of text.split('\n')) {
    const last = blocks.at(-1)
    const cells =
      line.startsWith('| ') &&
      line
        .slice(2)
        .split(' | ')
        .map((cell) => readLine(cell).text)
    if (cells && last?.content.rows) last.content.rows.push(cells)
    else if (cells)
      blocks.push({ block_type: 'table', content: { headers: cells, rows: [] } as object, isBelow: false })
    else if (line.startsWith('= '))
      blocks.push({
        block_type: 'database',
        content: { database_id: sampleId(line.slice(2)) } as object,
        isBelow: false,
      })
    else if (line.startsWith('```')) blocks.push({ block_type: 'code', content: { text: '' }, isBelow: false })
    else if (last?.block_type === 'code') last.content.text = [last.content.text, line].filter(Boolean).join('\n')
    else {
      const [sign, block_type = 'paragraph', more] = signs.find(([one]) => one.test(line.trimStart())) ?? []
      const content = { ...readLine(sign ? line.trimStart().replace(sign, '') : line), ...more }
      blocks.push({ block_type, content, isBelow: line.startsWith('  ') })
    }
  }
  return blocks
}

const plainText = (text: string) => extractBlocksText(readBlocks(text))

/** The wiki of the company. */
export default sample({
  rows: (start) => ({
    knowledge_folders: Object.keys(folders).flatMap((name, place) =>
      name
        ? [
            {
              id: folderId(name),
              workspace_id: halden,
              name,
              icon: '📁',
              sort_order: place,
              created_by: sampleId('Maya Okafor'),
              created_at: start.at(-200, '10:00'),
            },
          ]
        : [],
    ),
    pages: pages.map(({ folder, title, by, daysAgo, text, below, place }) => ({
      id: pageId(title),
      workspace_id: halden,
      title,
      icon: '📄',
      status: title === draft ? 'draft' : 'published',
      folder_id: folder ? folderId(folder) : null,
      parent_id: below ? pageId(below) : null,
      sort_order: place,
      owner_id: sampleId(by),
      created_by: sampleId(by),
      created_at: start.at(-daysAgo - 30, '09:10'),
      updated_at: start.at(-daysAgo, '15:20'),
      plain_text: plainText(text),
    })),
    // Published pages are among the documents that people and the AI find.
    rag_indexed_documents: published.map(({ title, by, daysAgo }) => ({
      id: documentId(title),
      workspace_id: halden,
      entity_type: 'knowledge_page',
      entity_id: pageId(title),
      status: 'indexed',
      rag_document_id: documentId(title),
      indexed_at: start.at(-daysAgo, '15:21'),
      created_by: sampleId(by),
      created_at: start.at(-daysAgo - 30, '09:10'),
      metadata: { title, is_restricted: false, visibility: 'all' },
    })),
    kb_passages: published.map(({ title, text }) => ({
      id: sampleId(`Passage of page ${title}`),
      workspace_id: halden,
      document_id: documentId(title),
      place: 1,
      body: plainText(text),
    })),
    blocks: pages.flatMap(({ title, by, text }) => {
      const id = (place: number) => sampleId(`Block ${place} of ${title}`)
      let above: number | undefined
      return readBlocks(text).map(({ block_type, content, isBelow }, place) => {
        if (!isBelow) above = place
        return {
          id: id(place),
          workspace_id: halden,
          page_id: pageId(title),
          block_type,
          content,
          parent_block_id: isBelow && above !== undefined ? id(above) : null,
          sort_order: place,
          version: 1,
          created_by: sampleId(by),
        }
      })
    }),
  }),
})
