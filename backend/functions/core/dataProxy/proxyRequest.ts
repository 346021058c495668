import * as v from 'valibot'

/** A column or a value inside its JSON, and none of the words that mean something else in an address. */
const column = v.pipe(
  v.string(),
  v.regex(
    /^(?!(?:select|columns|on_conflict|order|limit|offset|and|or|not)$)[a-z_][a-z0-9_]*(?:->>?[a-z0-9_]+)*$/i,
    'is no column',
  ),
)
const row = v.record(v.string(), v.unknown())

/** Reading a longer question would keep everybody waiting. */
const longest = 100_000

/** One operation on a table of a workspace, as pages send it. */
export const proxyRequest = v.pipe(
  v.object({
    table: v.pipe(v.string(), v.regex(/^[a-z_][a-z0-9_]*$/, 'is no table')),
    operation: v.picklist(['select', 'insert', 'update', 'upsert', 'delete']),
    workspace_id: v.pipe(v.string(), v.uuid()),
    columns: v.optional(v.string(), '*'),
    count: v.optional(v.picklist(['exact', 'planned', 'estimated'])),
    data: v.optional(v.union([v.array(row), row])),
    on_conflict: v.optional(v.string()),
    filters: v.optional(
      v.array(v.object({ column: v.union([column, v.literal('')]), operator: v.string(), value: v.unknown() })),
      [],
    ),
    order: v.optional(v.array(v.object({ column, ascending: v.boolean(), nullsFirst: v.boolean() })), []),
    limit: v.optional(v.number()),
    offset: v.optional(v.number()),
    single: v.optional(v.boolean()),
    maybe_single: v.optional(v.boolean()),
    match: v.optional(v.record(column, v.unknown()), {}),
  }),
  v.check(({ data: _data, ...question }) => JSON.stringify(question).length < longest, 'asks for too much at once'),
)
export type ProxyRequest = v.InferOutput<typeof proxyRequest>
