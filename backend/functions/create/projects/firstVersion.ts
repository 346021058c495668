import { service } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import { upload } from '~/backend/server/storage/upload'
import { isProjectId } from './projectRow'

type Content = { pages?: { elements?: unknown[] }[]; legacy_svg_pages?: unknown[] }
type Unsaved = { id: string; workspace_id: string; content: Content; thumbnail_url: string | null }

const isBlank = ({ pages = [], legacy_svg_pages = [] }: Content) =>
  legacy_svg_pages.length === 0 && pages.every(({ elements = [] }) => elements.length === 0)

/** What a design holds that was never saved: it lies in its row, and the first save takes it away there. */
export async function readUnsaved({ asCaller }: FunctionCall, id: string): Promise<Unsaved | undefined> {
  if (!isProjectId(id)) return undefined
  const [found] = await asCaller((sql) =>
    sql.query<Unsaved>(
      `select id, workspace_id, coalesce(content, pages_json) as content, thumbnail_url from workspace_design_projects
       where id = $1 and current_version is null and jsonb_typeof(coalesce(content, pages_json)) = 'object'`,
      [id],
    ),
  )
  return found && !isBlank(found.content) ? found : undefined
}

/** Keeps it as version 0 once the first save stands, so that also the beginning can be brought back. */
export async function keepAsFirstVersion({ asService, backend }: FunctionCall, unsaved: Unsaved): Promise<void> {
  const { id, workspace_id, content, thumbnail_url } = unsaved
  const name = `${workspace_id}/${id}/first.json`
  const headers = { 'content-type': 'application/json' }
  const request = new Request(backend.address, { method: 'POST', body: JSON.stringify(content), headers })
  await upload(request, { place: { bucket: 'design-content', name }, caller: service, replace: true }, backend)
  // The picture at a fixed address is soon a newer one.
  const picture = thumbnail_url?.startsWith('data:') ? thumbnail_url : null
  await asService((sql) =>
    sql.query(
      `insert into design_versions
         (workspace_id, design_id, project_type, version_number, content_storage_key, thumbnail_url, created_by, created_at)
       select workspace_id, id, project_type, 0, $2, $3, created_by, created_at from workspace_design_projects where id = $1
       on conflict do nothing`,
      [id, name, picture],
    ),
  )
}
