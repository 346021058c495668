/*
 * Creates the people of the sample: an account to sign in with and a profile for each entry of one
 * list, and around them platform roles, journeys, a booking type, a digital card and a portrait.
 * Account and profile are built apart but use the id made from the person's name, which is what
 * joins them. The other sample files make the same ids from the same names, so renaming somebody
 * here means renaming them there as well.
 */
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/**
 * The name is the key to everything else, so it has to be unique. Whoever has no company belongs
 * to Halden Ceramics.
 */
type Person = [name: string, address: string, job: string, company?: string]

/** The team of Halden Ceramics, two people who run the platform, and one of another company. */
const people: Person[] = [
  ['Maya Okafor', 'maya@halden.example', 'Founder'],
  ['Jonas Lind', 'jonas@halden.example', 'Sales'],
  ['Priya Raman', 'priya@halden.example', 'Sales and marketing'],
  ['Samir Haddad', 'samir@halden.example', 'Operations'],
  ['Aiko Maeda', 'aiko@halden.example', 'Glazes'],
  ['Elin Berg', 'elin@halden.example', 'Accounts'],
  ['Leila Hassan', 'leila@halden.example', 'People'],
  ['Oskar Nyman', 'oskar@halden.example', 'Shop'],
  ['Nadia Rossi', 'nadia@halden.example', 'Support'],
  ['Freya Holm', 'freya@halden.example', 'Photos'],
  ['Marco Conti', 'marco@halden.example', 'Warehouse'],
  ['Bilal Khan', 'bilal@halden.example', 'Kilns'],
  ['Tomas Novak', 'tomas@halden.example', 'Kilns'],
  ['Ida Solheim', 'ida@halden.example', 'Apprentice'],
  ['Robin Falk', 'operator@zorvex.example', 'Platform operator', 'Zorvex'],
  ['Kim Arden', 'kim@zorvex.example', 'Platform support', 'Zorvex'],
  ['Erik Brevik', 'erik@brevik.example', 'Managing director', 'Brevik Shipping'],
]

/**
 * Used for the stored file and again in the avatar_url of the profile; building it in one place
 * keeps the address and the file together. The folder is the user id of Maya.
 */
const portraitName = `${sampleId('Maya Okafor')}/portrait.svg`
/**
 * Kept as text, since the file is stored with the type image/svg+xml; another format needs another
 * type and another ending in the name above.
 */
const portrait = `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="320" viewBox="0 0 320 320"><path fill="#e0bd9a" d="M0 0h320v320H0z"/><circle cx="160" cy="118" r="84" fill="#2b2320"/><path fill="#8a5a41" d="M132 190h56v60h-56z"/><path fill="#33483f" d="M36 320c0-62 50-92 96-92l28 24 28-24c46 0 96 30 96 92z"/><ellipse cx="160" cy="148" rx="54" ry="64" fill="#a06c4f"/><path fill="#2b2320" d="M104 140c4-50 108-50 112 0-26-4-44-16-56-32-12 16-30 28-56 32z"/></svg>`

/**
 * Reads just the first two parts of a person. The password hash comes ready from the start and is
 * the same for each account. For anybody but Maya the condition is false, and spreading false adds
 * no key.
 */
const account = ([name, email]: Person, start: SampleStart) => ({
  id: sampleId(name),
  email,
  encrypted_password: start.passwordHash,
  email_confirmed_at: start.at(-30, '09:00'),
  // She worked at Glimmora before, and still has a workspace there.
  raw_user_meta_data: { full_name: name, ...(name === 'Maya Okafor' && { from_glimmora: 'true' }) },
})

/** In how many days these two have their birthday. */
const birthdays: Record<string, number> = { 'Jonas Lind': 1, 'Freya Holm': 12 }

/**
 * The default company steps in where the fourth part is missing, so Robin Falk keeps Zorvex and
 * Jonas Lind gets Halden Ceramics.
 */
function profile([name, email, job_title, company = 'Halden Ceramics']: Person, start: SampleStart) {
  // Counts on names of two words; a third word would be dropped from last_name.
  const [first_name, last_name] = name.split(' ')
  // Birthdays move along with the start, so they stay 1 and 12 days ahead of it. The date is split
  // at its hyphens and the year skipped: 2031-05-07 would give month 5 and day 7. For everybody
  // else the list is empty, both values are undefined, and the profile gets neither key.
  const [, birth_month, birth_day] =
    name in birthdays
      ? start
          .day(birthdays[name] ?? 0)
          .split('-')
          .map(Number)
      : []
  // The same home for all, even for those on a journey: Priya stays in Oslo here, and her days in
  // Tokyo stand in profile_temporary_locations.
  const home = {
    city: 'Oslo',
    country: 'NO',
    locale: 'en',
    timezone: 'Europe/Oslo',
    preferred_currency: 'eur',
    first_day_of_week: 1,
  }
  // Later keys win over earlier ones, so a person's own values have to come after home to be able
  // to replace a part of it.
  return {
    ...home,
    user_id: sampleId(name),
    email,
    display_name: name,
    first_name,
    last_name,
    job_title,
    company,
    onboarding_completed: true,
    ...(name === 'Maya Okafor' && {
      is_profile_public: true,
      username: 'maya-okafor',
      portfolio_headline: 'Ceramics, and the posters, cards and labels that go with them',
      website_url: 'https://halden.example',
      phone: '+47 400 00 181',
      avatar_url: `/storage/v1/object/public/avatars/${portraitName}`,
    }),
    ...(birth_month && { birth_month, birth_day }),
  }
}

export default sample({
  files: () => [
    { bucket: 'avatars', name: portraitName, by: sampleId('Maya Okafor'), type: 'image/svg+xml', content: portrait },
  ],
  // Both maps run over the same list, so no account is left without a profile. Of the two journeys
  // one is under way at the start, from day -2 to day 4, and the other is still to come, from day
  // 6 to day 10.
  rows: (start) => ({
    'auth.users': people.map((person) => account(person, start)),
    profiles: people.map((person) => profile(person, start)),
    platform_users: [
      { user_id: sampleId('Robin Falk'), role: 'super_admin' },
      { user_id: sampleId('Kim Arden'), role: 'support' },
    ],
    profile_temporary_locations: [
      {
        id: sampleId('Priya in Tokyo'),
        user_id: sampleId('Priya Raman'),
        label: 'Tableware fair',
        city: 'Tokyo',
        country: 'JP',
        timezone: 'Asia/Tokyo',
        start_date: start.day(-2),
        end_date: start.day(4),
      },
      {
        id: sampleId('Aiko in Milan'),
        user_id: sampleId('Aiko Maeda'),
        label: 'Design week',
        city: 'Milan',
        country: 'IT',
        timezone: 'Europe/Rome',
        start_date: start.day(6),
        end_date: start.day(10),
      },
    ],
    hub_booking_types: [
      {
        workspace_id: halden,
        assigned_to: sampleId('Maya Okafor'),
        name: 'Studio call',
        description: 'Twenty minutes about an order or a visit',
        duration_minutes: 20,
        slug: 'studio-call',
        public_slug: 'studio-call',
        is_default: true,
      },
    ],
    digital_cards: [
      {
        workspace_id: halden,
        user_id: sampleId('Maya Okafor'),
        slug: 'maya-okafor',
        display_name: 'Maya Okafor',
        job_title: 'Founder',
        email: 'maya@halden.example',
        company: 'Halden Ceramics',
      },
    ],
  }),
})
