import type { Sql } from '~/backend/server/database/database'
import { FunctionProblem, type FunctionCall } from '~/backend/server/functions/edgeFunction'
import { runLater } from '~/backend/server/jobs/runLater'
import { copyFiles } from '~/backend/server/storage/copyFiles'
import { keepTemplate } from '~/backend/functions/create/templates/keepTemplate'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { readContentFile } from './designFiles'
import { keepAsFirstVersion, readUnsaved } from './firstVersion'
import { asBackend, isGuestEditor, takeGuestFiles } from './guestEditor'
import { holdToRules } from './heldByRules'
import { kindIn, type Save } from './projectKinds'
import { findProject, lockProject, type ProjectRow } from './projectRow'

const tenMinutes = 600_000

/** Editors that write over one file: the version needs a copy of it. */
async function copyOfContent({ asCaller, caller, backend }: FunctionCall, id: string): Promise<string | null> {
  const { workspace_id, kind, content_storage_key: key } = await asCaller((sql) => findProject(sql, id))
  const bucket = contentBucketOf(kind)
  if (!key) return null
  const copy = `${workspace_id}/${id}/versions/${crypto.randomUUID()}.json`
  await copyFiles([{ source: { bucket, name: key }, target: { bucket, name: copy } }], caller, backend)
  return copy
}

async function checkFile(sql: Sql, { workspace_id, id, kind }: ProjectRow, key: string): Promise<void> {
  const bucket = contentBucketOf(kind)
  const [file] = await sql.query('select id from storage.objects where bucket_id = $1 and name = $2', [bucket, key])
  if (!file || !key.startsWith(`${workspace_id}/${id}/`)) throw new FunctionProblem(400, 'The content was not saved')
}

/**
 * Makes what was uploaded the newest version. Work that is based on an older one is refused and changes nothing. `also` is done
 * together with it or not at all, and sees to the template of the design itself.
 */
export async function saveVersion(call: FunctionCall, save: Save, also?: (sql: Sql) => Promise<void>) {
  const unsaved = save.content_storage_key && !save.based_on ? await readUnsaved(call, save.id) : undefined
  const isGuest = await isGuestEditor(call, save.id)
  const allowed = await holdToRules(call, save, isGuest)
  if (isGuest && save.content_storage_key) await takeGuestFiles(call, save.id, save.content_storage_key)
  // The template is not for guests to choose.
  const answer = await (isGuest
    ? keepVersion(asBackend(call), { ...allowed, source_template_id: undefined })
    : keepVersion(call, allowed, also))
  if (unsaved && 'version_number' in answer) await keepAsFirstVersion(call, unsaved)
  if ('version_number' in answer && !also) await followTemplate(isGuest ? asBackend(call) : call, save.id)
  return answer
}

/** A template that nobody else has yet is as its design. One that is published waits until that is done again. */
async function followTemplate(call: FunctionCall, id: string): Promise<void> {
  const { book_type, status, stored_in } = await call.asCaller((sql) => findProject(sql, id))
  if (book_type !== 'template') return
  if (status !== 'published') return keepTemplate(call, id, 'draft')
  await call.asCaller((sql) => sql.query(`update ${stored_in} set has_unpublished_changes = true where id = $1`, [id]))
}

/** What was uploaded, where the row of the project says something of it. */
async function readSaved(call: FunctionCall, id: string, key: string): Promise<unknown> {
  const project = await call.asCaller((sql) => findProject(sql, id))
  if (!kindIn(project.stored_in).storeContent) return undefined
  const content = await readContentFile(call, project, key)
  if (!content) throw new FunctionProblem(400, 'The content was not saved')
  return JSON.parse(content)
}

async function keepVersion(call: FunctionCall, save: Save, also?: (sql: Sql) => Promise<void>) {
  const { id, content_storage_key: key, based_on, parts } = save
  const kept = key ?? (await copyOfContent(call, id))
  const content = key ? await readSaved(call, id, key) : undefined
  return call.asCaller(async (sql) => {
    const project = await lockProject(sql, id)
    const { workspace_id, kind, stored_in, current_version } = project
    const { contentColumns = [], store, storeContent } = kindIn(stored_in)
    // The answer to this very save was lost, and the page asks again.
    if (key && key === project.content_storage_key) return { version_number: current_version }
    if (based_on !== undefined && based_on !== current_version) {
      const error = 'Somebody has saved a newer version'
      return Response.json({ error, version_number: current_version }, { status: 409 })
    }
    if (key) await checkFile(sql, project, key)
    const version_number = (current_version ?? 0) + 1
    await sql.query(`select set_config('zorvex.saves', $1, true)`, [id])
    await sql.query(
      `insert into design_versions
         (workspace_id, design_id, project_type, version_number, content_storage_key, created_by, settings)
       values ($1, $2, $3, $4, $5, $6, $7::jsonb)`,
      [
        workspace_id,
        id,
        kind,
        version_number,
        kept,
        call.userId,
        parts === undefined ? null : JSON.stringify({ parts }),
      ],
    )
    const emptied = key ? contentColumns.map((column) => `, ${column} = null`) : []
    await sql.query(
      `update ${stored_in} set current_version = $2, content_storage_key = coalesce($3, content_storage_key),
         canvas_width = coalesce($4, canvas_width), canvas_height = coalesce($5, canvas_height)
         ${emptied.join('')} where id = $1`,
      [id, version_number, key, save.canvas_width, save.canvas_height],
    )
    // The brand has changed it, and still nobody has edited it.
    if (save.isOfBrand && project.is_unedited)
      await sql.query(`update ${stored_in} set is_unedited = true where id = $1`, [id])
    if (content) await storeContent?.(sql, id, content)
    await store?.(sql, save)
    if (save.shared_log) {
      await sql.query('select internal.cover_shared_updates($1, $2, $3)', [id, save.shared_log, version_number])
    }
    // Once these ten minutes are over it is known which of their versions stays.
    const at = new Date(Math.ceil(Date.now() / tenMinutes) * tenMinutes)
    await runLater(sql, 'tidy-versions', { project_id: id }, { key: id, at })
    await also?.(sql)
    return { version_number }
  })
}
