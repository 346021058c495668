/*
 * Runs a fixed set of checks on the database, storage, jobs, functions, mail and AI, and answers
 * with one result for each. Most are made by two builders: counted looks for rows that shouldn't
 * exist, and reached tries the service behind a setting. The checks start together, and the names
 * in the answer are the keys of the checks object, so a new entry there is run and typed without
 * further changes.
 */
import * as v from 'valibot'
import type { Backend } from '~/backend/server/backend'
import { edgeFunction, readBody } from '~/backend/server/functions/edgeFunction'
import { tryKey } from '~/backend/server/platformKeys/checks'
import { meetPlatformKeys, withoutUse } from '~/backend/server/platformKeys/followPlatformKeys'
import { requirePlatformView } from './health/requirePlatformView'

const wish = v.object({ run_type: v.optional(v.literal('full'), 'full') })

type Found = { status: 'pass' | 'warning' | 'fail'; value?: number; message?: string }

/** The answer of a healthy database takes a few milliseconds. */
const slowDatabase = 250

/**
 * The query is whatever follows "from", conditions included. It goes into the SQL as it is, so it
 * has to be fixed text from this code.
 */
const count = async ({ database }: Backend, query: string) =>
  Number((await database.query<{ count: number }>(`select count(*)::int as count from ${query}`))[0]?.count ?? 0)

/**
 * Makes a check that passes only at zero. With three late jobs it gives the status "warning" and
 * the value 3.
 */
const counted =
  (query: string, status: 'warning' | 'fail') =>
  async (backend: Backend): Promise<Found> => {
    const value = await count(backend, query)
    return { status: value === 0 ? 'pass' : status, value }
  }

/** Asks the service behind a setting. That something is set says nothing yet. */
const reached =
  (setting: string, check: string) =>
  async (backend: Backend): Promise<Found> => {
    await meetPlatformKeys(backend)
    // Something not set up is worth a warning but isn't broken. Only a setting that is there and
    // doesn't prove valid fails.
    if (!process.env[setting]) return { status: 'warning' }
    const verdict = await withoutUse(() => tryKey(check))
    return verdict?.status === 'valid' ? { status: 'pass' } : { status: 'fail', message: verdict?.note }
  }

/** The page has words for each of them. */
const checks = {
  database: async ({ database }: Backend): Promise<Found> => {
    const start = performance.now()
    // Reads no table, so the time is that of the way there and back. 249 milliseconds pass, 250
    // give a warning.
    await database.query('select')
    const value = Math.round(performance.now() - start)
    return { status: value < slowDatabase ? 'pass' : 'warning', value }
  },
  storage: async ({ files }: Backend): Promise<Found> => ({ status: (await files.hasSpace()) ? 'pass' : 'fail' }),
  jobs: counted(`internal.jobs where run_at = 'infinity'`, 'fail'),
  late: counted(`internal.jobs where run_at < now() - interval '10 minutes' and lock is null`, 'warning'),
  functions: counted(`edge_function_registry where status = 'active' and last_health_status = 'failed'`, 'fail'),
  risks: counted('edge_function_risks where resolved_at is null', 'warning'),
  mail: reached('SMTP_URL', 'smtp'),
  ai: reached('AI_GATEWAY_URL', 'ai'),
}

export type DiagnosticName = keyof typeof checks
export type Diagnostic = Found & { name: DiagnosticName }

/** Tries what the platform stands on. One part that fails keeps none of the others from being tried. */
export default edgeFunction(async (call) => {
  await requirePlatformView(call)
  const { run_type } = await readBody(call.request, wish)
  const names = Object.keys(checks) as DiagnosticName[]
  const results = await Promise.all(
    names.map(async (name): Promise<Diagnostic> => {
      // Caught for each check by itself. A database that can't be reached thus becomes a failed
      // result with its message, while the others still answer.
      try {
        return { name, ...(await checks[name](call.backend)) }
      } catch (error) {
        return { name, status: 'fail', message: error instanceof Error ? error.message : String(error) }
      }
    }),
  )
  return { run_type, ran_at: new Date().toISOString(), results }
})
