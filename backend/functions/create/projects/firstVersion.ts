import { service } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import { contentInRow, findProject, type ProjectRow } from './projectRow'

type Pages = { pages?: { elements?: unknown[] }[]; legacy_svg_pages?: unknown[] }

/** Nothing was ever done where there is no content, or nothing but empty pages. */
function isBlank(content: unknown): boolean {
  if (typeof content !== 'object' || content === null) return !content
  const { pages, legacy_svg_pages: drawings = [] } = content as Pages
  if (!pages) return drawings.length === 0 && Object.keys(content).length === 0
  return drawings.length === 0 && pages.every(({ elements = [] }) => elements.length === 0)
}

/** What a project holds that was never saved: it lies in its row, and the first save takes its place. */
export async function readUnsaved({ asCaller }: FunctionCall, id: string): Promise<ProjectRow | undefined> {
  const project = await asCaller((sql) => findProject(sql, id))
  return project.current_version === null && !isBlank(contentInRow(project)) ? project : undefined
}

/** Keeps it as version 0 once the first save stands, so that also the beginning can be brought back. */
export async function keepAsFirstVersion({ asService, backend }: FunctionCall, unsaved: ProjectRow): Promise<void> {
  const { id, workspace_id, thumbnail_url, kind } = unsaved
  const held = contentInRow(unsaved)
  // A text lies in its file as it does after each save.
  const content = typeof held === 'string' ? { content: held } : held
  const name = `${workspace_id}/${id}/first.json`
  const headers = { 'content-type': 'application/json' }
  const request = new Request(backend.address, { method: 'POST', body: JSON.stringify(content), headers })
  await upload(request, { place: { bucket: contentBucketOf(kind), name }, caller: service, replace: true }, backend)
  // The picture at a fixed address is soon a newer one.
  const picture = thumbnail_url?.startsWith('data:') ? thumbnail_url : null
  await asService((sql) =>
    sql.query(
      `insert into design_versions
         (workspace_id, design_id, project_type, version_number, content_storage_key, thumbnail_url, created_by, created_at)
       select workspace_id, id, kind, 0, $2, $3, created_by, created_at from studio_projects where id = $1
       on conflict do nothing`,
      [id, name, picture],
    ),
  )
}
