import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'

type Deal = [
  name: string,
  company: string,
  value: number | null,
  stage: string,
  probability: number,
  closesIn: number | null,
  owner: string,
  contact?: string,
]

const maya = 'Maya Okafor'
const jonas = 'Jonas Lind'
const priya = 'Priya Raman'
const samir = 'Samir Haddad'
const aiko = 'Aiko Maeda'

const onTheBoard: Deal[] = [
  ['Opening tableware, 60 covers', 'Osteria Bruna', 8400, 'lead', 10, 35, jonas, 'Bruna Conti'],
  ['Gift sets for members', 'Museum Nordhavn', 5600, 'lead', 10, 47, priya, 'Søren Krogh'],
  ['Spa reception vases', 'Solvang Bad', 3150, 'lead', 10, 49, jonas, 'Tone Solvang'],
  ['Espresso cups, trial order', 'Café Linnea', 940, 'lead', 25, null, maya, 'Linnea Ek'],
  ['Lamp bases, 40 rooms', 'Pensjonat Fjell', 14200, 'lead', 10, 62, priya, 'Kari Fjell'],
  ['Breakfast service, 3 houses', 'Lindqvist Hotels', 46800, 'qualified', 30, 22, maya, 'Elsa Lindqvist'],
  ['Planters for the atrium', 'Norra Kontor', 18900, 'qualified', 30, -6, samir, 'Sara Norrby'],
  ['Custom glaze development', 'Atelier Mori', 12500, 'qualified', 40, 29, aiko, 'Giulia Mori'],
  ['Staff canteen refresh', 'Brevik Shipping', 31200, 'proposal', 10, -93, samir, 'Erik Brevik'],
  ['Seasonal plates, autumn', 'Restaurant Havn', 22300, 'proposal', 60, 15, maya, 'Mats Haugen'],
  ['Wedding collection', 'Fischer & Daughters', 9750, 'proposal', 60, 26, priya, 'Anna Fischer'],
  ['Retail launch, 14 stores', 'Nordhem Living', 128000, 'negotiation', 80, 8, maya, 'Ingrid Solberg'],
  ['Tasting menu service', 'Restaurant Aska', 16400, 'negotiation', 70, 13, jonas, 'Jon Aska'],
  ['Lobby installation', 'Hotel Marés', 38500, 'won', 100, -15, aiko, 'Paolo Marés'],
  ['Studio mugs, second run', 'Kaffehuset Ro', 7200, 'won', 100, -8, jonas, 'Ola Ro'],
  ['Sample order', 'Lumen Gallery', 1, 'won', 100, -3, priya, 'Aino Laine'],
]

const earlier: Deal[] = [
  ['Window display, spring', 'Nordhem Living', 12400, 'won', 100, -74, maya, 'Henrik Dahl'],
  ['Studio mugs, first run', 'Kaffehuset Ro', 6830, 'won', 100, -82, jonas, 'Ola Ro'],
  ['Soup bowls, 120 pieces', 'Restaurant Havn', 4700, 'won', 100, -91, maya, 'Mats Haugen'],
  ['Bathroom set, 60 rooms', 'Hotel Aurora', 14800, 'won', 100, -103, priya],
  ['Anniversary plates', 'Museum Nordhavn', 8900, 'won', 100, -170, priya, 'Søren Krogh'],
  ['Table lamps for the bar', 'Hotel Bryggen', 11250, 'won', 100, -214, jonas],
  ['Serving dishes', 'Restaurant Elva', 3400, 'lost', 0, -12, jonas],
  ['Canteen for 200', 'Kontor Furu', 27500, 'lost', 0, -20, samir],
  ['Flower pots, summer', 'Blomster Holmen', 2150, 'lost', 0, -33, priya],
  ['Espresso cups', 'Café Kilden', 1280, 'lost', 0, -41, jonas],
  ['Tasting plates', 'Spiseri Lyng', 5300, 'lost', 0, -48, jonas],
  ['Exhibition stands', 'Galleri Klippen', 9600, 'lost', 0, -57, aiko],
  ['Breakfast bowls', 'Hotel Nordlys', 13700, 'lost', 0, -66, maya],
  ['Umbrella stands', 'Interiør Odden', 1900, 'lost', 0, -79, priya],
  ['Christmas candle holders', 'Interiør Rosen', 7450, 'lost', 0, -120, priya],
  ['Dinner service, 80 covers', 'Restaurant Solsiden', 10900, 'lost', 0, -128, jonas],
  ['Wall tiles', 'Hotel Tinden', 21800, 'lost', 0, -141, aiko],
  ['Teapots', 'Café Viola', 1640, 'lost', 0, -155, jonas],
  ['Reception desk tiles', 'Kontor Torget', 8200, 'lost', 0, -163, samir],
  ['Fruit bowls', 'Spiseri Stranda', 2700, 'lost', 0, -188, priya],
  ['Room numbers, 34 doors', 'Hotel Fyret', 3980, 'lost', 0, -201, aiko],
  ['Butter dishes', 'Restaurant Kaien', 1150, 'lost', 0, -230, jonas],
  ['Museum shop mugs', 'Galleri Vika', 4400, 'lost', 0, -244, priya],
  ['Garden table', 'Blomster Eika', 6100, 'lost', 0, -260, samir],
]

const launchNotes =
  'All stores open with the same shelf: 2800 × Dinner plate, 27 cm, 2100 × Soup bowl, 18 cm, 2800 × Stoneware mug and 390 × Planter, large.'

const lostReasons = ['Chose a cheaper supplier', 'Too long a delivery time', 'Postponed to next year', 'No answer']

export function dealRows(start: SampleStart) {
  const row = ([name, company, value, stage, probability, closesIn, owner, contact]: Deal, index: number) => ({
    id: sampleId(name),
    workspace_id: halden,
    name,
    company_id: sampleId(company),
    contact_id: contact ? sampleId(contact) : null,
    owner_id: sampleId(owner),
    value,
    currency: 'EUR',
    stage,
    probability,
    expected_close_date: closesIn === null ? null : start.day(closesIn),
    actual_close_date: closesIn !== null && probability % 100 === 0 ? start.day(closesIn) : null,
    lost_reason: stage === 'lost' ? lostReasons[index % lostReasons.length] : null,
    description: name.startsWith('Retail') ? launchNotes : null,
    custom_fields: name.startsWith('Retail') ? { deal_type: 'new_business', priority: 'high' } : {},
    created_by: sampleId(owner),
    created_at: start.at(createdOn(closesIn, index), '11:10'),
    updated_at: start.at(Math.min(closesIn ?? -4, -(index % 9)), '15:30'),
  })
  const rows = [...onTheBoard, ...earlier].map(row)
  const inKroner: Deal = ['Dinner service, 140 covers', 'Hotel Selje', 240000, 'qualified', 30, 54, jonas]
  // Came from a list with stages of its own, and without an amount.
  const imported: Deal = ['Tiles for the sauna', 'Solvang Bad', null, 'On trial', 20, 40, jonas, 'Tone Solvang']
  return [...rows, { ...row(inKroner, 40), currency: 'NOK' }, row(imported, 41)]
}

/** Open deals began in the last weeks, closed ones some time before they closed. */
const createdOn = (closesIn: number | null, index: number) => Math.min(closesIn ?? 0, 0) - 10 - ((index * 5) % 40)
