import { queryOptions } from '@tanstack/react-query'
import { backendClient } from '~/packages/db/backendClient'
import type { Database } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
import { changeRow } from '~/shared/records/changeRow'
import { linkSecretQuery, setLinkPassword } from '~/shared/sharing/linkSecret'
import type { EntityType } from './rulesData'

type Row = Database['public']['Tables']['share_links']['Row']
export type FileLink = Pick<
  Row,
  'id' | 'has_password' | 'is_active' | 'expires_at' | 'max_downloads' | 'download_count' | 'created_at'
>

/** What is shared: a file, or all that lies in a folder. */
export type SharedThing = { id: string; type: EntityType }

const columnOf = ({ type }: SharedThing) => (type === 'folder' ? 'folder_id' : 'asset_id')

export const fileLinksQuery = (thing: SharedThing) =>
  queryOptions({
    queryKey: ['file-links', thing.id],
    queryFn: async ({ signal }): Promise<FileLink[]> => {
      const { data } = await backendClient
        .from('share_links')
        .select('id, has_password, is_active, expires_at, max_downloads, download_count, created_at')
        .eq(columnOf(thing), thing.id)
        .order('created_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

/** How many of a folder's files people outside would see. */
export const sharedCountQuery = (folderId: string) =>
  queryOptions({
    queryKey: ['file-links', folderId, 'count'],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .rpc('count_shared_files', { p_folder_id: folderId })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })

/** The address that is handed on. */
export const fileLinkQuery = (id: string) => {
  const { queryKey, queryFn, ...options } = linkSecretQuery('file', id)
  return queryOptions({
    ...options,
    queryKey,
    queryFn,
    select: (secret: string) => `${location.origin}/p/f/${secret}`,
  })
}

export type NewFileLink = { id: string; password: string; expires_at: string | null; max_downloads: number | null }

/** Makes a link. One that could not get its password never opens. */
export async function createFileLink(workspace_id: string, thing: SharedThing, link: NewFileLink): Promise<void> {
  const { password, ...row } = link
  await backendClient
    .from('share_links')
    .upsert({ ...row, workspace_id, [columnOf(thing)]: thing.id, is_active: !password }, { onConflict: 'id' })
    .throwOnError()
  if (!password) return
  await setLinkPassword('file', link.id, password)
  await changeFileLink(link.id, { is_active: true })
}

export async function changeFileLink(id: string, changes: Partial<Pick<Row, 'is_active'>>): Promise<void> {
  await changeRow('share_links', id, changes)
}

/** Whether a link still opens. */
export const isLinkOpen = ({ is_active, expires_at, max_downloads, download_count }: FileLink, now: Date): boolean =>
  is_active !== false &&
  (expires_at === null || Date.parse(expires_at) > now.getTime()) &&
  (max_downloads === null || download_count < max_downloads)

export type ParentRestriction = { parentId: string; parentName: string; groupIds: string[] }

/** The folder that keeps a file to certain groups, if there is one. */
export async function readParentRestriction(folderId: string): Promise<ParentRestriction | null> {
  const { data } = await backendClient
    .from('folders')
    .select('id, name, restrictions, parent_id')
    .eq('id', folderId)
    .maybeSingle()
  if (!data) return null
  const groups = jsonObject(data.restrictions).visible_to_groups
  if (Array.isArray(groups) && groups.length > 0) {
    const groupIds = groups.filter((id): id is string => typeof id === 'string')
    return { parentId: data.id, parentName: data.name, groupIds }
  }
  return data.parent_id ? readParentRestriction(data.parent_id) : null
}
