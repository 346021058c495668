import * as v from 'valibot'
import { readContentFile, readContent } from '~/backend/functions/create/projects/designFiles'
import { findProject, type ProjectRow } from '~/backend/functions/create/projects/projectRow'
import { saveVersion } from '~/backend/functions/create/projects/saveVersion'
import { dressPublication, findPublished } from '~/backend/functions/brand/portals/publication'
import type { Draft } from '~/backend/functions/brand/portals/readDraft'
import { makeDesignOfTemplate } from '~/backend/functions/create/templates/makeDesignOfTemplate'
import { keepTemplate } from '~/backend/functions/create/templates/keepTemplate'
import { service } from '~/backend/server/database/database'
import { callFor } from '~/backend/server/functions/callFor'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { job, type JobCall } from '~/backend/server/jobs/job'
import { runLater } from '~/backend/server/jobs/runLater'
import { textOf } from '~/packages/core/markup/textOf'
import { upload } from '~/backend/server/storage/upload'
import { applyBrandChange, type BrandChange } from '~/packages/core/brand/brandUses'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'

const values = v.optional(v.record(v.string(), v.string()))
const payload = v.object({
  id: v.string(),
  user_id: v.string(),
  workspace_id: v.string(),
  name: v.optional(v.string()),
  design_ids: v.optional(v.array(v.string()), []),
  portal_ids: v.optional(v.array(v.string()), []),
  colors: values,
  fonts: values,
  texts: values,
  undo: v.optional(v.string()),
})

/** What became of one design: it was changed, from one version to the next, or left as it was for a reason. */
type Outcome = {
  id: string
  name: string
  kind?: string
  before?: number
  after?: number
  left?: Reason
  portal?: PortalState
  /**
   * Visitors see it as it was: a website until the page of the person has published the change, and a video until somebody exports it
   * again for its link.
   */
  isAhead?: boolean
}
type Reason = 'refused' | 'locked' | 'saved-since' | 'unchanged' | 'gone' | 'failed' | 'unpublished'
/** The kit that a portal wore before, and when it was published: each time is a version of it. */
type PortalState = { kit: Draft['kit']; published_at: string }

/** Whoever may not change a design reads so; anything else is an error of ours. */
const reasonOf = (error: unknown): Reason => {
  if (!(error instanceof FunctionProblem)) return 'failed'
  return error.status === 404 ? 'gone' : 'refused'
}

type Next = (content: string) => string | undefined

const design = v.object({
  pages: v.array(
    v.object({
      elements: v.array(v.object({ id: v.string(), parentId: v.nullish(v.string()), locked: v.nullish(v.boolean()) })),
    }),
  ),
})

/** Nobody wants a change any more where everything is locked. The locks of a template hold for whoever fills it in, not for the brand. */
function isFinished({ book_type, source_template_id }: ProjectRow, content: string): boolean {
  const read = v.safeParse(design, JSON.parse(content))
  if (!read.success || book_type === 'template' || source_template_id) return false
  const elements = read.output.pages.flatMap((page) => page.elements)
  const locked = new Set(elements.flatMap((element) => (element.locked ? element.id : [])))
  return elements.length > 0 && elements.every(({ id, parentId }) => locked.has(id) || locked.has(parentId ?? ''))
}

/** Why the new version is there. */
type Cause = { job: string; change?: string; undone?: string }

const publishedAsItIs = `
  select from workspace_design_projects
  where id = $1 and book_type = 'template' and status = 'published' and has_unpublished_changes is not true`
const isOnline = `
  select from websites where canvas_design_id = $1 and publication is not null
  union all select from video_projects where id = $1 and shared_film is not null`
const madeBefore = 'select version_number from design_versions where design_id = $1 and content_storage_key = $2'

/** Saves the content as the next version, which says why it is there. Undefined where somebody else saved meanwhile. */
async function saveNext(call: FunctionCall, id: string, cause: Cause, next: Next): Promise<Outcome | undefined> {
  const project = await call.asCaller((sql) => findProject(sql, id))
  // By its name the file tells that this was done before a crash: done twice, swapped colours would be as they were.
  const name = `${project.workspace_id}/${id}/change-${cause.job}.json`
  const [made] = await call.asService((sql) => sql.query<{ version_number: number }>(madeBefore, [id, name]))
  if (made) return { id, name: project.name, before: made.version_number - 1, after: made.version_number }
  const before = project.current_version ?? 0
  const { content } = await readContent(call, id)
  const changed = next(content)
  if (changed === undefined) return { id, name: project.name, left: 'unchanged' }
  if (!cause.undone && isFinished(project, content)) return { id, name: project.name, left: 'locked' }
  const [right] = await call.asCaller((sql) => sql.query<{ may: boolean }>('select may_edit_project($1) as may', [id]))
  if (!right?.may) return { id, name: project.name, left: 'refused' }
  const headers = { 'content-type': 'application/json' }
  const request = new Request(call.backend.address, { method: 'POST', body: changed, headers })
  const place = { bucket: contentBucketOf(project.kind), name }
  await upload(request, { place, caller: service, replace: true }, call.backend)
  const [published] = await call.asCaller((sql) => sql.query(publishedAsItIs, [id]))
  const answer = await saveVersion(call, {
    id,
    content_storage_key: name,
    based_on: project.current_version,
    isOfBrand: true,
  })
  if (!('version_number' in answer) || answer.version_number === null) return undefined
  // Whoever begins with the template gets the brand of today. What its author has not published yet stays with them.
  if (published) await keepTemplate(call, id, 'published')
  // Both stay, so that the change can be taken back tomorrow, too.
  await call.asService((sql) =>
    sql.query(
      `update design_versions set settings = coalesce(settings, '{}') || case version_number when $3 then $4::jsonb else '{"isKept": true}' end
       where design_id = $1 and version_number in ($2, $3)`,
      [id, before, answer.version_number, JSON.stringify({ ...cause, isKept: true })],
    ),
  )
  const [online] = await call.asService((sql) => sql.query(isOnline, [id]))
  const { name: title, kind } = project
  return { id, name: title, kind, before, after: answer.version_number, ...(online && { isAhead: true }) }
}

const tries = 5

async function changeDesign(call: FunctionCall, id: string, cause: Cause, next: Next): Promise<Outcome> {
  await makeDesignOfTemplate(call, id)
  for (let count = 0; count < tries; count++) {
    // oxlint-disable-next-line no-await-in-loop -- each try reads what was saved meanwhile
    const outcome = await saveNext(call, id, cause, next)
    if (outcome?.after) {
      const showsBefore = 'update workspace_design_projects set has_old_picture = true where id = $1'
      // oxlint-disable-next-line no-await-in-loop -- the last turn
      await call.asService((sql) => sql.query(showsBefore, [id]))
    }
    if (outcome) return outcome
  }
  return { id, name: '', left: 'saved-since' }
}

/** Brings back how a design was before the change, unless somebody has worked on it since. */
async function restoreDesign(call: FunctionCall, { id, name, before, after }: Outcome, cause: Cause): Promise<Outcome> {
  const project = await call.asCaller((sql) => findProject(sql, id))
  if (project.current_version !== after) return { id, name: project.name, left: 'saved-since' }
  const [version] = await call.asService((sql) =>
    sql.query<{ key: string; picture: string | null }>(
      'select content_storage_key as key, thumbnail_url as picture from design_versions where design_id = $1 and version_number = $2',
      [id, before],
    ),
  )
  const content = version && (await readContentFile(call, project, version.key))
  if (!content) return { id, name, left: 'gone' }
  // Lists show it as before at once, and whoever begins with a template.
  if (version.picture) {
    const showAsBefore = 'update workspace_design_projects set thumbnail_url = $2 where id = $1'
    await call.asCaller((sql) => sql.query(showAsBefore, [id, version.picture]))
  }
  return (await saveNext(call, id, cause, () => content)) ?? { id, name, left: 'saved-since' }
}

/** Shows visitors a portal in the brand as it is now. What its authors have not published yet stays with them. */
async function dressPortal(call: FunctionCall, id: string, worn?: PortalState): Promise<Outcome> {
  const mine = `select from portals where id = $1 and workspace_id in (select my_workspaces('assets', 'contribute'))`
  const [isOwn] = await call.asCaller((sql) => sql.query(mine, [id]))
  // Nobody reads here what a portal of others is called.
  if (!isOwn) return { id, name: '', left: 'gone' }
  return call.asService(async (sql): Promise<Outcome> => {
    const found = await findPublished(sql, id)
    if (!found) return { id, name: '', left: 'gone' }
    const { name, published_at, content } = found
    if (worn && worn.published_at !== published_at) return { id, name, left: 'saved-since' }
    if (!worn && found.is_ahead) return { id, name, left: 'unpublished' }
    return (await dressPublication(sql, content, worn?.kit))
      ? { id, name, before: 0, after: 1, portal: { kit: content.kit, published_at } }
      : { id, name, left: 'unchanged' }
  })
}

const outcomesQuery = 'select result from background_jobs where id = $1'
const end = `update background_jobs set status = 'done', progress = 100 where id = $1`
/** For how long the page may publish websites before somebody is told which ones wait. */
const publishing = 2 * 60_000

type Sent = v.InferOutput<typeof payload>

async function outcomesOf({ asService }: JobCall, id: string): Promise<Outcome[]> {
  const [row] = await asService((sql) => sql.query<{ result: Outcome[] | null }>(outcomesQuery, [id]))
  return row?.result ?? []
}

/** What is to be done with each design, the ones after the others. */
async function stepsOf(sent: Sent, call: FunctionCall, job: JobCall) {
  const cause = { job: sent.id, change: sent.name, undone: sent.undo }
  if (sent.undo) {
    const changed = (await outcomesOf(job, sent.undo)).filter(({ after }) => after !== undefined)
    return changed.map((one) => ({
      id: one.id,
      name: one.name,
      run: () => (one.portal ? dressPortal(call, one.id, one.portal) : restoreDesign(call, one, cause)),
    }))
  }
  const change: BrandChange = { colors: sent.colors, fonts: sent.fonts, texts: sent.texts }
  const next = (content: string) => {
    const before: unknown = JSON.parse(content)
    const after = applyBrandChange(before, change, textOf)
    return after === before ? undefined : JSON.stringify(after)
  }
  return [
    ...sent.design_ids.map((id) => ({ id, name: '', run: () => changeDesign(call, id, cause, next) })),
    ...sent.portal_ids.map((id) => ({ id, name: '', run: () => dressPortal(call, id) })),
  ]
}

/** Carries a change of the brand into designs, one after the other, each as a version of its own. */
export default job(payload, async (sent, job) => {
  const { id: jobId, user_id } = sent
  const call = callFor(user_id, job)
  const steps = await stepsOf(sent, call, job)
  // Cut short, it goes on where it was.
  const outcomes = await outcomesOf(job, jobId)
  for (const { id, name, run } of steps.slice(outcomes.length)) {
    // oxlint-disable-next-line no-await-in-loop -- others come in between
    const outcome = await run().catch((error: unknown): Outcome => {
      const left = reasonOf(error)
      if (left === 'failed') console.error('[brand change]', error)
      return { id, name, left }
    })
    outcomes.push(outcome)
    const progress = (100 * outcomes.length) / steps.length
    // oxlint-disable-next-line no-await-in-loop
    await job.asService((sql) =>
      sql.query('update background_jobs set progress = $2, result = $3 where id = $1', [
        jobId,
        progress,
        JSON.stringify(outcomes),
      ]),
    )
  }
  await job.finish(async (sql) => {
    await sql.query(end, [jobId])
    const at = outcomes.some(({ isAhead }) => isAhead) ? new Date(Date.now() + publishing) : undefined
    await runLater(sql, 'tell-of-brand-change', { id: jobId }, { at, key: jobId })
  })
})
