import type { Database } from './database'

const doors = `
  select format('Table %s has no row rules: make it with one of the calls of helpers/tables.sql', c.relname) as problem
  from pg_class c where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p') and not c.relrowsecurity
  union all
  select format('View %s shows rows past their rules: add with (security_invoker = true)', c.relname)
  from pg_class c where c.relnamespace = 'public'::regnamespace and c.relkind = 'v'
    and not coalesce(c.reloptions && '{security_invoker=true,security_invoker=on,security_invoker=1}', false)
  union all
  select format('Function %s runs with the rights of its owner: add set search_path = public', p.proname)
  from pg_proc p where p.pronamespace in (select oid from pg_namespace where nspname in ('public', 'internal')) and p.prosecdef
    and not exists (select from unnest(p.proconfig) setting where setting like 'search_path=%')
  union all
  select format('Column %1$s.%2$s does not say what it names: call reference(''%1$s'', ''%2$s'', ''<table>''), or no_reference(''%1$s'', ''%2$s'') for people and what is not in this database', c.relname, a.attname)
  from pg_class c join pg_attribute a on a.attrelid = c.oid and a.attnum > 0
  where c.relnamespace = 'public'::regnamespace and c.relkind in ('r', 'p') and a.attname like '%\\_id'
    and a.atttypid = 'uuid'::regtype and a.attgenerated = ''
    and not exists (select from internal.reference_columns r where r.relation = c.relname and r.col = a.attname)
    and not exists (select from pg_constraint k where k.conrelid = c.oid and k.contype in ('f', 'p') and a.attnum = any (k.conkey))
  order by 1`

/** What would let people past the row rules of the schema, each as a sentence that says what to do. */
export async function findOpenDoors(database: Database): Promise<string[]> {
  const rows = await database.query<{ problem: string }>(doors)
  return rows.map((row) => row.problem)
}
