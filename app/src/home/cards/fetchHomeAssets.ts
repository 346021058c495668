import { backendClient } from '~/packages/db/backendClient'
import { filePictures } from './filePictures'
import { shownRows, type CardData, type SnippetOf } from './snippets'

/** Files of the workspace that came in since an instant, the newest first. The database keeps back what is for others. */
export async function fetchHomeAssets(
  workspaceId: string,
  since: string,
  signal: AbortSignal,
): Promise<CardData<SnippetOf<'asset'>>> {
  const { data, count } = await backendClient
    .rpc('files_outside_trash', { p_workspace_id: workspaceId }, { get: true, count: 'exact' })
    .select('id, name, type, thumbnail_url, url, metadata')
    .gte('created_at', since)
    .order('created_at', { ascending: false })
    .limit(shownRows)
    .abortSignal(signal)
    .throwOnError()
  const pictureOf = await filePictures(data)
  return {
    count: count ?? 0,
    rows: data.map(({ id, name, type, thumbnail_url, url, metadata }) => ({
      kind: 'asset',
      id,
      name,
      assetType: type ?? '',
      thumbnailUrl: pictureOf(metadata) ?? thumbnail_url,
      // Stored files open by signed addresses only.
      url: url?.startsWith('/storage/') ? null : url,
    })),
  }
}
