import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { addressPart, companyRows } from './companies'

type NamedContact = [name: string, job: string, company: string]

const namedContacts: NamedContact[] = [
  ['Ingrid Solberg', 'Head of purchasing', 'Nordhem Living'],
  ['Henrik Dahl', 'Store design', 'Nordhem Living'],
  ['Elsa Lindqvist', 'Managing director', 'Lindqvist Hotels'],
  ['Mats Haugen', 'Head chef', 'Restaurant Havn'],
  ['Erik Brevik', 'Managing director', 'Brevik Shipping'],
  ['Sara Norrby', 'Office manager', 'Norra Kontor'],
  ['Jon Aska', 'Owner', 'Restaurant Aska'],
  ['Giulia Mori', 'Designer', 'Atelier Mori'],
  ['Paolo Marés', 'Interior buyer', 'Hotel Marés'],
  ['Anna Fischer', 'Owner', 'Fischer & Daughters'],
  ['Kari Fjell', 'Host', 'Pensjonat Fjell'],
  ['Søren Krogh', 'Museum shop', 'Museum Nordhavn'],
  ['Aino Laine', 'Curator', 'Lumen Gallery'],
  ['Bruna Conti', 'Owner', 'Osteria Bruna'],
  ['Ola Ro', 'Roaster', 'Kaffehuset Ro'],
  ['Tone Solvang', 'Spa manager', 'Solvang Bad'],
  ['Linnea Ek', 'Owner', 'Café Linnea'],
]

/** Two people who share a mailbox, twice, and one person who stands there twice. */
const sharedAddresses: [name: string, email: string, company: string, status: string | null][] = [
  ['Astrid Holm', 'astrid.holm@hotelaurora.example', 'Hotel Aurora', 'subscribed'],
  ['Astrid Holm', 'Astrid.Holm@hotelaurora.example', 'Hotel Aurora', 'unsubscribed'],
  ['Bjørn Tveit', 'bestilling@cafelind.example', 'Café Lind', 'subscribed'],
  ['Mona Tveit', 'bestilling@cafelind.example', 'Café Lind', 'subscribed'],
  ['Karin Blom', 'post@blomsterrosen.example', 'Blomster Rosen', null],
  ['Stina Blom', 'post@blomsterrosen.example', 'Blomster Rosen', null],
]

/** Noted on a card at a fair: a first name and little more. */
const hurriedNames = ['Lars', 'Frida', 'Tor', 'Ulla', 'Per', 'Wenche']

const firstNames = (
  'Anders Anja Arne Astrid Bente Birgit Carl Cecilie Dag Ebba Einar Elise Emil Eva Filip Frida Geir Greta Gunnar Hanne ' +
  'Hedda Ingvild Ivar Jakob Janne Johan Julie Kaja Kjell Kristin Lars Lena Linus Magnus Maja Marit Mikkel Nina Nora Oda ' +
  'Olav Petra Ragnhild Rolf Sigrid Silje Stig Tuva'
).split(' ')
const lastNames = (
  'Aas Andersen Bakke Berg Bergström Bjerke Dahl Eide Ekberg Engen Falk Foss Fredriksen Gran Grønli Hagen Hansen Haugland ' +
  'Hellström Holm Iversen Jensen Johnsen Karlsen Kjær Krog Kvam Larsen Lie Lund Lunde Madsen Moen Mørk Ness Nilsen Nygård ' +
  'Olsen Petersen Ravn Rønning Sandvik Selmer Skaug Strand Sunde Svensson Thorsen Tangen Ulven Vik Wang Øvreås'
).split(' ')
const jobs = ['Owner', 'Purchasing', 'Head chef', 'Interior designer', 'Shop manager', 'Host', 'Accounts']
const leadStates = ['customer', 'lead', 'new', 'prospect', 'customer', 'churned', 'lead', 'customer', null]
const sources = ['Spring fair, Oslo', 'Website', 'Recommended', 'Web shop', 'Phone call']

const total = 1284
const generated = total - namedContacts.length - sharedAddresses.length - hurriedNames.length

/** How they answered to marketing mail, spread over the list: 70 left it, 14 bounced, 2 complained, 608 never said. */
function answer(index: number): { status: string | null; hasAddress: boolean } {
  const place = (index * 31) % generated
  if (place < 70) return { status: 'unsubscribed', hasAddress: true }
  if (place < 84) return { status: 'bounced', hasAddress: true }
  if (place < 86) return { status: 'complained', hasAddress: true }
  if (place < 690) return { status: null, hasAddress: place >= 120 }
  return { status: 'subscribed', hasAddress: true }
}

/** Only numbers that are kept free for stories. */
const phoneNumber = (index: number) =>
  (index < 1000 ? '+44 7700 900' : '+44 1632 960') + String(index % 1000).padStart(3, '0')

export function contactRows(start: SampleStart) {
  const { named, others } = companyRows(start)
  const companies = [...others, ...named]
  return {
    named: namedContacts.map(([name, job_title, company], index) => {
      const domain = named.find((one) => one.name === company)?.domain
      return {
        ...person(name, company),
        email: `${addressPart(name.split(' ')[0]!)}@${domain}`,
        phone: `+46 70 174 06 ${10 + index}`,
        job_title,
        lead_status: index < 13 ? 'customer' : 'lead',
        lead_source: index === 0 ? 'Spring fair, Oslo' : sources[index % sources.length]!,
        email_marketing_status: 'subscribed',
        tags: index < 5 ? ['regular'] : index % 4 === 0 ? ['press'] : [],
        owner_id: sampleId('Maya Okafor'),
        last_activity_at: start.at(-(index * index), '09:12'),
        updated_at: start.at(-(index * index), '09:12'),
        created_at: start.at(-90 - 20 * index, '13:05'),
      }
    }),
    shared: sharedAddresses.map(([name, email, company, email_marketing_status], index) => ({
      ...person(name, company),
      id: sampleId(`${name} ${index}`),
      email,
      email_marketing_status,
      created_at: start.at(-70 - index, '11:30'),
    })),
    hurried: hurriedNames.map((first_name, index) => ({
      id: sampleId(`${first_name} from the fair`),
      workspace_id: halden,
      first_name,
      lead_source: 'Spring fair, Oslo',
      created_at: start.at(-45, `1${index}:15`),
    })),
    others: Array.from({ length: generated }, (_, index) => {
      const first = firstNames[index % firstNames.length]!
      const last = lastNames[index % lastNames.length]!
      const company = companies[(index * 7) % companies.length]!
      const { status, hasAddress } = answer(index)
      return {
        ...person(`${first} ${last}`, company.name),
        // Typed in a hurry: without the company, or in capitals.
        ...(index % 250 === 12 && { company_id: null }),
        ...(index % 400 === 30 && { last_name: last.toUpperCase() }),
        email: hasAddress ? `${addressPart(first)}.${addressPart(last)}@${company.domain}` : null,
        phone: index % 4 === 3 ? null : phoneNumber(index),
        job_title: jobs[index % jobs.length]!,
        city: company.headquarters,
        country: company.address.country,
        lead_status: leadStates[index % leadStates.length]!,
        lead_source: sources[index % sources.length]!,
        email_marketing_status: status,
        owner_id: company.owner_id,
        last_activity_at: index % 3 ? start.at(-((index * 13) % 300), '14:00') : null,
        updated_at: start.at(-((index * 7) % 90), '14:00'),
        created_at: start.at(-5 - Math.floor(index * 0.9), '10:00'),
      }
    }),
  }
}

function person(name: string, company: string) {
  const [first_name, ...rest] = name.split(' ')
  return {
    id: sampleId(name),
    workspace_id: halden,
    first_name,
    last_name: rest.join(' '),
    company_id: sampleId(company),
    created_by: sampleId('Priya Raman'),
  }
}
