/*
 * Serves reads and writes on the files of a brand, a person's own files and the folders of both. A
 * GET is checked against question and goes to answer within a database read; other methods have
 * their body checked against change and go to write within a transaction. Both run as the caller
 * that holderOf finds from the service token, in the workspace that a header names, which may be
 * null. The SQL text is put together from fixed table names, checked keys and numbers, while the
 * texts of a request travel as parameters, so places such as $2 have to stay in step with the
 * arrays beside them.
 */
import * as v from 'valibot'
import { assuredCaller } from '~/backend/server/auth/assuredCaller'
import type { Sql } from '~/backend/server/database/database'
import { groupBy } from '~/backend/server/groupBy'
import { edgeFunction, type FunctionCall, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const id = v.pipe(v.string(), v.uuid())
const text = v.nullish(v.string())
/**
 * The keys become column names in write, so a key added here has to be a column of both asset
 * tables. On an update an absent key leaves its column alone, while null empties it; a name may be
 * absent, but neither null nor blank.
 */
const content = {
  name: v.optional(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200))),
  asset_class: text,
  file_url: text,
  mime_type: text,
  file_size: v.nullish(v.number()),
  checksum: text,
  folder_id: v.nullish(id),
  description: text,
  tags: v.nullish(v.array(v.string())),
  data: v.nullish(v.record(v.string(), v.any())),
}
/**
 * The later name takes the place of the optional one from content, so that nothing is created
 * without a name.
 */
const named = { ...content, name: v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(200)) }
const folder = { name: named.name, asset_class: text, parent_id: v.nullish(id) }
/**
 * v.object drops keys it does not know. That matters here, because write puts the names of the
 * remaining keys into its SQL.
 */
const change = v.variant('action', [
  v.object({ action: v.picklist(['create-brand-asset', 'create-personal-asset']), id: v.optional(id), ...named }),
  v.object({ action: v.picklist(['update-brand-asset', 'update-personal-asset']), id, ...content }),
  v.object({ action: v.picklist(['delete-brand-asset', 'delete-personal-asset']), id }),
  v.object({ action: v.literal('create-personal-folder'), ...folder }),
  v.object({
    action: v.literal('move-brand-items'),
    ids: v.array(id),
    folder_ids: v.array(id),
    target: v.nullable(id),
  }),
])

/**
 * Query strings carry text, so one to nine digits are asked for before the conversion to a number.
 * For limit, 1000 passes, while 1001 and -5 are refused. pageOf and search write the limit into
 * their SQL text and rely on its being a plain whole number.
 */
const count = (most: number) => v.pipe(v.string(), v.regex(/^\d{1,9}$/), v.transform(Number), v.maxValue(most))
const question = v.object({
  action: v.string(),
  asset_class: v.optional(v.string()),
  /** "root" stands for what lies in no folder, "all" for the latest of them all. */
  folder_id: v.optional(v.union([id, v.picklist(['root', 'all'])])),
  /** Ids with commas between them: what lies in one of these folders, or anywhere below. */
  below: v.optional(
    v.pipe(
      v.string(),
      v.transform((text) => text.split(',')),
      v.array(id),
      v.maxLength(200),
    ),
  ),
  parent_id: v.optional(id),
  /** Of folders: the classes whose number in each of them is wanted. */
  counted: v.optional(v.string()),
  checksum: v.optional(v.string()),
  source: v.optional(v.picklist(['brand', 'personal'])),
  q: v.optional(v.string(), ''),
  limit: v.optional(count(1000), '200'),
  offset: v.optional(count(1e9), '0'),
})

type Table = 'brand_hub_assets' | 'personal_assets' | 'brand_hub_folders' | 'personal_asset_folders'
/**
 * Null where the request names no workspace. An SQL comparison with null is never true, so the
 * brand tables then give nothing, while the personal ones still give rows without a workspace.
 */
type Workspace = string | null

/** Rows are those of a workspace; of their own a person also has some that belong to none. */
const within = (table: Table) =>
  table.startsWith('personal') ? '(workspace_id = $1 or workspace_id is null)' : 'workspace_id = $1'

/**
 * From a column to the value it must have, or to several with commas between them. Undefined means
 * that the column does not narrow the result.
 */
type Wanted = Record<string, string | undefined>

/**
 * Files stand together by their folders, logos before all: whoever scrolls through pages of them jumps nowhere. Those of one
 * folder and class stand by their time, as their index has them.
 */
function sorted(table: Table, { folder_id, asset_class }: Wanted): string {
  // The id at the end of each order settles ties. Without it, rows that are otherwise equal could
  // show up on two pages or on none.
  if (table.endsWith('folders')) return 'sort_order nulls last, name, id'
  // At the top no row has a folder, so with several classes, such as image,logo, it is enough to
  // put the logos first.
  const isMixed = folder_id === 'root' && asset_class?.includes(',')
  if (isMixed) return "(asset_class = 'logo') desc nulls last, created_at desc, id"
  // Reached for one folder, for all, and for root with a single class: newest first. Without a
  // folder_id the order by folders below applies.
  if (folder_id !== undefined) return 'created_at desc, id'
  const folders = table === 'personal_assets' ? 'personal_asset_folders' : 'brand_hub_folders'
  const folder = (value: string) => `(select ${value} from ${folders} f where f.id = folder_id)`
  // False sorts before true, so files in no folder come ahead of those in one. The folder_id after
  // the name keeps two folders of the same name from mixing their files.
  return `(asset_class = 'logo') desc nulls last, folder_id is not null,
    ${folder('sort_order')} nulls last, ${folder('name')}, folder_id, created_at desc, id`
}

type Page = { limit: number; offset: number; below?: string[] }

/** The folders that a value lists, with all that lie in them. */
function foldersBelow(table: Table, value: number): string {
  const folders = table === 'personal_assets' ? 'personal_asset_folders' : 'brand_hub_folders'
  // Begins with the given folders themselves and adds their children round by round. A plain union
  // drops folders already found, so the recursion ends even if parents formed a circle. The value
  // is the number of the parameter that holds the ids, not an id.
  return `with recursive deeper as (
      select id from ${folders} where id = any($${value}::uuid[])
      union select f.id from ${folders} f join deeper d on f.parent_id = d.id
    ) select id from deeper`
}

/** One page of the rows whose columns have one of these values, with the number of all. */
async function pageOf(sql: Sql, table: Table, workspace: Workspace, wanted: Wanted, page: Page) {
  const isAtTop = wanted.folder_id === 'root'
  // The words root and all are no ids and would fail the cast to uuid, so they are taken out here.
  // For root the condition on an empty folder_id steps in; all narrows nothing.
  const given = Object.entries(wanted).filter(([, value]) => value !== undefined && !['root', 'all'].includes(value))
  // Counting starts at zero and $1 is the workspace, so the first filter is $2. Comparing with an
  // array lets one value and a list take the same path.
  const isOf = (column: string, at: number) =>
    column.endsWith('_id') ? `and ${column} = any($${at + 2}::uuid[])` : `and ${column} = any($${at + 2}::text[])`
  const { limit, offset, below } = page
  // Conditions that do not apply are false or undefined and fall out before the join. With
  // asset_class and a folder id given, these are $2 and $3, and below becomes $4.
  const conditions = [
    isAtTop && 'and folder_id is null',
    ...given.map(([column], at) => isOf(column, at)),
    below && `and folder_id in (${foldersBelow(table, given.length + 2)})`,
  ]
  // The order must match the numbers used above: workspace, filters, then below. Here image,logo
  // turns into an array of two.
  const values = [workspace, ...given.map(([, value]) => value?.split(',')), ...(below ? [below] : [])]
  const rows = `from ${table} where ${within(table)} ${conditions.filter(Boolean).join(' ')}`
  // Counted by a query of its own with the same conditions, so that the total is right even where
  // the offset lies past the last row and the page is empty.
  const [all] = await sql.query<{ total: number }>(`select count(*)::int as total ${rows}`, values)
  const data = await sql.query(
    `select * ${rows} order by ${sorted(table, wanted)} limit ${limit} offset ${offset}`,
    values,
  )
  return { data, total: all?.total ?? 0 }
}

const tables = { brand: 'brand_hub_assets', personal: 'personal_assets' } as const

/** A page of folders, each with the number of files in it where that is wanted. */
async function foldersOf(
  sql: Sql,
  source: keyof typeof tables,
  workspace: Workspace,
  asked: v.InferOutput<typeof question>,
) {
  const { asset_class, parent_id, counted } = asked
  const table = source === 'brand' ? 'brand_hub_folders' : 'personal_asset_folders'
  const page = await pageOf(sql, table, workspace, { asset_class, parent_id }, asked)
  // Without counted the folders go out as they are, with neither item_count nor is_used.
  if (!counted) return page
  // The classes narrow the count, not the rows. A folder that holds only files of other classes
  // thus gets item_count 0 and is_used true. Files in folders below it do not count.
  const counts = await sql.query<{ folder_id: string; item_count: number; is_used: true }>(
    `select folder_id, (count(*) filter (where asset_class = any($2::text[])))::int as item_count, true as is_used
     from ${tables[source]} where ${within(tables[source])} and folder_id is not null group by folder_id`,
    [workspace, counted.split(',')],
  )
  const known = new Map(counts.map(({ folder_id, ...count }) => [folder_id, count]))
  // For folders without a single file, as the grouping gives no row for them.
  const none = { item_count: 0, is_used: false }
  return { ...page, data: page.data.map((folder) => ({ ...folder, ...(known.get(String(folder.id)) ?? none) })) }
}
/** Texts are found by what they say, too. */
const searched = `name ilike $2 or data ->> 'description' ilike $2 or array_to_string(tags, ' ') ilike $2
  or asset_class = 'color_combination' and data ->> 'tags' ilike $2
  or asset_class = 'text' and (data ->> 'text_content' ilike $2 or data ->> 'text' ilike $2)`

/**
 * Asks one table after the other for up to limit rows and then cuts the joined list, so brand
 * files come first. With a limit of 5 and four hits in the brand, one personal file still fits.
 * The offset plays no part here.
 */
async function search(
  sql: Sql,
  workspace: Workspace,
  { q, asset_class, source, limit }: v.InferOutput<typeof question>,
) {
  // A backslash, % and _ mean something to ilike, so each gets a backslash and is taken literally.
  // An empty q becomes %%, which matches every name.
  const words = `%${q.trim().replace(/[\\%_]/g, '\\$&')}%`
  const sources = (['brand', 'personal'] as const).filter((each) => !source || each === source)
  const found = []
  for (const each of sources) {
    // The brackets around the searched texts are needed: without them their or would reach past
    // the condition on the workspace.
    const rows = `select *, '${each}' as source from ${tables[each]} where ${within(tables[each])} and (${searched})`
    // A null in $3 switches the filter by class off.
    const ofClass = 'and ($3::text[] is null or asset_class = any($3)) order by name, id'
    found.push(
      ...(await sql.query(`${rows} ${ofClass} limit ${limit}`, [workspace, words, asset_class?.split(',') ?? null])),
    )
  }
  return { data: found.slice(0, limit) }
}

/** The file of the same content that the caller sees, in the same section. */
async function findDuplicate(
  sql: Sql,
  workspace: Workspace,
  { checksum, asset_class }: v.InferOutput<typeof question>,
) {
  // A missing checksum or class is sent as null, equals nothing and so finds no duplicate. Of
  // several equal files the oldest is taken. may_edit tells whether the caller may contribute to
  // its workspace.
  const [found] = await sql.query<{ id: string; name: string; folder: string | null; may_edit: boolean }>(
    `select a.id, a.name, f.name as folder, a.workspace_id in (select my_workspaces('assets', 'contribute')) as may_edit
     from brand_hub_assets a left join brand_hub_folders f on f.id = a.folder_id
     where a.workspace_id = $1 and a.checksum = $2 and a.asset_class = $3 order by a.created_at, a.id limit 1`,
    [workspace, checksum ?? null, asset_class ?? null],
  )
  return {
    isDuplicate: found !== undefined,
    duplicateAssetId: found?.id ?? null,
    duplicateAssetName: found?.name ?? null,
    duplicateFolderName: found?.folder ?? null,
    canEdit: found?.may_edit ?? false,
    checksum: checksum ?? null,
  }
}

async function answer(sql: Sql, workspace: Workspace, wanted: v.InferOutput<typeof question>): Promise<object> {
  const { action, asset_class, folder_id } = wanted
  // A function, so that the query runs just in the cases that call it.
  const kits = () => sql.query('select * from brand_kits where workspace_id = $1 order by created_at, id', [workspace])
  switch (action) {
    case 'brand-assets':
      return pageOf(sql, 'brand_hub_assets', workspace, { asset_class, folder_id }, wanted)
    case 'personal-assets':
      return pageOf(sql, 'personal_assets', workspace, { asset_class, folder_id }, wanted)
    case 'list-folders':
      return foldersOf(sql, 'brand', workspace, wanted)
    case 'list-personal-folders':
      return foldersOf(sql, 'personal', workspace, wanted)
    case 'duplicate':
      return { data: await findDuplicate(sql, workspace, wanted) }
    case 'brand-kits':
      return { data: await kits() }
    case 'search':
      return search(sql, workspace, wanted)
    // The whole brand at once, without pages, keyed by class; rows without a class go under other.
    case 'all': {
      const rows = await sql.query<{ asset_class: string | null }>(
        'select * from brand_hub_assets where workspace_id = $1 order by created_at desc, id',
        [workspace],
      )
      return {
        brand_assets: Object.fromEntries(groupBy(rows, ({ asset_class }) => asset_class ?? 'other')),
        brand_kits: await kits(),
      }
    }
    default:
      // question accepts any text as an action, so unknown ones are refused here and not by the
      // validation.
      throw new FunctionProblem(400, 'There is no such action')
  }
}

/**
 * Columns that are sent as JSON text and, on an update, merged instead of replaced.
 */
const json = new Set(['data'])

/**
 * The name of the action decides on table and operation, the remaining keys on the columns. An
 * update or delete that gives back no row is answered with 403, whether the row is gone or out of
 * the caller's reach.
 */
async function write(sql: Sql, workspace: Workspace, wanted: v.InferOutput<typeof change>): Promise<object> {
  if (wanted.action === 'move-brand-items') {
    const { ids, folder_ids, target } = wanted
    const move = 'select move_brand_items($1, $2::uuid[], $3::uuid[], $4) as moved'
    const [row] = await sql.query<{ moved: number }>(move, [workspace, ids, folder_ids, target])
    return { moved: row?.moved ?? 0 }
  }
  const { action, ...fields } = wanted
  const isBrand = action.includes('brand')
  // The folder is asked for first, as create-personal-folder would otherwise count as a personal
  // file.
  const table = action.endsWith('folder') ? 'personal_asset_folders' : isBrand ? tables.brand : tables.personal
  const mayNot = new FunctionProblem(403, isBrand ? 'You may not change the brand' : 'This is not there any more')
  const { id: changed, ...columns } = { id: undefined, ...fields }
  const isNew = action.startsWith('create')
  // On creation an id chosen by the client is a column like the others; on an update it just finds
  // the row. Undefined values drop out, null stays and is written.
  const given = Object.entries(isNew ? { id: changed, ...columns } : columns).filter(([, value]) => value !== undefined)
  // A null is passed as it is: made into text it would be stored as the null of JSON, not as an
  // empty column.
  const values = given.map(([name, value]) => (json.has(name) && value ? JSON.stringify(value) : value))
  if (action.startsWith('delete')) {
    const rows = await sql.query(`delete from ${table} where id = $1 returning id`, [changed])
    if (!rows.length) throw mayNot
    return { success: true }
  }
  if (isNew) {
    const names = given.map(([name]) => `, ${name}`).join('')
    const places = given.map((_, at) => `, $${at + 2}`).join('')
    // With an id and a name this reads (workspace_id, id, name) values ($1, $2, $3). An id that
    // exists already gives no row back, and the select below then looks for it.
    const [row] = await sql.query(
      `insert into ${table} (workspace_id${names}) values ($1${places}) on conflict (id) do nothing returning *`,
      [workspace, ...values],
    )
    // Sent again, because its answer was lost, it is still the same one.
    return { data: row ?? (await sql.query(`select * from ${table} where id = $1`, [changed]))[0] }
  }
  // Members of the data that are not named stay: somebody else may have written them meanwhile.
  const sets = given.map(([name], at) =>
    json.has(name) ? `${name} = coalesce(${name}, '{}') || $${at + 2}::jsonb` : `${name} = $${at + 2}`,
  )
  // Just an id was sent. An update with an empty list of columns would be a syntax error.
  if (!sets.length) throw new FunctionProblem(400, 'There is nothing to change')
  // Here $1 is the id of the row, not the workspace, and the columns again start at $2. The merge
  // of data reaches its top level only: a nested object is replaced whole.
  const [row] = await sql.query(`update ${table} set ${sets.join(', ')} where id = $1 returning *`, [
    changed,
    ...values,
  ])
  if (!row) throw mayNot
  return { data: row }
}

/** Whoever holds the access token; what else a request says of the person has to agree with it. */
async function holderOf({ request, from, backend }: FunctionCall) {
  const token = request.headers.get('x-service-token')
  // A fresh request carries the address and this token alone, so no other header of the call has a
  // say in who the caller is.
  const asked = new Request(request.url, { headers: { authorization: `Bearer ${token ?? ''}` } })
  const caller = token ? await assuredCaller({ request: asked, from }, backend) : undefined
  // A missing token leaves the caller undefined and ends here as well.
  if (caller?.role !== 'authenticated') throw new FunctionProblem(401, 'Sign in first')
  const named = request.headers.get('x-user-id')
  // The header is optional and can only lead to a refusal; the person is taken from the token.
  if (named && named !== caller.claims.sub) throw new FunctionProblem(403, 'This is another person’s token')
  return caller
}

/** Logos, pictures, texts and colours of the brand, and a person's own files, each with their folders. */
export default edgeFunction(async (call) => {
  const { request, backend } = call
  const caller = await holderOf(call)
  // An empty header counts as no workspace.
  const workspace = request.headers.get('x-workspace-id') || null
  if (workspace && !v.is(id, workspace)) throw new FunctionProblem(400, 'There is no such workspace')
  if (request.method === 'GET') {
    // Where a key is given twice in the address, the last one counts.
    const asked = v.safeParse(question, Object.fromEntries(new URL(request.url).searchParams))
    if (!asked.success) throw new FunctionProblem(400, asked.issues[0].message)
    return backend.database.read(caller, (sql) => answer(sql, workspace, asked.output))
  }
  const wanted = await readBody(request, change)
  return backend.database.transaction(caller, (sql) => write(sql, workspace, wanted))
})
