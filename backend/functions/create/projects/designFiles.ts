import { service } from '~/backend/server/database/database'
import type { FunctionCall } from '~/backend/server/functions/edgeFunction'
import type { Opener } from '~/backend/server/storage/fileLinks'
import { publicLinks } from '~/backend/server/storage/publicLinks'
import { contentBucketOf } from '~/packages/core/documents/contentBucket'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { rulesOfDesign } from '~/packages/core/templates/rules/storedDesign'
import { contentInRow, findProject } from './projectRow'

/** The keys of all files that a stored design names, wherever they stand in it. */
export function usedFiles(content: string): string[] {
  const keys = new Set<string>()
  JSON.parse(content, (name, value: unknown) => {
    if (/storageKey$/i.test(name) && typeof value === 'string' && value) keys.add(value)
    return undefined
  })
  return [...keys]
}

/** Pictures and films that the rules of a template offer in the place of others. */
export function offeredFiles(content: string): string[] {
  const { element_permissions, defaultElementPermissions } = rulesOfDesign(JSON.parse(content) ?? {})
  return [defaultElementPermissions, ...Object.values(element_permissions ?? {})].flatMap((rules) => {
    const { list } = jsonObject(rules?.source as Json)
    return Array.isArray(list) ? list.filter((one) => typeof one === 'string') : []
  })
}

type Project = { id: string; workspace_id: string; kind: string }

/** What a project holds, as text, for whoever was found to have a right to it. */
export async function readContent(call: FunctionCall, projectId: string) {
  await call.backend.workOn?.(`design ${projectId}`)
  const project = await call.asService((sql) => findProject(sql, projectId))
  const key = project.content_storage_key
  const content = key ? await readContentFile(call, project, key) : JSON.stringify(contentInRow(project))
  return { key, bucket: contentBucketOf(project.kind), content: content ?? '{}' }
}

type StoredFile = { version: string; size: number }

/** Undefined for a file that does not exist, or not in the folder of the project: the key in its row may name any file. */
export async function readContentFile({ asService, backend }: FunctionCall, project: Project, key: string) {
  if (!key.startsWith(`${project.workspace_id}/${project.id}/`)) return undefined
  const [file] = await asService((sql) =>
    sql.query<StoredFile>(
      `select version, (metadata ->> 'size')::int as size from storage.objects where bucket_id = $2 and name = $1`,
      [key, contentBucketOf(project.kind)],
    ),
  )
  return file && new Response(backend.files.read(file.version, 0, file.size - 1)).text()
}

/** The keys of files that somebody from outside is about to add to a design. */
export async function addedFiles(call: FunctionCall, designId: string, contentKey: string): Promise<string[]> {
  const [project] = await call.asService((sql) =>
    sql.query<Project>('select id, workspace_id, kind from studio_projects where id = $1', [designId]),
  )
  const [{ content: former }, next] = await Promise.all([
    readContent(call, designId),
    project && readContentFile(call, project, contentKey),
  ])
  const known = new Set(usedFiles(former))
  return usedFiles(next ?? '{}').filter((key) => !known.has(key))
}

/**
 * Files of the design's own workspace and of its people, those that came with templates of the catalogue, also from the folder
 * of their author, and those that guests added to it: naming a file of others in a design does not open it.
 */
async function ownFiles({ asService }: FunctionCall, workspaceId: string, keys: string[]) {
  const rows = await asService((sql) =>
    sql.query<{ name: string }>(
      `select name from storage.objects o where bucket_id = 'assets' and name = any ($1) and (
         split_part(name, '/', 1) in (select $2::text union select user_id::text from memberships where workspace_id = $2::uuid
           union select workspace_id::text from design_templates where in_catalogue(scope, status, workspace_id))
         or exists (select from brand_asset_uses u join design_templates t on t.id = u.record_id
           join memberships m on m.workspace_id = t.workspace_id
           where u.relation = 'design_templates' and u.uses && array['file:' || o.name, 'offered:' || o.name]
             and in_catalogue(t.scope, 'published', t.workspace_id) and m.user_id::text = split_part(o.name, '/', 1))
         or exists (select from assets a where a.workspace_id = $2::uuid and a.metadata ->> 'storageKey' = o.name
           and a.created_by::text = o.owner_id))`,
      [keys, workspaceId],
    ),
  )
  return rows.map((row) => row.name)
}

type Shown = {
  workspace_id: string
  content: string
  /** With what can be chosen in the place of what is shown. */
  isEdited?: boolean
  /** By what the caller sees it, for links that hold long. */
  opener?: Opener
}

/** Links to the files in a design, for whoever was found to have a right to it. */
export async function linksInDesign(
  call: FunctionCall,
  { workspace_id, content, isEdited, opener }: Shown,
  lifetime?: number,
): Promise<Record<string, string>> {
  const named = [...usedFiles(content), ...(isEdited ? offeredFiles(content) : [])]
  return linksTo(call, { workspace_id, opener }, named, lifetime)
}

/** Links to those files that a design of the workspace may show, for whoever was found to have a right to it. */
export async function linksTo(
  call: FunctionCall,
  { workspace_id, opener }: Pick<Shown, 'workspace_id' | 'opener'>,
  named: string[],
  lifetime?: number,
): Promise<Record<string, string>> {
  const keys = await ownFiles(call, workspace_id, named)
  const reader = opener && { caller: call.caller, opener }
  return publicLinks({ ...call, caller: service }, 'assets', keys, lifetime, reader)
}
