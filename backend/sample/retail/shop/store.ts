/*
 * Describes the shop as its guests meet it: opening hours and look, a cover picture, reserved
 * tables and the queue of the day. The store row and the cover file are fixed values, while
 * reservations and queue are functions, because their dates depend on the start. All rows share
 * the workspace and the venue from the menu, and `coverName` ties the file to the link in the
 * settings.
 */
import { halden, sampleId, type SampleStart } from '~/backend/server/samples/sample'
import { venue } from './menu'

/**
 * Turns the short list into an object keyed by day, with `closed: false` added to each, so a day
 * off can't be told in the list itself.
 */
const opening_hours = Object.fromEntries(
  [
    ['monday', '08:00', '22:00'],
    ['tuesday', '08:00', '22:00'],
    ['wednesday', '08:00', '22:00'],
    ['thursday', '08:00', '22:00'],
    ['friday', '08:00', '23:30'],
    ['saturday', '09:00', '23:30'],
    ['sunday', '10:00', '22:00'],
  ].map(([day, open, close]) => [day, { open, close, closed: false }]),
)

/** Bowl, vases and a cup on a shelf, before the sun. */
const cover = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 780 300" preserveAspectRatio="xMidYMid slice"><rect width="780" height="300" fill="#ecdcc6"/>
<circle cx="560" cy="184" r="148" fill="#dd7343"/><rect y="244" width="780" height="56" fill="#b9563a"/>
<path d="M362 52h54c6 0 8 6 6 12-8 22-10 42-6 66 6 38 12 56 12 80 0 30-14 46-39 46s-39-16-39-46c0-24 6-42 12-80 4-24 2-44-6-66-2-6 0-12 6-12z" fill="#33483f"/>
<path d="M480 82h76c4 0 6 4 4 8l-6 10c24 18 36 42 36 70 0 46-26 80-72 80s-72-34-72-80c0-28 12-52 36-70l-6-10c-2-4 0-8 4-8z" fill="#f4ead9"/><path d="M447 150h142c2 16 2 32 0 44H447c-2-12-2-28 0-44z" fill="#c8913a"/>
<path d="M588 174h150c0 40-24 68-54 78v8h-42v-8c-30-10-54-38-54-78z" fill="#31558c"/><path d="M246 166h66v50c0 24-12 40-33 40s-33-16-33-40z" fill="#9fb8b2"/><path d="M312 178c26-6 30 38 0 34" fill="none" stroke="#9fb8b2" stroke-width="9"/></svg>`

/**
 * Used both to store the picture and to link to it, so the two can't drift apart.
 */
const coverName = `${halden}/products/halden-shop-cover.svg`
export const guestFiles = [
  { bucket: 'document-images', name: coverName, type: 'image/svg+xml', content: cover, by: sampleId('Oskar Nyman') },
]

export const storeRow = {
  workspace_id: halden,
  venue_id: venue,
  is_open: true,
  opening_hours,
  settings: {
    industry: 'cafe',
    store_type: 'food',
    template_id: 'pine',
    primary_color: '#33483f',
    secondary_color: '#c8913a',
    cover_image_url: `/storage/v1/object/public/document-images/${coverName}`,
    takes_delivery: true,
  },
  promotions: [
    {
      id: sampleId('Shop promotion Midweek Deal'),
      name: 'Midweek Deal',
      type: 'discount',
      percent: 10,
      days: [1, 2, 3],
      active: true,
    },
  ],
}

/**
 * `day` counts from the day of the start: 0 is that day and 1 the next. The phone comes last
 * because it may be left out.
 */
type Booked = [name: string, day: number, time: string, guests: number, table: string, status: string, phone?: string]
/**
 * Row ids are made from the guest's name alone, so a guest can stand here only once; a second
 * booking would get the same id.
 */
const booked: Booked[] = [
  ['Ingrid Solberg', 0, '12:30', 2, '1', 'seated', '+47 400 00 101'],
  ['Henrik Dahl', 0, '18:00', 4, '3', 'confirmed', '+47 400 00 100'],
  ['Hanne Moen', 0, '19:30', 6, '5', 'confirmed'],
  ['Tuva Sunde', 0, '20:00', 2, '6', 'pending', '+47 400 00 104'],
  ['Nordhem Living', 1, '20:00', 4, '4', 'confirmed', '+47 400 00 105'],
]

/**
 * The relative day becomes a date here, while the time stays the text from the list. A missing
 * phone is stored as null.
 */
export const reservationRows = (start: SampleStart) =>
  booked.map(([guest_name, day, reservation_time, party_size, table, status, phone]) => ({
    id: sampleId(`Shop reservation ${guest_name}`),
    workspace_id: halden,
    venue_id: venue,
    table_id: sampleId(`Shop table ${table}`),
    guest_name,
    phone: phone ?? null,
    reservation_date: start.day(day),
    reservation_time,
    party_size,
    status,
  }))

/**
 * Times are counted back from the moment of the call, not from the start. The three guests came
 * 40, 30 and 20 minutes ago, and the first two were called 22 and 12 minutes ago, so each had
 * waited 18 minutes. The one still waiting has no time of calling. Texts and numbers share the
 * inner lists, so `String` and `Number` give each column a single type again.
 */
export const queueRows = (start: SampleStart) =>
  [
    ['Emil', 'served', 4],
    ['Nora Vik', 'called', 2],
    ['Jakob Lie', 'waiting', 3],
  ].map(([guest_name, status, party_size], place) => ({
    id: sampleId(`Shop queue ${guest_name}`),
    workspace_id: halden,
    venue_id: venue,
    day: start.day(0),
    number: place + 1,
    guest_name: String(guest_name),
    phone: place === 1 ? '+47 400 00 106' : null,
    status: String(status),
    party_size: Number(party_size),
    created_at: new Date(Date.now() - (40 - place * 10) * 60_000).toISOString(),
    called_at: status === 'waiting' ? null : new Date(Date.now() - (22 - place * 10) * 60_000).toISOString(),
  }))
