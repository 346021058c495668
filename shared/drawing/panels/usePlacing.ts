import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import type { AssetSource } from '~/shared/brand/assets/brandAssets'
import type { BrandAssetRow } from '~/shared/brand/assets/BrandAssetsClient'
import { filmIdOf } from '~/shared/builder/films'
import { probeVideoFromUrl } from '~/shared/drawing/media/probeVideo'
import { uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { showToast } from '~/shared/ui/showToast'
import { type Replaced, useEditorAdapter } from './editorAdapter'
import { addSvgFromUrl } from './addSvgFromUrl'
import { fileOf, naturalSize } from './pictureFile'
import { youtubeIdOf, youtubeStill } from './youtube'

/** A logo that is no asset yet has its address as its id. */
export const isStored = ({ id, file_url }: BrandAssetRow) => id !== file_url

export type ReplaceGraphics = (type: string, fields: Record<string, unknown>) => void

const wide = { width: 1920, height: 1080 }

/** Puts pictures and films of a library onto the page, beside what is there or in its place. */
export function usePlacing(source: AssetSource) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const userId = useUserId()
  const tell = (title: string, kind?: 'error' | 'info') => showToast({ id: 'placed', kind, title })

  async function fileToPlace(asset: BrandAssetRow) {
    const { storageKey, address } = fileOf(asset)
    const url = storageKey ? (await signedUrlsOf([storageKey])).urls[storageKey] : address
    return { url, storageKey }
  }
  const tellReplaced = (done: Replaced, replaced: string, refused: string) =>
    done === undefined || done === true ? tell(replaced) : tell(done || refused, 'info')
  const brandOf = (asset: BrandAssetRow) =>
    source === 'brand' && isStored(asset)
      ? { brandAssetId: asset.id, brandAssetClass: asset.asset_class ?? 'image' }
      : {}

  async function addPicture(asset: BrandAssetRow, place: unknown = adapter.placeNow?.()): Promise<void> {
    const { url, storageKey } = await fileToPlace(asset)
    if (!url) return tell(t('i18n.failedToAddImage', 'Failed to add image'), 'error')
    if (asset.asset_class === 'element' && adapter.addDrawing) {
      const add = adapter.addDrawing
      const isAdded = await addSvgFromUrl(url, (svg) => add(svg, asset.name, place))
      if (isAdded) return tell(t('i18n.imageAdded', 'Image added'))
    }
    const size = await naturalSize(url)
    const put = (asset.asset_class === 'logo' && adapter.addLogo) || adapter.addImage
    put(url, asset.name, { ...size, storageKey, insertAsNew: true, place })
    return tell(t('i18n.imageAdded', 'Image added'))
  }
  async function replacePicture(target: string, asset: BrandAssetRow): Promise<void> {
    const { url, storageKey } = await fileToPlace(asset)
    if (!url) return tell(t('i18n.failedToReplaceImage', 'Failed to replace image'), 'error')
    const done = adapter.replaceImage(target, url, asset.name, { storageKey, ...brandOf(asset) })
    const refused = t('permissions.lockedImageReplace', "This image can't be replaced")
    return tellReplaced(done, t('i18n.imageReplaced', 'Image replaced'), refused)
  }

  /** Hands a drawing on that comes in the place of other graphics; a picture where it is no SVG file. */
  async function replaceByDrawing(asset: BrandAssetRow, put: ReplaceGraphics): Promise<void> {
    const { url, storageKey } = await fileToPlace(asset)
    if (!url) return tell(t('i18n.failedToReplaceImage', 'Failed to replace image'), 'error')
    const { name } = asset
    const isDrawn = await addSvgFromUrl(url, async (svgContent) => {
      const colors = new Set(svgContent.toLowerCase().match(/#[\da-f]{3,8}\b|rgba?\([^)]{1,60}\)/g))
      put('icon', { svgContent, svgIsFullDocument: true, name, ...(colors.size > 1 && { fill: undefined }) })
      return true
    })
    if (!isDrawn) put('image', { imageSrc: url, imageStorageKey: storageKey, name })
  }

  /** What stands on the page until the film is played. */
  const storeStill = async (frame: Blob | undefined) =>
    frame && !adapter.hasPublicFilms
      ? uploadToAssetsBucket(new File([frame], 'still.jpg', { type: frame.type }), userId)
      : undefined

  async function filmToPlace(asset: BrandAssetRow) {
    const youtubeVideoId = youtubeIdOf(asset)
    if (youtubeVideoId) {
      const thumbnailUrl = youtubeStill(youtubeVideoId)
      return { url: '', options: { ...wide, youtubeVideoId, title: asset.name, thumbnailUrl } }
    }
    const { url, storageKey } = await fileToPlace(asset)
    if (!url) return undefined
    const { thumbKey } = jsonObject(asset.data)
    const known = (storageKey && jsonText(thumbKey)) || undefined
    const { frame, ...facts } = await probeVideoFromUrl(url, { withFrame: !known && !adapter.takesFilmFiles })
    const still = known
      ? { storageKey: known, url: (await signedUrlsOf([known])).urls[known] }
      : await storeStill(frame)
    const poster = { thumbnailUrl: still?.url, thumbnailStorageKey: still?.storageKey }
    return { url, options: { ...wide, ...facts, ...poster, storageKey, title: asset.name } }
  }
  async function addFilm(asset: BrandAssetRow, place: unknown = adapter.placeNow?.()): Promise<void> {
    // Its address would end after a while.
    if (adapter.hasPublicFilms && fileOf(asset).storageKey) {
      return tell(t('videos.notPublic', 'This video is only for some people, and readers could not play it'), 'info')
    }
    const film = await filmToPlace(asset)
    if (!film) return tell(t('i18n.failedToAddVideo', 'Failed to add video'), 'error')
    adapter.addVideo?.(film.url, { ...film.options, place })
    return tell(t('videoLibrary.videoAddedToCanvas', 'Video added to canvas'))
  }
  async function replaceFilm(target: string, asset: BrandAssetRow): Promise<void> {
    const film = await filmToPlace(asset)
    if (!film) return tell(t('i18n.failedToReplaceVideo', 'Failed to replace video'), 'error')
    const done = adapter.replaceVideo?.(target, film.url, film.options)
    const refused = t('permissions.lockedVideoReplace', 'This video can’t be replaced')
    return tellReplaced(done, t('videoLibrary.videoReplaced', 'Video replaced'), refused)
  }

  /** False for what leads to no film. */
  function addYoutube(address: string): boolean {
    const youtubeVideoId = filmIdOf(address)
    if (!youtubeVideoId) {
      tell(t('videoLibrary.invalidYoutubeUrl', 'Invalid YouTube URL'), 'error')
      return false
    }
    const title = t('videoPanel.youtubeVideo', 'YouTube Video')
    adapter.addVideo?.('', { ...wide, youtubeVideoId, title, thumbnailUrl: youtubeStill(youtubeVideoId) })
    tell(t('videoLibrary.youtubeVideoAdded', 'YouTube video added to canvas'))
    return true
  }

  /** Fills the page behind all else. */
  const setBackground =
    adapter.canSetBackground?.() &&
    (async (asset: BrandAssetRow): Promise<void> => {
      const { url, storageKey } = await fileToPlace(asset)
      if (url) adapter.setBackground?.(url, { storageKey })
      else tell(t('i18n.failedToAddImage', 'Failed to add image'), 'error')
    })

  return { addPicture, replacePicture, replaceByDrawing, addFilm, replaceFilm, addYoutube, setBackground }
}
