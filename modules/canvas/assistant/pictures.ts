import { collectTemplateImages } from '~/modules/canvas/brand/templateImages'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { translations } from '~/packages/core/translations'
import { brandAssetsClient, setBrandAssetsWorkspace } from '~/shared/brand/assets/brandAssets'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { fileOf } from '~/shared/drawing/panels/pictureFile'
import { templateContentQuery } from '~/shared/drawing/templates/templateContent'
import type { PlacedPicture } from './editResult'
import {
  extractStockQueries,
  fetchStockPhotoForAI,
  type FoundPicture,
  generateDesignImage,
  orientationOf,
} from './mediaSources'
import { templatesFor } from './styleOfWish'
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
  if (!storageKey) throw new Error(translations.t('editor:picture.notStored', 'The image could not be saved'))
  const mimeType = types.find(([ending]) => storageKey.endsWith(ending))?.[1] ?? 'image/jpeg'
  void assetTracker({ name, url, storageKey, mimeType, size: 0, userId, workspaceId, designId })
  return { imageSrc: url, imageStorageKey: storageKey }
}

/** What shows something, for a place on the page: a stock photo, and where there is none a new picture. */
export const findPictureFor =
  ({ editor, userId, signal }: Wish) =>
  async (prompt: string, place?: { width?: number; height?: number }): Promise<PlacedPicture> => {
    signal.throwIfAborted()
    const mayUseStock = editor.designPermissions.canUse('stock_image')
    const { width = 1, height = 1 } = place ?? {}
    const photo = mayUseStock ? await fetchStockPhotoForAI(prompt, orientationOf(width, height)) : null
    signal.throwIfAborted()
    const found = photo?.storageKey ? photo : await generateDesignImage({ prompt, size: `${width}x${height}`, signal })
    return pictureForDesign(editor, userId, found)
  }

const mostTemplates = 8

/** A picture out of the templates of the workspace, by its name. */
async function findTemplatePicture(wish: Wish, words: string[]): Promise<FoundPicture | null> {
  const own = (await templatesFor(wish)).filter(({ isOwn }) => isOwn).slice(0, mostTemplates)
  const contents = await Promise.all(own.map(({ id }) => wish.queryClient.fetchQuery(templateContentQuery(id))))
  const taken = new Set<string>()
  const images = contents.flatMap((content) =>
    content ? collectTemplateImages(content.pages, content.id, content.name, taken) : [],
  )
  const found = images.find(({ name }) => words.some((word) => name.toLowerCase().includes(word)))
  return found ? { url: found.url, storageKey: found.storageKey, name: found.name } : null
}

/** A picture of the brand whose name or tags say what is asked for. */
export async function findBrandPicture(wish: Wish): Promise<FoundPicture | null> {
  setBrandAssetsWorkspace(wish.editor.effectiveWorkspaceId)
  const [all = '', ...fewer] = extractStockQueries(wish.request)
  const words = all.split(' ').filter(Boolean)
  for (const query of new Set([all, ...words, ...fewer])) {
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
  return findTemplatePicture(wish, words)
}
