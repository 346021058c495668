import { service, type Caller, type Database, type Sql } from '~/backend/server/database/database'
import { become } from './company'

/** Runs each statement by itself and takes it back. Answers how many rows it reached, null where it was refused. */
const prepare = `
  create schema if not exists sweep;
  grant usage on schema sweep to public;
  create or replace function sweep.try_each(statements text[]) returns int[] language plpgsql as $$
  declare
    reached int[] := '{}';
    rows int;
  begin
    for i in 1..cardinality(statements) loop
      rows := null;
      begin
        execute statements[i];
        get diagnostics rows = row_count;
        raise exception 'Taken back';
      exception when others then reached := reached || rows;
      end;
    end loop;
    return reached;
  end $$;
  create or replace function sweep.run_each(statements text[]) returns void language plpgsql as $$
  begin
    for i in 1..cardinality(statements) loop
      begin
        execute statements[i];
      exception when others then null;
      end;
    end loop;
  end $$;
  create or replace function sweep.free_project_ids() returns void language sql security definer as 'delete from internal.project_ids';
  create or replace function sweep.hold_project_ids() returns void language sql security definer set search_path = public
  as 'insert into internal.project_ids select id, stored_in from studio_projects on conflict do nothing'`

export const prepareTries = (database: Database) => database.script(prepare)

/** Runs statements for good, except those that are refused. */
export async function runEach(sql: Sql, caller: Caller, statements: string[]): Promise<void> {
  await become(sql, caller)
  await sql.query('select sweep.run_each(array(select json_array_elements_text($1)))', [JSON.stringify(statements)])
  await become(sql, service)
}

/** So many at once that nobody takes them for a query that hangs. */
const portion = 50

export async function tryEach(sql: Sql, caller: Caller, statements: string[]): Promise<(number | null)[]> {
  await become(sql, caller)
  const reached: (number | null)[] = []
  for (let start = 0; start < statements.length; start += portion) {
    const some = statements.slice(start, start + portion)
    const [row] = await sql.query<{ reached: (number | null)[] }>(
      'select to_json(sweep.try_each(array(select json_array_elements_text($1)))) as reached',
      [JSON.stringify(some)],
    )
    reached.push(...(row?.reached ?? []))
  }
  await become(sql, service)
  return reached
}

/** Runs `work` as somebody and takes back all that it did. Undefined: something was refused. */
export async function attempt<T>(sql: Sql, caller: Caller, work: () => Promise<T>): Promise<T | undefined> {
  await sql.query('savepoint attempt')
  try {
    await become(sql, caller)
    return await work()
  } catch {
    return undefined
  } finally {
    await sql.query('rollback to savepoint attempt')
  }
}
