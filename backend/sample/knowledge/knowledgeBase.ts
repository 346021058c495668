import { strToU8 } from 'fflate'
import { pdfOf, sheetFile, sheetType, wordFile, wordType } from '~/backend/sample/files/assets/manuals'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'
import { spokenNote } from './knowledgeBase/spokenNote'

/** What stands in a document, in the folder, by whom and how many days ago. */
type Source = [name: string, by: string, daysAgo: number, text: string]

const folders: Record<string, Source[]> = {
  Recipes: [
    [
      'Celadon, cone 10.docx',
      'Maya Okafor',
      0,
      'Sieve the celadon twice through 80 mesh. Fire it in reduction to cone 10, and hold for 20 minutes.\nIron oxide: 1.5 %. With more it turns olive.',
    ],
    [
      'Glaze chart 2026.pdf',
      'Maya Okafor',
      0,
      'Pine: copper 3 %, cone 6\nEmber: iron 8 %, cone 6\nFjord: cobalt 0.8 %, cone 6',
    ],
    [
      'Raw materials 2026.xlsx',
      'Samir Haddad',
      0,
      'Material\tSupplier\tPrice a kilo\nCobalt oxide\tNordic Minerals\t64\nIron oxide\tNordic Minerals\t4\nKaolin\tDansk Ler\t1.2',
    ],
    [
      'Blue glaze, cone 6.txt',
      'Aiko Maeda',
      1,
      'Nepheline syenite 40, silica 25, whiting 20, kaolin 15. Add 0.8 cobalt oxide for the blue.\nNever use it inside cups before the lead test is back.',
    ],
    ['Supplier prices, oxides.xlsx', 'Elin Berg', 1, 'Oxide\tPrice a kilo\nCopper\t22\nManganese\t9'],
    [
      'Food-safe glazes.docx',
      'Aiko Maeda',
      22,
      'Pine and Fjord are safe for food. Ember is not: it goes on vases alone.',
    ],
    [
      'Reading a firing curve.pdf',
      'Tomas Novak',
      35,
      'A flat line at 573 degrees is the quartz.\nA drop at the end means the door was opened.',
    ],
    [
      'Satin white, notes.md',
      'Aiko Maeda',
      41,
      '# Satin white\n\nCool slowly between 900 and 750 degrees, or it turns glossy.',
    ],
  ],
  Kilns: [
    [
      'Kiln 1, manual.pdf',
      'Bilal Khan',
      12,
      'The large kiln takes 210 plates.\nChange the elements after 150 firings.',
    ],
    ['Kiln 2, manual.pdf', 'Bilal Khan', 12, 'For glazes alone.\nThe thermocouple reads 8 degrees too low.'],
    [
      'When the alarm rings.docx',
      'Bilal Khan',
      18,
      'Close the gas first. Then ring Bilal, and after him Tomas.\nNobody opens the door above 120 degrees.',
    ],
    [
      'Firing log, spring.xlsx',
      'Tomas Novak',
      6,
      'Day\tKiln\tCone\tResult\nMonday\t1\t6\tgood\nThursday\t2\t6\tthree plates cracked',
    ],
    ['Maintenance plan.xlsx', 'Bilal Khan', 27, 'Kiln\tMonth\tWork\n1\tAugust\tnew elements\n2\tMay\tdoor seal'],
    [
      'Loading, step by step.docx',
      'Ida Solheim',
      33,
      'Plates below, tall vases in the middle, cups where there is room. Leave a finger between all pieces.',
    ],
    [
      'Gas contract, summary.txt',
      'Samir Haddad',
      60,
      'The gas contract ends in December. It renews by itself unless we cancel by the end of September.',
    ],
    [
      'Safety inspection.pdf',
      'Bilal Khan',
      75,
      'The inspector found one thing: the exit sign above the kiln room was dark.',
    ],
  ],
  Sales: [
    [
      'Price list, autumn.xlsx',
      'Jonas Lind',
      2,
      'Product\tShop\tWholesale\nPlate, Pine\t32\t18\nBottle, Fjord\t58\t33\nCup, Ember\t24\t13',
    ],
    [
      'Terms for shops.docx',
      'Jonas Lind',
      9,
      'Shops pay within 30 days. Breakages are replaced when a photo reaches us within five days.',
    ],
    [
      'Nordhem, what they want.txt',
      'Jonas Lind',
      14,
      'Nordhem Living wants 14 shops supplied by the end of September, and boxes without plastic.',
    ],
    [
      'Answers to common questions.docx',
      'Nadia Rossi',
      20,
      'Can it go into the dishwasher? Yes, all of it.\nDo you ship to Norway and Sweden? Within four days, free above 100 euros.',
    ],
    [
      'Fair booth, checklist.md',
      'Priya Raman',
      25,
      '- Lamps and two long cables\n- Price cards in three languages\n- 40 small boxes',
    ],
    ['Shipping zones.xlsx', 'Marco Conti', 44, 'Zone\tDays\tPrice\nNorway\t2\t8\nNordics\t4\t14\nEurope\t7\t22'],
    ['Press text.docx', 'Priya Raman', 52, 'Halden Ceramics makes tableware for every day, in Oslo, by hand.'],
    [
      'Returns.txt',
      'Nadia Rossi',
      66,
      'Customers can send everything back within 60 days. We pay for the way when something is broken.',
    ],
    ['Wholesale deck.pdf', 'Jonas Lind', 80, 'Fourteen people, three kilns, 60,000 pieces a year.'],
  ],
  People: [
    ['Salary bands.xlsx', 'Leila Hassan', 8, 'Role\tFrom\tTo\nApprentice\t31000\t35000\nThrower\t42000\t52000'],
    [
      'First week.docx',
      'Leila Hassan',
      30,
      'On Monday there is breakfast at nine. Every newcomer makes a cup in the first week and keeps it.',
    ],
    ['Holidays.txt', 'Leila Hassan', 48, 'Everybody has 25 days. The studio is closed in the last two weeks of July.'],
    [
      'Sick leave.docx',
      'Leila Hassan',
      90,
      'Call before eight. A note from the doctor is needed from the fourth day on.',
    ],
  ],
  Policies: [
    ['Travel.docx', 'Elin Berg', 40, 'Take the train up to six hours. Hotels cost at most 140 euros a night.'],
    [
      'Expenses.pdf',
      'Elin Berg',
      45,
      'Send a photo of each receipt within the month.\nAbove 200 euros ask Samir first.',
    ],
    ['Passwords.txt', 'Samir Haddad', 70, 'Use the password manager. Nobody from us ever asks for a password by mail.'],
    ['Photos of customers.docx', 'Freya Holm', 85, 'Ask before you take a picture, and write down that they agreed.'],
    [
      'Environment.md',
      'Maya Okafor',
      110,
      '# Environment\n\nClay that is left over goes back into the mill. Glaze water never goes down the drain.',
    ],
  ],
}

const types: Record<string, string> = {
  docx: wordType,
  xlsx: sheetType,
  pdf: 'application/pdf',
  md: 'text/markdown',
  txt: 'text/plain',
  jpg: 'image/jpeg',
  wav: 'audio/wav',
}
const typeOf = (name: string) => types[name.split('.').at(-1) ?? ''] ?? 'text/plain'

function fileOf(name: string, text: string): Uint8Array<ArrayBuffer> {
  const lines = text.split('\n')
  if (name.endsWith('.docx')) return wordFile(lines)
  if (name.endsWith('.pdf')) return pdfOf([{ title: name.replace(/\.pdf$/, ''), lines }])
  if (name.endsWith('.xlsx')) {
    return sheetFile(lines.map((line) => line.split('\t').map((cell) => (/^[\d.]+$/.test(cell) ? Number(cell) : cell))))
  }
  return strToU8(text)
}

const idOf = (name: string) => sampleId(`Knowledge ${name}`)
const folderOf = (name: string) => sampleId(`Knowledge folder ${name}`)
const pathOf = (name: string) => `${halden}/${idOf(name)}`
const written = Object.entries(folders).flatMap(([folder, sources]) =>
  sources.map(([name, by, daysAgo, text]) => ({ folder, name, by, daysAgo, text })),
)

/** Documents on which the AI is still at work, or got stuck. */
const others = [
  {
    name: 'Cobalt series, test notes.pdf',
    by: 'Maya Okafor',
    daysAgo: 0,
    status: 'processing',
    facts: { storage_path: '' },
  },
  {
    name: 'Ash glazes, workshop 2019.pdf',
    by: 'Maya Okafor',
    daysAgo: 0,
    status: 'error',
    facts: { extraction_error: 'The PDF is damaged' },
    content: strToU8('%PDF-1.4 …'),
  },
  {
    name: 'Satin white.pdf',
    by: 'Aiko Maeda',
    daysAgo: 10,
    status: 'error',
    facts: { extraction_error: 'This file no longer exists', extraction_error_code: 'FILE_MISSING' },
  },
  { name: 'Glaze review, April.wav', by: 'Aiko Maeda', daysAgo: 7, status: 'empty', facts: {}, content: spokenNote() },
]

const stored = () => [
  ...written.map(({ name, by, text }) => ({ name, by, content: fileOf(name, text) })),
  ...others.flatMap(({ name, by, content }) => (content ? [{ name, by, content }] : [])),
]

/** The knowledge base of the company, in every state in which a document can be. */
export default sample({
  rows: (start) => {
    const sizes = new Map(stored().map(({ name, content }) => [name, content.length]))
    const document = (name: string, by: string, daysAgo: number, facts: object) => ({
      id: idOf(name),
      workspace_id: halden,
      entity_type: 'file',
      entity_id: idOf(name),
      created_by: sampleId(by),
      created_at: start.at(-daysAgo, '08:40'),
      updated_at: start.at(-daysAgo, '08:40'),
      metadata: {
        title: name,
        mime_type: typeOf(name),
        size: sizes.get(name),
        visibility: 'all',
        storage_path: pathOf(name),
        ...facts,
      },
    })
    const grant = (resource_type: string, resource_id: string, person: string, permission_level: string) => ({
      id: sampleId(`Grant ${resource_id} ${person}`),
      workspace_id: halden,
      resource_type,
      resource_id,
      principal_type: 'user',
      principal_id: sampleId(person),
      permission_level,
      granted_by: sampleId('Leila Hassan'),
    })
    return {
      document_folders: Object.keys(folders).map((name) => ({
        id: folderOf(name),
        workspace_id: halden,
        name,
        color: '#6366f1',
        owner_id: sampleId(name === 'People' ? 'Leila Hassan' : 'Maya Okafor'),
        created_at: start.at(-200, '10:00'),
      })),
      rag_indexed_documents: [
        ...written.map(({ folder, name, by, daysAgo }) => ({
          ...document(name, by, daysAgo, { is_restricted: name === 'Salary bands.xlsx' }),
          folder_id: folderOf(folder),
          status: 'indexed',
          rag_document_id: idOf(name),
          indexed_at: start.at(-daysAgo, '08:41'),
        })),
        ...others.map(({ name, by, daysAgo, status, facts }) => ({
          ...document(name, by, daysAgo, facts),
          folder_id: folderOf('Recipes'),
          status,
        })),
      ],
      kb_passages: written.map(({ name, text }) => ({
        id: sampleId(`Passage of ${name}`),
        workspace_id: halden,
        document_id: idOf(name),
        place: 1,
        body: text,
      })),
      acl: [
        grant('folder', folderOf('People'), 'Leila Hassan', 'manage'),
        grant('folder', folderOf('People'), 'Samir Haddad', 'edit'),
        grant('page', idOf('Salary bands.xlsx'), 'Leila Hassan', 'manage'),
      ],
    }
  },
  files: () =>
    stored().map(({ name, by, content }) => ({
      bucket: 'documents',
      name: pathOf(name),
      type: typeOf(name),
      content,
      by: sampleId(by),
    })),
})
