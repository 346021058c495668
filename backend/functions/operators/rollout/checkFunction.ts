/*
 * Loads the version of a function that would answer now, runs its own check if it has one, and
 * stores the result in the registry. The same result opens or ends the function's health risk, and
 * a change of status also goes to the audit log. A broken function is thus a normal result with a
 * message, whereas a failing database query rejects.
 */
import type { Backend } from '~/backend/server/backend'
import { type FunctionFile, loadFunction } from '~/backend/server/functions/loadFunction'
import { loadVersion } from '~/backend/server/functions/versions/loadVersion'

export type Health = { function_slug: string; status: 'healthy' | 'failed'; message: string | null }

/**
 * The build is null unless an operator chose a version, because the query joins on chosen_version
 * alone.
 */
type Known = {
  build: string | null
  calls: number
  failures: number
  most_failures: number
  last_health_status: string | null
}

/**
 * The left joins keep functions that have no calls today or no policy: they get 0 calls, 0
 * failures and a limit of 20.
 */
const read = `
  select v.build, coalesce(c.calls, 0) as calls, coalesce(c.failures, 0) as failures, coalesce(p.most_failures, 20) as most_failures,
    last_health_status
  from edge_function_registry r
  left join edge_function_versions v on v.function_slug = r.function_slug and v.version_number = r.chosen_version
  left join edge_function_calls c on c.function_slug = r.function_slug and c.day = current_date
  left join edge_function_policies p on p.function_slug = r.function_slug
  where r.function_slug = $1`

/** What is wrong with a function: it cannot be loaded, or says so itself. Without a check of its own nothing calls it. */
async function problemOf(backend: Backend, slug: string, build: string | null): Promise<string | null> {
  try {
    const file = build ? await loadVersion<FunctionFile>(backend, build, slug) : await loadFunction(slug)
    // A module that loads but has no function as its default export couldn't answer a call.
    if (typeof file?.default !== 'function') return 'It is not part of the running server'
    // A check reports trouble by throwing, and its return value is ignored.
    await file.check?.()
    return null
  } catch (error) {
    return error instanceof Error ? error.message : String(error)
  }
}

/** Checks what answers for a function now, and keeps what was found. Undefined: there is no such function. */
export async function checkFunction(backend: Backend, slug: string): Promise<Health | undefined> {
  const { database } = backend
  const [known] = await database.query<Known>(read, [slug])
  if (!known) return undefined
  const message = await problemOf(backend, slug, known.build)
  const status = message === null ? 'healthy' : 'failed'
  await database.query(
    'update edge_function_registry set last_health_status = $2, last_health_note = $3, last_health_at = now() where function_slug = $1',
    [slug, status, message],
  )
  if (message === null) await database.query(`select internal.end_risk($1, 'health')`, [slug])
  else await database.query(`select internal.note_risk($1, 'health', 'critical', $2)`, [slug, message])
  // Separate from the health result: with a limit of 20, 19 failures today end this risk and 20
  // leave it as it is.
  if (known.failures < known.most_failures) await database.query(`select internal.end_risk($1, 'failures')`, [slug])
  // A function never checked before counts as healthy, so a good first check logs nothing and a
  // bad one logs health_failed.
  if (status !== (known.last_health_status ?? 'healthy')) {
    await database.query(
      'insert into edge_function_audit_log (function_slug, event, severity, details) values ($1, $2, $3, $4)',
      [
        slug,
        status === 'healthy' ? 'health_restored' : 'health_failed',
        status === 'healthy' ? 'info' : 'error',
        JSON.stringify({ message }),
      ],
    )
  }
  return { function_slug: slug, status, message }
}
