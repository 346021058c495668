import { houseTemplates } from '~/backend/sample/create/designs/catalogue'
import { houseTemplateId } from '~/backend/sample/create/designs/menuTemplate'
import { halden, sample, sampleId, type SampleStart } from '~/backend/server/samples/sample'

const team = ['Priya Raman', 'Freya Holm', 'Jonas Lind', 'Oskar Nyman', 'Maya Okafor', 'Aiko Maeda']
const days = 90

/** Each as often as its template says, by the first so many of the team. */
const templates = [
  { id: sampleId('Business card'), uses: 14, people: 4 },
  { id: sampleId('Fair badge'), uses: 6, people: 2 },
  { id: sampleId('Box label, plain'), uses: 31, people: 6 },
  { id: sampleId('Monthly glaze'), uses: 9, people: 4 },
  { id: houseTemplateId('Havn menu card'), uses: 3, people: 1 },
  ...houseTemplates
    .filter(({ category }) => category === 'Autumn sale')
    .map(({ name }) => ({ id: houseTemplateId(name), uses: 2, people: 2 })),
]

const files: [name: string, id: string, uses: number][] = [
  ['Halden mark', sampleId('Logo Halden'), 34],
  ['Halden colours', sampleId('Palette Halden'), 27],
  ['Halden Text', sampleId('Family Halden Text'), 11],
  ['Glazing in ten minutes', sampleId('Brand film'), 4],
]

/** More towards the present, all of them over by now. */
const dayOf = (index: number, count: number) => -1 - Math.floor((days - 1) * (1 - (index + 0.5) / count) ** 1.4)
const clock = (index: number) => `${String(8 + ((index * 5) % 9)).padStart(2, '0')}:${String(10 + ((index * 17) % 49))}`
const after = ['template_downloaded', 'template_printed', 'template_shared', 'template_edited']

const actsOf = (start: SampleStart) =>
  templates.flatMap(({ id: template_id, uses, people }, at) =>
    Array.from({ length: uses }, (_, index) => {
      const user_id = sampleId(team[(index * 5 + at) % people]!)
      const act = (action: string, name: string) => ({
        id: sampleId(`Template act ${at} ${index} ${name}`),
        workspace_id: halden,
        template_id,
        user_id,
        action,
        created_at: start.at(dayOf(index, uses), clock(index + at)),
      })
      return [
        act(index % 2 ? 'template_used' : 'project_created_from_template', 'use'),
        ...(index % 3 === 0 ? [act(after[(index + at) % after.length]!, 'after')] : []),
      ]
    }).flat(),
  )

const placedOf = (start: SampleStart) =>
  files.flatMap(([asset_name, entity_id, uses], at) =>
    Array.from({ length: uses }, (_, index) => ({
      id: sampleId(`Brand file act ${at} ${index}`),
      workspace_id: halden,
      module: 'studio',
      entity_type: 'asset',
      entity_id,
      action: index % 4 === 0 ? 'asset_downloaded' : 'asset_used',
      source: 'app',
      actor_user_id: sampleId(team[(index * 7 + at) % team.length]!),
      metadata: { asset_name },
      created_at: start.at(dayOf(index, uses), clock(index + at)),
    })),
  )

const madeOf = (start: SampleStart) =>
  ['Before and after', 'Glaze story', 'Kiln diary'].map((name, index) => ({
    id: sampleId(`Template made ${name}`),
    workspace_id: halden,
    template_id: sampleId(`Photo template ${name}`),
    user_id: sampleId('Freya Holm'),
    action: 'template_created',
    created_at: start.at(-20 - index, '10:00'),
  }))

/** How six people used templates and the brand in the last ninety days. */
export default sample({
  rows: (start) => ({
    studio_template_events: [...actsOf(start), ...madeOf(start)],
    analytics_events: placedOf(start),
  }),
  // Nights in which the server was not there yet.
  async atLast(sql) {
    await sql.query(
      `select internal.take_snapshots($1, (now() at time zone internal.zone_of($1))::date - back) from generate_series(1, $2::int) back`,
      [halden, days + 2],
    )
  },
})
