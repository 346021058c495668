import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { translations } from '~/packages/core/translations'
import { brandAssetsClient, setBrandAssetsWorkspace } from '~/shared/brand/assets/brandAssets'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { fileOf } from '~/shared/drawing/panels/pictureFile'
import type { PlacedPicture } from './editResult'
import { extractStockQueries, fetchStockPhotoForAI, type FoundPicture, generateDesignImage } from './mediaSources'
import type { Wish } from './wish'

const types = [
  ['.png', 'image/png'],
  ['.webp', 'image/webp'],
  ['.svg', 'image/svg+xml'],
] as const

/** A stored picture for the page. Listed with the design, colleagues see it, too. */
export async function pictureForDesign(
  { effectiveWorkspaceId: workspaceId, designId }: CanvasEditor,
  userId: string,
  { url, storageKey, name = 'Picture' }: FoundPicture,
): Promise<PlacedPicture> {
  // An address without a key ends, or belongs to somebody else.
  if (!storageKey) throw new Error(translations.t('editor:picture.notStored', 'The picture could not be stored'))
  const mimeType = types.find(([ending]) => storageKey.endsWith(ending))?.[1] ?? 'image/jpeg'
  void assetTracker({ name, url, storageKey, mimeType, size: 0, userId, workspaceId, designId })
  return { imageSrc: url, imageStorageKey: storageKey }
}

/** What shows something, for a place on the page: a stock photo, and where there is none a new picture. */
export const findPictureFor =
  ({ editor, userId, signal }: Wish) =>
  async (prompt: string): Promise<PlacedPicture> => {
    const mayUseStock = editor.designPermissions.canUse('stock_image')
    const photo = mayUseStock ? await fetchStockPhotoForAI(prompt) : null
    signal.throwIfAborted()
    const found = photo?.storageKey ? photo : await generateDesignImage({ prompt, signal })
    return pictureForDesign(editor, userId, found)
  }

/** A picture of the brand whose name or tags say what is asked for. */
export async function findBrandPicture(request: string, workspaceId: string): Promise<FoundPicture | null> {
  setBrandAssetsWorkspace(workspaceId)
  const [all = '', ...fewer] = extractStockQueries(request)
  for (const query of new Set([all, ...all.split(' '), ...fewer])) {
    if (!query) continue
    // oxlint-disable-next-line no-await-in-loop -- fewer words only where more find nothing
    const { data } = await brandAssetsClient.searchAssets(query, { source: 'brand', asset_class: 'image', limit: 5 })
    const asset = data.find(({ file_url }) => file_url)
    if (!asset) continue
    const { storageKey, address } = fileOf(asset)
    // oxlint-disable-next-line no-await-in-loop
    const url = storageKey ? (await signedUrlsOf([storageKey])).urls[storageKey] : address
    if (url) return { url, storageKey, name: asset.name }
  }
  return null
}
