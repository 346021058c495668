import { readBookingType } from '~/backend/functions/growth/bookings/freeTimes'
import { writeBooking } from '~/backend/functions/growth/bookings/makeBooking'
import type { Sql } from '~/backend/server/database/database'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { bucket, pictureFiles } from './catalogue/products'

const [maya, aiko] = [sampleId('Maya Okafor'), sampleId('Aiko Maeda')]

const types = [
  {
    id: sampleId('Booking type Studio visit'),
    assigned_to: maya,
    name: 'Studio visit',
    description: 'A tour of the kilns, and tea from our own cups',
    duration_minutes: 45,
    buffer_before: 15,
    buffer_after: 15,
    color: 'teal',
    place: 'address',
    address: 'Ovnsgata 4, 0556 Oslo',
  },
  {
    id: sampleId('Booking type Glaze consultation'),
    assigned_to: aiko,
    name: 'Glaze consultation',
    description: 'Which glaze suits your room, with samples',
    duration_minutes: 30,
    price: 40,
    color: 'amber',
  },
]

type Booking = [type: number, guest: string, workday: number, from: string, to: string, notes?: string]
const bookings: Booking[] = [
  [0, 'Mats Haugen', -3, '10:00', '10:45'],
  [0, 'Anna Fischer', 1, '13:00', '13:45', 'Two of us are coming'],
  [1, 'Paolo Marés', 2, '10:00', '10:30', 'Tiles for the lobby'],
  [0, 'Elsa Lindqvist', 4, '11:00', '11:45'],
  [1, 'Mats Haugen', 6, '14:00', '14:30'],
]

/** Nobody is booked at the weekend. */
function workday(start: SampleStart, count: number): number {
  const step = Math.sign(count)
  let offset = 0
  for (let left = Math.abs(count); left > 0;) {
    offset += step
    if (![0, 6].includes(new Date(start.day(offset)).getUTCDay())) left--
  }
  return offset
}

async function book(sql: Sql, start: SampleStart, [type, name, day, from, to, notes]: Booking) {
  const [contact] = await sql.query<{ email: string }>('select email from hub_contacts where id = $1', [sampleId(name)])
  const bookingType = await readBookingType(sql, types[type]?.id ?? '')
  if (!contact || !bookingType) throw new Error(`${name} has nothing to book`)
  const offset = workday(start, day)
  const guest = {
    id: sampleId(`Booking ${name} ${day}`),
    start: start.at(offset, from),
    timezone: 'Europe/Oslo',
    name,
    email: contact.email,
    notes,
  }
  await writeBooking(sql, bookingType, guest, sampleId(name), start.at(offset, to))
}

export default sample({
  rows: (start) => ({
    hub_booking_types: types.map((type) => ({ ...type, workspace_id: halden, created_by: type.assigned_to })),
    payment_links: [
      {
        id: sampleId('Payment link Throwing course'),
        workspace_id: halden,
        created_by: maya,
        name: 'Throwing course, spring',
        description: 'Six evenings at the wheel',
        amount: 120.5,
        currency: 'EUR',
        url: 'https://pay.halden.example/course',
        stripe_payment_link_id: 'plink_sample_course',
        created_at: start.at(-12, '09:30'),
      },
      {
        id: sampleId('Payment link Wheel'),
        workspace_id: halden,
        created_by: maya,
        name: 'Deposit for a wheel',
        amount: 50,
        currency: 'EUR',
        is_active: false,
        url: 'https://pay.halden.example/wheel',
        stripe_payment_link_id: 'plink_sample_wheel',
        created_at: start.at(-40, '14:10'),
      },
    ],
  }),
  files: () =>
    pictureFiles.map(({ name, content }) => ({
      bucket,
      name,
      type: 'image/svg+xml',
      content,
      by: sampleId('Samir Haddad'),
    })),
  async afterwards(sql, start) {
    // oxlint-disable-next-line no-await-in-loop -- one transaction takes one after the other
    for (const booking of bookings) await book(sql, start, booking)
  },
})
