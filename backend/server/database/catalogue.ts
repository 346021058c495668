import type { Sql } from './database'

export type Column = {
  name: string
  type: string
  /** The expression of its default value. */
  fallback: string | null
  is_nullable: boolean
  /** Filled by the database alone. */
  is_generated: boolean
}

export type Relation = {
  name: string
  is_view: boolean
  /** Whether visitors may add rows, as by a form of the website. */
  is_form: boolean
  columns: Column[]
  /** Of a view: that of the table it shows. */
  primary_key: string[]
}

/** A foreign key; `is_one` when at most one row points at each target. */
export type Link = {
  name: string
  source: string
  columns: string[]
  target: string
  target_columns: string[]
  is_one: boolean
}

export type Procedure = {
  name: string
  arguments: { name: string; type: string; is_optional: boolean }[]
  /** The type of what comes back, or the columns where it is a row of its own shape. */
  result: string
  result_columns: { name: string; type: string }[]
  is_set: boolean
  /** Whether it answers people who are not signed in, as its comment says. */
  is_for_visitors: boolean
}

export type Catalogue = { relations: Relation[]; links: Link[]; procedures: Procedure[] }

/** The table behind a view that shows no other. */
const shownTable = `
  select min(d.refobjid) from pg_rewrite r join pg_depend d on d.classid = 'pg_rewrite'::regclass and d.objid = r.oid
  where r.ev_class = c.oid and d.refclassid = 'pg_class'::regclass and d.refobjid <> c.oid
  having count(distinct d.refobjid) = 1`

const relations = `
  select c.relname as name, c.relkind = 'v' as is_view,
    exists (select from pg_policy p where p.polrelid = c.oid and p.polcmd = 'a' and 'anon'::regrole = any(p.polroles)) as is_form,
    coalesce((select json_agg(json_build_object(
        'name', a.attname, 'type', format_type(a.atttypid, null), 'is_nullable', not a.attnotnull,
        'fallback', case a.attidentity when '' then pg_get_expr(d.adbin, d.adrelid)
          else format('nextval(%L)', pg_get_serial_sequence(c.oid::regclass::text, a.attname)) end,
        'is_generated', a.attgenerated <> '' or a.attidentity = 'a') order by a.attnum)
      from pg_attribute a left join pg_attrdef d on d.adrelid = a.attrelid and d.adnum = a.attnum and a.attgenerated = ''
      where a.attrelid = c.oid and a.attnum > 0 and not a.attisdropped), '[]') as columns,
    coalesce((select json_agg(a.attname order by array_position(k.conkey, a.attnum))
      from pg_constraint k join pg_attribute a on a.attrelid = k.conrelid and a.attnum = any(k.conkey)
      where k.contype = 'p' and k.conrelid = case c.relkind when 'v' then (${shownTable}) else c.oid end), '[]') as primary_key
  from pg_class c
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'v', 'm', 'f', 'p')
    and not exists (select from pg_depend d where d.objid = c.oid and d.deptype = 'e')
  order by c.relname`

const links = `
  select k.conname as name, source.relname as source, target.relname as target,
    (select json_agg(a.attname order by n.place) from unnest(k.conkey) with ordinality n(number, place)
      join pg_attribute a on a.attrelid = k.conrelid and a.attnum = n.number) as columns,
    (select json_agg(a.attname order by n.place) from unnest(k.confkey) with ordinality n(number, place)
      join pg_attribute a on a.attrelid = k.confrelid and a.attnum = n.number) as target_columns,
    exists (select from pg_constraint u where u.conrelid = k.conrelid and u.contype in ('p', 'u')
      and u.conkey @> k.conkey and u.conkey <@ k.conkey) as is_one
  from pg_constraint k join pg_class source on source.oid = k.conrelid join pg_class target on target.oid = k.confrelid
  where k.contype = 'f' and k.conparentid = 0
    and source.relnamespace = 'public'::regnamespace and target.relnamespace = 'public'::regnamespace
  order by source.relname, k.conname`

/** Without those that name what is kept from the caller: row rules ask them, and nobody else learns that it exists. */
const procedures = `
  select p.proname as name, format_type(p.prorettype, null) as result, p.proretset as is_set,
    obj_description(p.oid, 'pg_proc') is not distinct from 'for visitors' as is_for_visitors,
    coalesce((select json_agg(json_build_object('name', coalesce(a.name, ''), 'type', format_type(a.type, null),
        'is_optional', a.number > p.pronargs - p.pronargdefaults) order by a.number)
      from (select type, p.proargnames[place] as name, row_number() over (order by place) as number
        from unnest(coalesce(p.proallargtypes, p.proargtypes::oid[]), p.proargmodes) with ordinality u(type, mode, place)
        where mode is null or mode in ('i', 'b', 'v')) a), '[]') as arguments,
    coalesce((select json_agg(json_build_object('name', p.proargnames[a.place], 'type', format_type(a.type, null))
        order by a.place)
      from unnest(p.proallargtypes, p.proargmodes) with ordinality a(type, mode, place)
      where a.mode in ('o', 'b', 't')), '[]') as result_columns
  from pg_proc p
  where p.pronamespace = 'public'::regnamespace and p.prokind = 'f'
    and p.prorettype not in ('trigger'::regtype, 'event_trigger'::regtype) and p.proname !~ '^my_(closed|hidden)_'
    and not exists (select from pg_depend d where d.objid = p.oid and d.deptype = 'e')
  order by p.proname, p.oid`

/** What the public schema holds. Names and types in it are safe to write into a statement. */
export async function readCatalogue(sql: Sql): Promise<Catalogue> {
  return {
    relations: await sql.query<Relation>(relations),
    links: await sql.query<Link>(links),
    procedures: await sql.query<Procedure>(procedures),
  }
}

/** Grows with every change of the schema: each one writes rows of these. */
export async function catalogueMark(sql: Sql): Promise<string> {
  const [row] = await sql.query<{ mark: string }>(`
    select greatest(
      (select max(xmin::text::bigint) from pg_class), (select max(xmin::text::bigint) from pg_attribute),
      (select max(xmin::text::bigint) from pg_constraint), (select max(xmin::text::bigint) from pg_proc))::text as mark`)
  return row?.mark ?? ''
}
