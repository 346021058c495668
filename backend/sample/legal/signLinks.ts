import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { drawnName } from './envelopes/drawnName'
import { sealedPaper } from './envelopes/sealedPaper'

const maya = sampleId('Maya Okafor')

type Link = { name: string; description: string; text: string; accessLink: string; isOpen: boolean }

const visit: Link = {
  name: 'Studio visit, terms',
  description: 'For everybody who comes to see how our tableware is made.',
  text: `<h1>Studio visit, terms</h1><p>Welcome to Halden Ceramics. The kilns are hot and the floor can be wet, so please stay with your guide.</p>
<p>Pieces on the shelves are not fired yet and break easily. Ask before you touch them.</p>
<p>Photos are welcome. Recipes of our glazes stay in the house.</p>`,
  accessLink: '5c1f9a20-7be',
  isOpen: true,
}
const photos: Link = {
  name: 'Photos at the spring fair',
  description: 'For visitors who are in our pictures.',
  text: '<h1>Photos at the spring fair</h1><p>Halden Ceramics may show the pictures that were taken of me at its stand.</p>',
  accessLink: '0e83d4b7-19a',
  isOpen: false,
}

/** Who has come so far, the latest last; with what they wrote where the form asks for the company. */
const visitors: [name: string, email: string, status: string, company?: string][] = [
  ['Paolo Marés', 'paolo@mares.example', 'completed', 'Hotel Marés'],
  ['Mads Friis', 'mads@friis.example', 'expired'],
  ['Ingrid Solberg', 'ingrid@nordhem.example', 'completed', 'Nordhem Living'],
  ['Henrik Dahl', 'henrik@nordhem.example', 'completed', 'Nordhem Living'],
  ['Lea Brandt', 'lea.brandt@visitor.example', 'expired'],
  ['Nora Vik', 'nora@lumen.example', 'completed', 'Lumen'],
  ['Erik Brevik', 'erik@brevik.example', 'completed', 'Brevik Shipping'],
  ['Sofie Aas', 'sofie.aas@visitor.example', 'in_progress'],
  ['Kari Lunde', 'kari.lunde@visitor.example', 'completed'],
  ['Jonas Moen', 'jonas.moen@visitor.example', 'in_progress'],
  ['Amira Saleh', 'amira.saleh@visitor.example', 'pending_verification'],
  ['Theo Lang', 'theo.lang@visitor.example', 'pending_verification'],
]

const idOf = ({ name }: Link) => sampleId(`SignLink ${name}`)
const versionOf = ({ name }: Link) => sampleId(`SignLink version ${name}`)
const folderOf = (link: Link) => `${halden}/inkvalor_powerforms/${idOf(link)}/sealed/${versionOf(link)}`

function fieldsOf(link: Link) {
  const { placeOf } = sealedPaper(link.text)
  const common = { signerId: 'visitor', required: true, value: '', label: '', placementMode: 'inline' }
  return [
    { ...common, id: sampleId(`signature ${link.name}`), type: 'signature', ...placeOf(0, 'signature') },
    { ...common, id: sampleId(`date ${link.name}`), type: 'date', ...placeOf(0, 'date') },
    {
      ...common,
      ...placeOf(1, 'date'),
      id: sampleId(`company ${link.name}`),
      type: 'text',
      required: false,
      label: 'Company',
      x: placeOf(0, 'signature').x,
      width: 0.4,
    },
  ]
}

function linkRows(link: Link, start: SampleStart) {
  const { hash } = sealedPaper(link.text)
  const document = {
    fields: fieldsOf(link),
    pdf_url: `${folderOf(link)}/document.pdf`,
    pdf_pages: [{ path: `${folderOf(link)}/page-1.svg`, width: 595, height: 842 }],
  }
  const [signature = '', date = '', company = ''] = document.fields.map(({ id }) => `<span data-field="${id}"></span>`)
  const published = start.at(-34, '09:40')
  const common = { workspace_id: halden, created_by: maya, created_at: start.at(-35, '15:10') }
  return {
    link: {
      ...common,
      ...document,
      id: idOf(link),
      name: link.name,
      description: link.description,
      status: link.isOpen ? 'published' : 'draft',
      access_link: link.accessLink,
      content_format: 'html',
      content_html: `${link.text}<p>Signed: ${signature} ${date}</p><p>Company: ${company}</p>`,
      published_at: published,
      unpublished_at: link.isOpen ? null : start.at(-20, '17:05'),
      edited_at: common.created_at,
      version_id: versionOf(link),
    },
    version: {
      ...common,
      ...document,
      id: versionOf(link),
      powerform_id: idOf(link),
      name: link.name,
      document_hash: hash,
    },
  }
}

function entryRows(start: SampleStart) {
  const [signature = '', date = '', company = ''] = fieldsOf(visit).map(({ id }) => id)
  return visitors.map(([signer_name, signer_email, status, of], index) => {
    const day = index * 3 - 33
    const isVerified = status !== 'pending_verification'
    const isDone = status === 'completed'
    const id = sampleId(`Visit of ${signer_name}`)
    const event = { submission_id: id, workspace_id: halden, person_name: signer_name, email: signer_email }
    const steps: [kind: string, words: string, clock: string][] = [
      ['code_sent', 'Verification code sent', '10:02'],
      ...(isVerified ? [['verified', 'Email address confirmed', '10:03'] as [string, string, string]] : []),
      ...(isDone ? [['signed', 'Signed the document', '10:06'] as [string, string, string]] : []),
    ]
    return {
      entry: {
        id,
        workspace_id: halden,
        powerform_id: idOf(visit),
        version_id: isVerified ? versionOf(visit) : null,
        status,
        signer_name,
        signer_email,
        timezone: 'Europe/Oslo',
        consent_at: start.at(day, '10:02'),
        verified_at: isVerified ? start.at(day, '10:03') : null,
        completed_at: isDone ? start.at(day, '10:06') : null,
        created_at: start.at(day, '10:02'),
        answers: isDone
          ? { [signature]: drawnName(signer_name), [date]: start.day(day), ...(of && { [company]: of }) }
          : null,
      },
      events: steps.map(([event_type, description, clock]) => ({
        ...event,
        id: sampleId(`${event_type} ${id}`),
        event_type,
        description,
        created_at: start.at(day, clock),
      })),
    }
  })
}

/** What visitors of the studio sign by one address, and a link that is closed again. */
export default sample({
  files: () =>
    [visit, photos].flatMap((link) => {
      const { file, picture } = sealedPaper(link.text)
      const stored = { bucket: 'agreement-files', by: maya }
      return [
        { ...stored, name: `${folderOf(link)}/document.pdf`, type: 'application/pdf', content: file },
        { ...stored, name: `${folderOf(link)}/page-1.svg`, type: 'image/svg+xml', content: picture },
      ]
    }),
  rows: (start) => {
    const links = [visit, photos].map((link) => linkRows(link, start))
    const entries = entryRows(start)
    return {
      inkvalor_powerforms: links.map(({ link }) => link),
      sign_link_versions: links.map(({ version }) => version),
      inkvalor_powerform_submissions: entries.map(({ entry }) => entry),
      sign_link_events: entries.flatMap(({ events }) => events),
    }
  },
})
