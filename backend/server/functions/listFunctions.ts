import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Database } from '~/backend/server/database/database'

const keep = `
  with built as (
    select * from jsonb_to_recordset($1::jsonb) as f (function_slug text, category text, uses_ai_gateway boolean, ai_logging_status text)
  ), gone as (delete from edge_function_registry where function_slug not in (select function_slug from built))
  insert into edge_function_registry as r (function_slug, display_name, category, uses_ai_gateway, ai_logging_status)
  select function_slug, replace(function_slug, '-', ' '), category, uses_ai_gateway, ai_logging_status from built order by function_slug
  on conflict (function_slug) do update
    set category = excluded.category, uses_ai_gateway = excluded.uses_ai_gateway, ai_logging_status = excluded.ai_logging_status
    where (r.category, r.uses_ai_gateway, r.ai_logging_status)
      is distinct from (excluded.category, excluded.uses_ai_gateway, excluded.ai_logging_status)`

/** Writes down which functions this build has, for the people who run the platform. */
export async function listFunctions(database: Database, folder: string): Promise<void> {
  const built = await readFile(join(folder, 'functions.json'), 'utf8').catch(() => undefined)
  if (built) await database.query(keep, [built])
}
