import * as v from 'valibot'
import { words } from '~/backend/server/tools/fields'
import { pageSize } from '~/backend/server/tools/recordTools'
import { tool, ToolProblem } from '~/backend/server/tools/tool'

type Line = { id: string; happened_at: string; entity_type: string | null; day: string | null }

const query = `
  select t.id, t.happened_at, t.entity_type, t.activity_type as what, t.direction, t.title, t.description,
    t.metadata -> 'updates' as changes, t.metadata ->> 'day' as day, t.contact_name as contact, p.display_name as person
  from record_timeline($1, $2, $3, $4, $5) t left join profiles p on p.user_id = t.actor_id
  order by t.happened_at desc, t.id desc`

/** The last line of a page, after which the next one begins. */
const place = /^(\S{10,40})_([0-9a-f-]{36})$/

export default tool({
  title: 'Read the history of a record',
  description:
    'What happened with a record, the latest first: changes, and with customers also mails, calls, meetings, orders and notes.',
  fields: v.strictObject({
    kind: v.pipe(v.string(), v.maxLength(40), v.description('As the search names it, such as "deal"')),
    id: v.pipe(v.string(), v.uuid(), v.description('The id of the record')),
    after: words('What the former answer gave as "next"'),
  }),
  answer: async ({ kind, id, after }, { read, linkTo, openKinds, closedKinds }) => {
    if (!openKinds.includes(kind)) throw new ToolProblem(`Only these kinds can be read: ${openKinds.join(', ')}`)
    const [, moment = 'infinity', last] = place.exec(after ?? '') ?? []
    if (after && !last) throw new ToolProblem('"after" is the word "next" of the former answer, as it stands there')
    const lines = await read<Line>(query, [kind, id, moment, last, pageSize + 1])
    const shown = lines.slice(0, pageSize)
    const end = lines.length > pageSize ? shown.at(-1) : undefined
    return {
      link: linkTo(kind, id),
      history: shown
        .filter(({ entity_type }) => !entity_type || !closedKinds.includes(entity_type))
        .map(({ day, happened_at, entity_type, ...line }) => ({
          ...line,
          id: undefined,
          happened_at: day ?? happened_at,
          kind: entity_type ?? undefined,
        })),
      ...(end && { next: `${end.happened_at.replace(' ', 'T')}_${end.id}` }),
    }
  },
})
