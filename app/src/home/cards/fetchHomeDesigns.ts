import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { filePictures } from './filePictures'
import { shownRows, type CardData } from './snippets'

export type HomeDesign = {
  id: string
  /** Empty for an upload without a name. */
  name: string
  updated_at: string
  thumbnail_url: string | null
  project_type: string | null
  isUpload?: boolean
}

type Upload = Omit<HomeDesign, 'name' | 'project_type'> & {
  name: string | null
  file_type: string | null
  metadata: Json
}

/** What the person designed since an instant, else the files that they brought. */
export async function fetchHomeDesigns(
  workspaceId: string,
  userId: string,
  since: string,
  signal: AbortSignal,
): Promise<CardData<HomeDesign>> {
  const designs = await backendClient
    .from('canvas_designs_v')
    .select('id, name, updated_at, thumbnail_url, project_type', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .eq('created_by', userId)
    .is('deleted_at', null)
    .eq('is_archived', false)
    .gte('updated_at', since)
    .order('updated_at', { ascending: false })
    .limit(shownRows)
    .abortSignal(signal)
    .overrideTypes<HomeDesign[], { merge: false }>()
  if (designs.data && designs.data.length > 0) return { count: designs.count ?? 0, rows: designs.data }
  signal.throwIfAborted()

  const uploads = await backendClient
    .rpc('files_outside_trash', { p_workspace_id: workspaceId }, { get: true, count: 'exact' })
    .select('id, name, updated_at, thumbnail_url, file_type:type, metadata')
    .eq('user_id', userId)
    .gte('updated_at', since)
    .order('updated_at', { ascending: false })
    .limit(shownRows)
    .abortSignal(signal)
    .overrideTypes<Upload[], { merge: false }>()
  const rows = uploads.data ?? []
  const pictureOf = await filePictures(rows)
  return {
    count: uploads.count ?? 0,
    rows: rows.map(({ file_type, name, metadata, thumbnail_url, ...row }) => ({
      ...row,
      thumbnail_url: pictureOf(metadata) ?? thumbnail_url,
      name: name ?? '',
      project_type: file_type,
      isUpload: true,
    })),
  }
}
