import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { sealedPaper } from '~/backend/sample/legal/envelopes/sealedPaper'

type Agreed = {
  name: string
  /** The first and last day, counted from the first start. */
  days: [start: number, end: number]
  value: number
  status: string
  summary: string
  products: string[]
  terms: string[]
  /** In the words of whoever wrote it down. */
  headings?: [products: string, terms: string]
}

/** The second renews the first with 12.5 percent more. */
const agreed: Agreed[] = [
  {
    name: 'Supply agreement, breakfast service',
    days: [-497, -133],
    value: 9600,
    status: 'paid',
    summary: 'Plates and cups for 60 rooms, with four deliveries a year.',
    products: ['Breakfast plate, 27 cm (recurring) — 180 a year', 'Espresso cup (recurring) — 240 a year'],
    terms: ['Notice: 90 days, in writing', 'Breakage: 5 % are replaced at no cost'],
  },
  {
    name: 'Supply agreement, breakfast and bar',
    days: [-132, 233],
    value: 10_800,
    status: 'invoiced',
    summary: 'Goes on from the breakfast service, and adds bowls for the bar.',
    products: [
      'Breakfast plate, 27 cm (recurring) — 180 a year',
      'Espresso cup (recurring) — 240 a year',
      'Snack bowl, celadon (recurring) — 120 a year',
    ],
    terms: ['Notice: 90 days, in writing', 'Breakage: 5 % are replaced at no cost', 'Delivery: within three weeks'],
  },
  {
    name: 'Lobby installation, care',
    days: [-15, 1080],
    value: 1450,
    status: 'not_invoiced',
    summary: 'Flisene i lobbyen blir vasket og kontrollert hver mai.',
    products: ['Kontroll av fliser — hver mai'],
    terms: ['Oppsigelse: 60 dager'],
    headings: ['Produkter og tjenester', 'Flere opplysninger'],
  },
]

const pathOf = ({ name }: Agreed) => `${halden}/contracts/${sampleId(`Contract ${name}`)}/signed.pdf`
const listed = (lines: string[]) => lines.map((line) => `• ${line}`).join('\n')

/** The signed document says the same, in the usual words of contracts. */
const paperOf = ({ name, days, value, summary, products, terms }: Agreed, start: SampleStart) => {
  const lines = [
    'Between Halden Ceramics AS and Hotel Mares',
    `Valid from ${start.day(days[0])}`,
    `Ends on ${start.day(days[1])}`,
    summary,
    ...products.map((product) => product.replace('—', '-')),
    `Annual value: EUR ${value}.00`,
    'Payment: 30 days net',
    ...terms,
  ]
  return new Uint8Array(sealedPaper(`<h1>${name}</h1>${lines.map((line) => `<p>${line}</p>`).join('')}`).file)
}

/** What was agreed with one hotel over two years, with the signed papers. */
export default sample({
  files: (start) =>
    agreed.map((contract) => ({
      bucket: 'contracts',
      name: pathOf(contract),
      type: 'application/pdf',
      content: paperOf(contract, start),
      by: sampleId('Jonas Lind'),
    })),
  rows: (start) => ({
    hub_company_contracts: agreed.map((contract) => {
      const { name, days, value, status, summary, products, terms, headings } = contract
      const [productHeading, termHeading] = headings ?? ['Products & services', 'Additional details']
      return {
        id: sampleId(`Contract ${name}`),
        workspace_id: halden,
        company_id: sampleId('Hotel Marés'),
        contract_name: name,
        contract_start: start.day(days[0]),
        contract_end: start.day(days[1]),
        term_months: Math.round((days[1] - days[0]) / 30.4),
        annual_value: value,
        currency: 'EUR',
        payment_terms: '30 days net',
        invoicing_entity: 'Halden Ceramics AS',
        payment_status: status,
        renewal_probability: 80,
        notes: `${summary}\n\n${productHeading}:\n${listed(products)}\n\n${termHeading}:\n${listed(terms)}`,
        contract_document_url: pathOf(contract),
        created_by: sampleId('Jonas Lind'),
        created_at: start.at(days[0] - 3, '11:00'),
      }
    }),
  }),
})
