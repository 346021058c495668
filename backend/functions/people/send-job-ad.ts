import * as v from 'valibot'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'
import { limiter } from '~/backend/server/limiter'
import { jobBoards } from '~/packages/core/people/recruitment'
import { postPublic, sendAds } from './recruitment/sendAds'

const id = v.pipe(v.string(), v.uuid())
const body = v.variant('to', [
  v.object({ to: v.literal('boards'), workspaceId: id }),
  v.object({
    to: v.literal('webhook'),
    workspaceId: id,
    requisitionId: id,
    address: v.pipe(v.string(), v.url(), v.maxLength(2000)),
    adContent: v.pipe(v.string(), v.maxLength(50_000)),
  }),
])
const tries = limiter(20, 60_000)

const published = `
  select title as job_title, department, location, employment_type, description, requirements, salary_min::float8, salary_max::float8,
    salary_currency, salary_frequency, ad_content, id as requisition_id
  from job_requisitions where workspace_id = $1 and status in ('open', 'published') order by created_at desc limit 200`
const one = `
  select title, department, location, employment_type, experience_level, salary_min::float8, salary_max::float8, salary_currency,
    salary_frequency, status
  from job_requisitions where workspace_id = $1 and id = $2`

/** Sends published ads to the job boards of a workspace, or one ad to an address that HR names. */
export default edgeFunction(async (call) => {
  const asked = await readBody(call.request, body)
  const known = await call.asCaller(async (sql) => ({
    isHr: await sql.query(`select from my_workspaces('hr', 'manage') id where id = $1`, [asked.workspaceId]),
    boards: await sql.query<{ board: string; webhook_url: string }>(
      'select board, webhook_url from job_board_settings where workspace_id = $1',
      [asked.workspaceId],
    ),
    ads:
      asked.to === 'boards'
        ? await sql.query(published, [asked.workspaceId])
        : await sql.query(one, [asked.workspaceId, asked.requisitionId]),
  }))
  if (known.isHr.length === 0) throw new FunctionProblem(403, 'Only HR can send job ads')
  if (!tries.take(call.userId ?? '')) throw new FunctionProblem(429, 'Too many requests. Wait a minute')
  if (asked.to === 'webhook') {
    const [ad] = known.ads
    if (!ad) throw new FunctionProblem(404, 'This job no longer exists')
    const sent = { ...ad, ad_content: asked.adContent, posted_at: new Date().toISOString() }
    if (!(await postPublic(asked.address, sent))) throw new FunctionProblem(502, 'The other service refused the ad')
    return { boards: 0, ads: 1, sent: 1, failed: 0, failedBoards: [] }
  }
  const boards = jobBoards.flatMap(({ id: board, name }) => {
    const address = known.boards.find((kept) => kept.board === board)?.webhook_url
    return address ? [{ name, webhook_url: address }] : []
  })
  return { boards: boards.length, ads: known.ads.length, ...(await sendAds(boards, known.ads, postPublic)) }
})
