import type { Json } from '~/packages/db/database.types'
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const option = (name: string, color: string) => ({ id: sampleId(`Choice ${name}`), name, color })
const column = (name: string, field_type: string, config: Json = {}) => ({
  id: sampleId(`Glaze column ${name}`),
  name,
  field_type,
  config,
})

const kilns = [option('Kiln 1', '#2f5fc4'), option('Kiln 2', '#1d7f8c'), option('Kiln 3', '#a8492b')]
const surfaces = [option('Glossy', '#1f6f9f'), option('Satin', '#7a4fa3'), option('Matte', '#77705f')]
const oxides = [
  option('Cobalt', '#2f5fc4'),
  option('Copper', '#1f7a5a'),
  option('Iron', '#a8492b'),
  option('Rutile', '#9a6a00'),
  option('Tin', '#5f6270'),
]
const states = [option('To test', '#6f7480'), option('Testing', '#b7791f'), option('Tested', '#1f8a5b')]
const groups = ['To do', 'In progress', 'Done'].map((name, place) => ({
  id: sampleId(`Glaze state ${name}`),
  name,
  options: states.slice(place, place + 1),
}))

const columns = {
  title: column('Glaze', 'text'),
  state: column('Status', 'status', { groups }),
  surface: column('Surface', 'select', { options: surfaces }),
  oxides: column('Oxides', 'multi_select', { options: oxides }),
  safe: column('Food safe', 'checkbox'),
  cost: column('Cost per kg', 'number', { format: 'currency' }),
  fired: column('Last firing', 'date'),
  kiln: column('Kiln', 'select', { options: kilns }),
  cone: column('Cone', 'number', { format: 'number' }),
}

/** Each line: name, kiln, cone, state, surface, oxides, safe for food, cost, and how many days ago it was fired last. */
const glazes = `Blue glaze|1|6|Tested|Glossy|Cobalt|yes|4.2|15
Floating blue|1|6|Testing|Glossy|Cobalt Iron Rutile||4.9|2
Havn green|1|6|Testing|Satin|Copper||3.6|2
Oat|1|6|To test|Matte|Iron||2.4|
Satin white|1|6|Tested|Satin|Tin|yes|3.1|9
Tenmoku|1|6|Tested|Glossy|Iron|yes|2.8|31
Amber|2|6|Tested|Glossy|Iron|yes|2.6|12
Birch|2|6|Tested|Matte|Tin|yes|3.3|12
Bog oak|2|6|Testing|Matte|Iron Cobalt||3.7|4
Clear|2|6|Tested|Glossy||yes|1.9|3
Cloud|2|6|Tested|Satin|Tin|yes|3.2|18
Ember|2|6|Tested|Satin|Iron Rutile||3.4|40
Fjord|2|6|Testing|Glossy|Cobalt Copper||5.1|5
Lichen|2|6|To test|Matte|Copper Rutile||4|
Moss|2|6|Tested|Satin|Copper||3.5|22
Mussel|2|6|Testing|Satin|Cobalt Tin||4.6|5
Rust|2|6|To test|Matte|Iron||2.3|
Ochre|3|6|Tested|Satin|Iron Rutile|yes|2.9|7
Pine|3|6|Testing|Matte|Copper Iron|yes|3.8|1
Sea salt|3|6|To test|Satin|Tin||3|
Terracotta|3|6|Tested|Matte|Iron|yes|2.2|7
Granite||6|To test|Matte|Iron Cobalt||3.9|
Midnight||6|To test|Glossy|Cobalt||4.8|
Celadon|3|10|Tested|Glossy|Iron|yes|3.4|26
Chun|3|10|Testing|Glossy|Iron Tin||4.1|10
Copper red|3|10|Testing|Glossy|Copper Tin||5.6|10
Hare’s fur|3|10|Tested|Glossy|Iron|yes|3.1|26
Oil spot|3|10|To test|Glossy|Iron Cobalt||4.4|
Oribe|3|10|Testing|Glossy|Copper||4.3|10
Persimmon|3|10|Tested|Satin|Iron|yes|2.9|33
Shino|3|10|Tested|Matte||yes|3.7|33
Snow|3|10|Tested|Satin|Tin|yes|3.5|26
Ash 1|2|9|To test|Glossy|Iron||1.2|
Ash 2|2|9|To test|Glossy|Iron Rutile||1.4|
Ash 10|2|9|Testing|Matte|Iron||1.3|6
Lemon|1|4|Tested|Glossy|Tin|yes|4.5|48
Mint|1|4|Tested|Glossy|Copper||4.2|48
Poppy|1|4|To test|Glossy|Iron||6.2|
Rose|1|4|Testing|Satin|Tin||5.3|6
Sky|1|4|Tested|Satin|Cobalt|yes|4.4|48`.split('\n')

const idOf = (options: { id: string; name: string }[], name: string) => options.find((one) => one.name === name)?.id

const database = sampleId('Database of glazes')
const page_id = sampleId('Wiki page Glaze recipes')
const inPage = { workspace_id: halden, page_id, created_by: sampleId('Aiko Maeda') }
const hidden = { [columns.kiln.id]: { is_hidden: true }, [columns.cone.id]: { is_hidden: true } }

/** The glazes of the company, as a table by kiln and as a board by how far they are. */
export default sample({
  rows: (start) => ({
    kb_databases: [
      { id: database, ...inPage, title: 'All glazes', properties: Object.values(columns), deleted_at: null },
    ],
    kb_database_rows: glazes.map((line, sort_order) => {
      const [title = '', kiln, cone, state = '', surface = '', made = '', safe, cost, daysAgo] = line.split('|')
      const cells = {
        [columns.title.id]: title,
        [columns.state.id]: idOf(states, state),
        [columns.surface.id]: idOf(surfaces, surface),
        ...(made && { [columns.oxides.id]: made.split(' ').map((name) => idOf(oxides, name) ?? '') }),
        ...(safe && { [columns.safe.id]: true }),
        [columns.cost.id]: Number(cost),
        ...(daysAgo && {
          [columns.fired.id]: { start: `${start.at(-Number(daysAgo), '00:00').slice(0, 10)}T00:00:00.000Z` },
        }),
        ...(kiln && { [columns.kiln.id]: idOf(kilns, `Kiln ${kiln}`) }),
        [columns.cone.id]: Number(cone),
      }
      return { id: sampleId(`Glaze ${title}`), ...inPage, database_id: database, sort_order, properties: cells }
    }),
    kb_database_views: [
      {
        id: sampleId('Glazes by kiln'),
        ...inPage,
        database_id: database,
        name: 'By kiln',
        kind: 'table',
        sorts: [{ property_id: columns.title.id, direction: 'asc' }],
        group_by: columns.kiln.id,
        columns: hidden,
        sort_order: 0,
      },
      {
        id: sampleId('Glazes in tests'),
        ...inPage,
        database_id: database,
        name: 'Testing',
        kind: 'board',
        group_by: columns.state.id,
        columns: hidden,
        sort_order: 1,
      },
    ],
  }),
  /** The page is read with them, as after a change. */
  afterwards: async (sql) => {
    await sql.query(`select internal.run_later('index-page', jsonb_build_object('page_id', $1::text), now(), $1)`, [
      page_id,
    ])
  },
})
