import type { Answer, Backend, Visit } from '~/backend/server/backend'
import { service } from '~/backend/server/database/database'
import { plainPage, sendPage } from '~/backend/functions/websites/sites/drawSite'
import { answerAside } from '~/backend/server/aside/openHelpers'
import { answerFunction } from '~/backend/server/functions/answerFunction'
import { isOtherHost } from './siteHost'

const memory = 30_000
const known = new Map<string, { until: number; isSite: Promise<boolean> }>()

async function ask(host: string, { database }: Backend): Promise<boolean> {
  const [answer] = await database.transaction(service, (sql) =>
    sql.query<{ found: boolean }>('select internal.site_at($1, $2) is not null as found', [
      host,
      process.env.VITE_PLATFORM_DOMAIN || null,
    ]),
  )
  return answer?.found === true
}

/** Whether a website stands at a host. It is asked for every file of the application there, so it remembers for a moment. */
export function hasSite(host: string, backend: Backend, now = Date.now()): Promise<boolean> {
  const former = known.get(host)
  if (former && former.until > now) return former.isSite
  if (known.size > 10_000) known.clear()
  const isSite = ask(host, backend)
  known.set(host, { until: now + memory, isSite })
  isSite.catch(() => known.delete(host))
  return isSite
}

/** The pages of websites in words, where they can't be drawn. */
export const answerSiteAside: Answer = (visit, backend) =>
  answerAside(answerSite)(visit, backend).catch((error: unknown) => {
    console.error('[sites]', visit.url.href, error instanceof Error ? error.message : error)
    const page = plainPage('This page can’t be shown right now', 'Try again in a few minutes.')
    return sendPage(page, !isOtherHost(visit.url, backend.address), 503)
  })

/** The pages of websites, which a function draws as it answers any other visitor. */
export const answerSite = (visit: Visit, backend: Backend): Promise<Response> =>
  answerFunction({ ...visit, url: new URL('/functions/v1/serve-site', visit.url) }, backend)
