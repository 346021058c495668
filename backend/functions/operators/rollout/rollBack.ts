/*
 * Switches a function to another kept version in two steps. requireVersion loads the version on
 * trial and refuses what can't run, then rollBack stores the choice and logs it. rollBack doesn't
 * check the version itself, so a caller has to do that first.
 */
import type { Backend } from '~/backend/server/backend'
import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import type { FunctionFile } from '~/backend/server/functions/loadFunction'
import { loadVersion } from '~/backend/server/functions/versions/loadVersion'
import { holdFunction, noteEvent } from './functionRows'

export type Wanted = { slug: string; version: number }

/** Refuses a version that is not there, or that could not answer. */
export async function requireVersion(backend: Backend, { slug, version }: Wanted): Promise<void> {
  const [kept] = await backend.database.query<{ build: string; is_protected: boolean }>(
    `select build, is_protected from edge_function_versions join edge_function_registry using (function_slug)
     where function_slug = $1 and version_number = $2`,
    [slug, version],
  )
  if (!kept) throw new FunctionProblem(404, 'This version was not kept')
  if (kept.is_protected) throw new FunctionProblem(409, 'The console and the sign-in always run their present version')
  // The cause goes to the server's log, while the operator gets the plain 409 below.
  const file = await loadVersion<FunctionFile>(backend, kept.build, slug).catch((error: unknown) => {
    console.error(`[functions] ${slug} v${version}:`, error)
  })
  if (!file?.default) throw new FunctionProblem(409, 'This version cannot run on the present server')
}

/** Has a version answer from the next call on. The present one needs no choice: it then follows the next release. */
export async function rollBack(sql: Sql, { slug, version }: Wanted, actor: string | null, details: object = {}) {
  // The row stays locked until the transaction ends, so two switches can't both start from the
  // same old version. With current 3 and no choice, going to 1 stores 1 and logs from 3 to 1.
  // Going back to 3 then stores null and logs from 1 to 3.
  const { current_version, chosen_version } = await holdFunction(sql, slug)
  await sql.query('update edge_function_registry set chosen_version = $2 where function_slug = $1', [
    slug,
    version === current_version ? null : version,
  ])
  await noteEvent(sql, {
    slug,
    event: 'rolled_back',
    severity: 'warning',
    actor,
    details: { from: chosen_version ?? current_version, to: version, ...details },
  })
}
