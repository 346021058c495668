import * as v from 'valibot'
import { crawlSite, type CrawlState } from '~/backend/functions/knowledge/sources/crawlSite'
import { readSitePage, rulesOf, startOf } from '~/backend/functions/knowledge/sources/openSite'
import { performRun, type Run, runOf, storePage, told } from '~/backend/functions/knowledge/sources/runs'
import { FunctionProblem } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'

const wish = v.object({ url: v.string(), maxDepth: v.number(), maxPages: v.number() })
const place = v.object({ url: v.string(), depth: v.number() })
const state = v.nullable(
  v.object({ places: v.array(place), seen: v.optional(v.array(v.string())), done: v.optional(v.number()) }),
)

/** After so long a large site goes on with the next run. */
const longestCrawl = 4 * 60_000
const untilNextNote = 1000

const here = `
  select id, source_page, source_url from pages where workspace_id = $1 and source = $2 and deleted_at is null`
const remove = `
  update pages set deleted_at = now() where workspace_id = $1 and source = $2 and source_page = $3 and deleted_at is null`

/** Keeps how far a run is, now and then: after a restart it goes on from there. */
function noteTaker({ asService }: JobCall, run: Run, failures: unknown[]) {
  let last = 0
  return async ({ places, seen, done }: CrawlState) => {
    if (Date.now() - last < untilNextNote) return
    last = Date.now()
    const total = Math.min(done + places.length, v.parse(wish, run.wish).maxPages)
    const values = [run.id, done, failures.length, total, JSON.stringify({ places, seen, done })]
    await asService((sql) => sql.query(told, values))
  }
}

async function readSite(run: Run, jobCall: JobCall) {
  const { url: asked, maxDepth, maxPages } = v.parse(wish, run.wish)
  const ends = Date.now() + longestCrawl
  const of = [run.workspace_id, run.source]
  const pages = await jobCall.asService((sql) => sql.query<{ source_page: string; source_url: string }>(here, of))
  const start = await startOf(asked)
  const mayRead = await rulesOf(start)
  const before = v.parse(state, run.waiting) ?? undefined
  const failures: string[] = []
  const read = async (url: string) => {
    const { pathname, search } = new URL(url)
    if (!mayRead(pathname + search)) {
      if (url === start) throw new FunctionProblem(403, 'The owner of this website does not let it be read')
      return undefined
    }
    try {
      return await readSitePage(url)
    } catch (error) {
      const reason = error instanceof FunctionProblem ? error.message : 'The other site cannot be reached'
      if (/answered (404|410)$/.test(reason) && url !== start) return 'gone'
      failures.push(reason)
      return undefined
    }
  }
  const { done, left } = await crawlSite({
    start,
    maxDepth,
    maxPages,
    known: new Map(pages.map(({ source_page, source_url }) => [source_page, source_url])),
    state: before,
    read,
    store: ({ id, url, title, blocks }) => storePage(jobCall, run, { id, url, title, blocks }),
    remove: (id) => jobCall.asService((sql) => sql.query(remove, [...of, id])).then(() => undefined),
    tell: noteTaker(jobCall, run, failures),
    isOver: () => Date.now() > ends,
  })
  // Where only the rest was read, there may be none.
  const nothing = done === 0 && !before?.seen ? 'There is no text on this website that could be read' : undefined
  return { done, failed: failures.length, error: failures[0] ?? nothing, left }
}

/** Reads a website into the wiki. */
export default job(runOf, ({ id }, jobCall) => performRun(id, jobCall, (run) => readSite(run, jobCall)))
