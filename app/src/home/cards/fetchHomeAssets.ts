import { canSeeAsset, hiddenFolderIdsFor } from '~/modules/brand/services/assetVisibility'
import { backendClient } from '~/packages/db/backendClient'
import { shownRows, type CardData, type SnippetOf } from './snippets'

/** Enough to find three that the person may see. */
const readRows = 12

/** Files of the workspace that came in since an instant, the newest first. */
export async function fetchHomeAssets(
  workspaceId: string,
  userId: string,
  since: string,
  signal: AbortSignal,
): Promise<CardData<SnippetOf<'asset'>>> {
  const { data: folders } = await backendClient
    .from('folders')
    .select('id, user_id, is_personal, is_restricted')
    .eq('workspace_id', workspaceId)
    .is('deleted_at', null)
    .abortSignal(signal)
  const hidden = hiddenFolderIdsFor(folders ?? [], userId)

  const assets = backendClient
    .from('assets')
    .select('id, name, type, thumbnail_url, url, user_id, restrictions', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .neq('state', 'deleted')
    .gte('created_at', since)
  const { data, count } = await (
    hidden.length > 0 ? assets.or(`folder_id.is.null,folder_id.not.in.(${hidden.join()})`) : assets
  )
    .order('created_at', { ascending: false })
    .limit(readRows)
    .abortSignal(signal)
    .throwOnError()
  const visible = data.filter((asset) => canSeeAsset(asset, userId)).slice(0, shownRows)
  return {
    count: count ?? 0,
    rows: visible.map(({ id, name, type, thumbnail_url, url }) => ({
      kind: 'asset',
      id,
      name,
      assetType: type ?? '',
      thumbnailUrl: thumbnail_url,
      url,
    })),
  }
}
