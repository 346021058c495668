import { trackAnalyticsEvent } from '~/packages/core/activity/trackAnalyticsEvent'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { jsonObject } from '~/packages/db/jsonObject'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { brandFile, downloadNameOf } from '~/modules/brand/services/brandFile'

export type Downloadable = Pick<BrandAssetRow, 'id' | 'name' | 'data' | 'file_url' | 'mime_type'>

export const mostDownloads = 50
const pause = 200

async function addressOf(asset: Downloadable): Promise<string> {
  const { storageKey, url } = brandFile(asset)
  return storageKey ? ((await resolveStorageKeys([storageKey]))[storageKey] ?? '') : resolveMediaSrc(url)
}

/** The stored file of an asset, under the name that it has on a device. */
export async function fetchBrandFile(asset: Downloadable): Promise<File> {
  const answer = await fetch(await addressOf(asset))
  if (!answer.ok) throw new Error('The file could not be read')
  const content = await answer.blob()
  return new File([content], downloadNameOf(asset), { type: asset.mime_type ?? content.type })
}

/**
 * Counts for Insights that somebody took a file of the brand along. All members read that: files of folders for some people,
 * which are stored by a key, stand there without their name.
 */
export function countBrandDownload({ id, name, data }: Downloadable, workspaceId: string): void {
  const event = { workspaceId, module: 'studio', entityType: 'asset', entityId: id, action: 'asset_downloaded' }
  void trackAnalyticsEvent({
    ...event,
    source: 'brand',
    metadata: jsonObject(data).storageKey ? {} : { asset_name: name },
  })
}

/**
 * Saves files one after the other. One that cannot be fetched opens beside the page. Those of a workspace's brand count there;
 * personal ones are nobody else's matter.
 */
export async function downloadBrandFiles(assets: Downloadable[], workspaceId?: string): Promise<void> {
  const stored = assets.filter(({ file_url }) => file_url)
  for (const [index, asset] of stored.entries()) {
    if (workspaceId) countBrandDownload(asset, workspaceId)
    // A browser asks about several that come at once.
    // oxlint-disable-next-line no-await-in-loop
    if (index > 0) await new Promise((resolve) => setTimeout(resolve, pause))
    try {
      // oxlint-disable-next-line no-await-in-loop
      const file = await fetchBrandFile(asset)
      // oxlint-disable-next-line no-await-in-loop
      await saveBlobToDevice(file, file.name)
    } catch {
      // oxlint-disable-next-line no-await-in-loop
      window.open(await addressOf(asset), '_blank', 'noopener')
    }
  }
}
