import { randomUUID } from 'node:crypto'
import * as v from 'valibot'
import type { AdDiagnostics, AdProbe } from '~/packages/core/marketing/adDiagnostics'
import { ConnectionProblem } from '~/backend/server/connections/ConnectionProblem'
import { connectionTo, type Connection } from '~/backend/server/connections/connectionTo'
import { readFields } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

export type Probe = {
  name: string
  description: string
  url: (account: string) => string
  headers?: Record<string, string>
}

const body = v.object({
  workspace_id: v.pipe(v.string(), v.uuid()),
  account_id: v.pipe(v.string(), v.regex(/^\w{1,40}$/)),
})
const wordOf = (value: unknown) => (typeof value === 'string' || typeof value === 'number' ? String(value) : undefined)

/** Addresses may hold keys behind the question mark: the report names the place alone. */
const placeOf = (url: string) => url.split('?')[0] ?? ''

async function run(connected: Promise<Connection>, account: string, probe: Probe): Promise<AdProbe> {
  const url = probe.url(account)
  const about = { probe_name: probe.name, probe_description: probe.description, endpoint: placeOf(url) }
  try {
    const connection = await connected
    const answer = await connection.fetch(url, { headers: probe.headers })
    const { code, message, serviceErrorCode, request_id } = await readFields(answer)
    const isTikTok = typeof code === 'number'
    const success = answer.ok && (!isTikTok || code === 0)
    return {
      ...about,
      success,
      http_status: answer.status,
      ...(isTikTok && { tiktok_code: code }),
      ...(!success && {
        error_code: wordOf(code) ?? wordOf(serviceErrorCode),
        error_message: wordOf(message),
        error_details: wordOf(request_id) && `Request ${wordOf(request_id)}`,
      }),
    }
  } catch (error) {
    if (!(error instanceof ConnectionProblem)) throw error
    const http_status = error.trouble === 'expired' || error.trouble === 'missing' ? 401 : 0
    return {
      ...about,
      success: false,
      http_status,
      error_code: error.trouble.toUpperCase(),
      error_message: error.message,
    }
  }
}

const adviceFor = (failed: AdProbe[]): string => {
  if (failed.length === 0) return 'The connection works'
  if (failed.some((probe) => probe.http_status === 401)) return 'Sign in anew'
  if (failed.some((probe) => probe.http_status === 403)) return 'Sign in anew, and agree to all permissions'
  if (failed.some((probe) => probe.http_status === 0 || probe.http_status >= 500)) return 'Try again in a few minutes'
  return 'Ask an administrator of this account at the network for access'
}

/** Asks a network for several things in turn, and reports what it says. No token is ever part of the report. */
export const diagnose = (
  platform: 'linkedin' | 'tiktok',
  probes: Probe[],
  about: (account: string) => Partial<AdDiagnostics>,
) =>
  edgeFunction(async ({ request, asCaller, backend }): Promise<AdDiagnostics> => {
    const { workspace_id: workspaceId, account_id } = await readBody(request, body)
    const [known] = await asCaller((sql) =>
      sql.query<{ connection_id: string | null }>(
        `select connection_id from hub_ad_platform_accounts where workspace_id = $1 and platform = $2 and account_id = $3
           and workspace_id in (select my_workspaces('marketing', 'contribute'))`,
        [workspaceId, platform, account_id],
      ),
    )
    if (!known) throw new FunctionProblem(403, 'You may not change ads in this workspace')
    // Without a sign-in the report says so.
    const connection = connectionTo(backend, `${platform}-ads`, { workspaceId, id: known.connection_id })
    const results: AdProbe[] = []
    // oxlint-disable-next-line no-await-in-loop -- in their order, as the report tells them
    for (const probe of probes) results.push(await run(connection, account_id, probe))
    const failed = results.filter((probe) => !probe.success)
    return {
      request_id: `${platform === 'linkedin' ? 'li' : 'tt'}-${randomUUID()}`,
      timestamp: new Date().toISOString(),
      ...about(account_id),
      summary: {
        total_probes: results.length,
        successful_probes: results.length - failed.length,
        failed_probes: failed.length,
        primary_error_pattern: failed[0]?.error_code ?? null,
        recommendation: adviceFor(failed),
      },
      probes: results,
    }
  })
