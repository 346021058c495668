import { canSeeAsset } from '~/modules/brand/services/assetVisibility'
import { backendClient } from '~/packages/db/backendClient'
import { shownRows, type CardData, type SnippetOf } from './snippets'

/** Enough to find three that the person may see. */
const readRows = 12

/** Files of the workspace that came in since an instant, the newest first. Those in colleagues' own folders stay there. */
export async function fetchHomeAssets(
  workspaceId: string,
  userId: string,
  since: string,
  signal: AbortSignal,
): Promise<CardData<SnippetOf<'asset'>>> {
  const { data, count } = await backendClient
    .from('assets')
    .select('id, name, type, thumbnail_url, url, user_id, restrictions, folder:folders(id)', { count: 'exact' })
    .eq('workspace_id', workspaceId)
    .neq('state', 'deleted')
    .gte('created_at', since)
    .or(`user_id.eq.${userId},and(is_personal.not.is.true,is_restricted.not.is.true)`, { referencedTable: 'folder' })
    .or('folder_id.is.null,folder.not.is.null')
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
