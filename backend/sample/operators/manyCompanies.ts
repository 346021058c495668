/*
 * Fills the platform with some fifty companies, so that lists and figures have something to show.
 * Everything about a company is computed from its place in `names`, without chance, so each run
 * gives the same ones. `peopleOf` derives the staff, and `rows` spreads companies and people over
 * accounts, profiles, workspaces and memberships. `afterwards` then adds contacts and tasks in
 * bulk and calls the count on these workspaces.
 */
import { sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

/**
 * The order matters, as places in the list pick the special cases: 1 is the enterprise, 14 and 27
 * are suspended and 31 is deleted. A name put in at the front would move all of these to other
 * companies.
 */
const names =
  'Nordhem Living, Lindqvist Hotels, Atelier Mori, Museum Nordhavn, Kaffehuset Ro, Osteria Bruna, Café Linnea, Solvang Bad, Lumen Gallery, Hotel Marés, Norra Kontor, Fischer & Daughters, Pensjonat Fjell, Harbour Books, Studio Vega, Tandem Bikes, Ostrava Tools, Bergen Yoga, Pixel & Pine, Casa Lima, Green Mile Farm, Vesterbro Vin, Klein Optik, Moss Florists, Ferry Line Nord, Sund Architects, Trattoria Nove, Wren Textiles, Alpine Rental, Halcyon Dental, Bakke Brewing, Lagos Prints, Tarifa Kites, Amber Legal, Uppsala Glas, Tiny Theatre, Northern Cycles, Rosa Patisserie, Stone & Salt, Oslo Climbing, Delta Surveyors, Paper Boat Toys, Villa Sole, Quiet Coffee, Marina Vigo, Brick Lane Audio, Fern Landscapes, Aurora Tours, Copper Kettle, Blue Door Vets, Granit Interiors, Silva Timber'.split(
    ', ',
  )
/**
 * There are 18 first names and 15 last names. `peopleOf` moves on by 11 for each person, which
 * shares no factor with 18, so the at most 13 people of a company all have different first names.
 */
const firstNames =
  'Astrid Bruno Carla Daan Edda Farid Greta Hugo Ines Jakob Kirsten Luca Mila Nils Olivia Pavel Runa Stefan'
const lastNames = 'Aas Bianchi Castro Dahl Ek Fuentes Gruber Hansen Ivanova Jansen Koch Lopes Moreau Nyberg Okoye'
/**
 * `web` stands here three times to make it the most frequent. The undefined entry becomes a null
 * `created_via`.
 */
const places = [undefined, 'web', 'web', 'ios', 'web', 'android'] as const

/**
 * NFD splits é into e and an accent, and the accent is then dropped: Café Linnea becomes
 * cafe-linnea, not caf-linnea. Removing the & leaves two spaces, which the split takes as one:
 * fischer-daughters.
 */
const slugOf = (name: string) =>
  name
    .normalize('NFD')
    .replace(/[^a-zA-Z ]/g, '')
    .toLowerCase()
    .split(/ +/)
    .join('-')

/** Companies of all sizes and ages, always the same ones. */
const companies = names.map((name, index) => ({
  id: sampleId(`${name} on the platform`),
  name,
  slug: slugOf(name),
  since: 30 + ((index * 37) % 700),
  via: places[index % places.length],
  people: 1 + ((index * 5) % 13),
  contacts: index % 9 === 8 ? 0 : (index * 13) % 47,
  tasks: index % 9 === 8 ? 0 : (index * 5) % 19,
}))

const peopleOf = ({ id, slug, people, since }: (typeof companies)[number], start: SampleStart) =>
  Array.from({ length: people }, (_, index) => {
    // For the owner of Lindqvist Hotels this is 16 * 5 + 67 + 0 = 147. The remainder by 18 is 3
    // and by 15 is 12, which gives Daan Moreau.
    const number = slug.length * 5 + since + index * 11
    const [first = '', last = ''] = [firstNames, lastNames].map((all) =>
      all.split(' ').at(number % all.split(' ').length),
    )
    // The number keeps addresses apart within a company and the slug between companies. The id is
    // derived from the address, so it depends on both.
    const email = `${first}.${last}.${index + 1}@${slug}.example`.toLowerCase()
    // In every fifth company nobody has been seen for 40 days or more. In the others the owner was
    // there today, the next person yesterday, and so on.
    const seen = since % 5 === 0 ? -40 - index : -index
    return {
      id: sampleId(email),
      workspace_id: id,
      first,
      last,
      email,
      role: index > 0 ? 'editor' : 'owner',
      seen: start.at(seen, '08:30'),
    }
  })

/**
 * Postgres runs the insert into `hub_contacts` to its end even though the main statement never
 * reads from it. A count of zero makes an empty series, so such a company gets no rows. Keys of
 * the JSON that the record list does not name are ignored.
 */
const fill = `
  with company as (select * from json_to_recordset($1::json) c(id uuid, contacts int, tasks int)),
  contacts as (insert into hub_contacts (workspace_id, first_name, last_name, email)
    select id, 'Customer', n::text, format('customer%s@outside.example', n) from company, generate_series(1, contacts) n)
  insert into hub_tasks (workspace_id, title, status) select id, format('Task %s', n), 'todo' from company, generate_series(1, tasks) n`

export default sample({
  rows: (start) => {
    // Built once and shared, so that accounts, profiles and memberships carry the same ids.
    const people = companies.flatMap((company) => peopleOf(company, start))
    return {
      'auth.users': people.map(({ id, email, first, last }) => ({
        id,
        email,
        encrypted_password: start.passwordHash,
        email_confirmed_at: start.at(-30, '09:00'),
        raw_user_meta_data: { full_name: `${first} ${last}` },
      })),
      profiles: people.map(({ id, email, first, last, seen }) => ({
        user_id: id,
        email,
        display_name: `${first} ${last}`,
        first_name: first,
        last_name: last,
        last_seen_at: seen,
      })),
      workspaces: companies.map(({ id, name, slug, since, via }, index) => ({
        id,
        name,
        slug,
        created_at: start.at(-since, '09:00'),
        created_via: via ?? null,
        app_flavor_label: via === 'ios' ? 'Kiln Log' : null,
        is_enterprise: index === 1,
        deleted_at: index === 31 ? start.at(-9, '11:05') : null,
        deleted_by: index === 31 ? sampleId('Robin Falk') : null,
      })),
      memberships: people.map(({ id, workspace_id, role, seen }) => ({
        workspace_id,
        user_id: id,
        role,
        source: role === 'owner' ? 'provisioning' : 'invitation',
        last_active_at: seen,
      })),
      workspace_access_control: [14, 27].map((index) => ({
        workspace_id: companies[index]?.id ?? '',
        is_suspended: true,
        suspension_reason: 'Two invoices are unpaid',
        suspended_at: start.at(-index, '10:15'),
      })),
      workspace_substance: companies.map(({ id, contacts, tasks }, index) => {
        // What was there a month ago, as a share of today's sum. Company 1 has 13 contacts and 5
        // tasks, so 18 * 0.8 gives 14 and it has grown. A factor of 1.2 makes a company that has
        // shrunk.
        const before = Math.round((contacts + tasks) * ([1, 0.8, 1.2, 1][index % 4] ?? 1))
        return { workspace_id: id, total: before, totals: { [start.day(-30)]: before } }
      }),
    }
  },
  async afterwards(sql) {
    // Has to come before the count, so that the contacts and tasks are in place by then.
    await sql.query(fill, [JSON.stringify(companies)])
    await sql.query('select internal.count_substance(id) from workspaces where id = any ($1)', [
      companies.map(({ id }) => id),
    ])
  },
})
