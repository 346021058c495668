import { canSeeAsset } from '~/modules/brand/services/assetVisibility'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { backendClient } from '~/packages/db/backendClient'
import type { Json } from '~/packages/db/database.types'
import { jsonObject } from '~/packages/db/jsonObject'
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
    .select('id, name, type, thumbnail_url, url, user_id, restrictions, metadata, folder:folders(id)', {
      count: 'exact',
    })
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
  const thumbOf = (metadata: Json) => {
    const { thumbKey } = jsonObject(metadata)
    return typeof thumbKey === 'string' ? thumbKey : undefined
  }
  const pictures = await resolveStorageKeys(visible.flatMap(({ metadata }) => thumbOf(metadata) ?? []))
  return {
    count: count ?? 0,
    rows: visible.map(({ id, name, type, thumbnail_url, url, metadata }) => ({
      kind: 'asset',
      id,
      name,
      assetType: type ?? '',
      thumbnailUrl: pictures[thumbOf(metadata) ?? ''] ?? thumbnail_url,
      // Stored files open by signed addresses only.
      url: url?.startsWith('/storage/') ? null : url,
    })),
  }
}
