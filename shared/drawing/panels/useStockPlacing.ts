/*
 * Brings a stock photo or film onto the page by copying it into storage first, getting a signed
 * URL for the copy, and then handing URL and storage key to the editor adapter. Photos, and films
 * that have to be copied, run inside `follow`, which keeps their id in `busy` meanwhile and turns
 * a failure into a toast. Two kinds of film placing skip the copy and pass the provider's address
 * on directly. Everything on the page goes through the adapter, so the state held here is only the
 * set of ids on their way.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { uploadExternalAsset } from '~/shared/drawing/media/uploadExternalAsset'
import { signedUrlsOf } from '~/packages/core/files/signedUrls'
import { useUserId } from '~/packages/core/identity/useUserId'
import { showToast } from '~/shared/ui/showToast'
import { type StockPhoto, type StockVideo, videoFile } from './stockData'

/** Photos of other sources say what their copy is called. */
type PlacedPhoto = StockPhoto & { fileName?: string }
type Surroundings = { workspaceId?: string; designId?: string }

/** Copies stock pictures and films into the workspace, then places them. Several can be on their way at once. */
export function useStockPlacing(surroundings: Surroundings) {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const userId = useUserId()
  const [busy, setBusy] = useState<ReadonlySet<number>>(new Set())
  const tell = (title: string, kind: 'error' | 'info' = 'error') => showToast({ kind, title })

  // Resolves only with both key and URL. An upload that returns nothing, or a key for which no URL
  // comes back, throws, and `follow` turns that into the message of the calling action.
  async function copy(address: string, name: string): Promise<{ storageKey: string; url: string }> {
    const stored = await uploadExternalAsset(address, userId, name, surroundings)
    const url = stored && (await signedUrlsOf([stored.storageKey])).urls[stored.storageKey]
    if (!stored || !url) throw new Error(`${name} could not be copied`)
    return { storageKey: stored.storageKey, url }
  }

  /** The tile shows that something is on its way, and a failure leaves the page as it was. */
  async function follow(id: number, failure: string, work: () => Promise<void>): Promise<void> {
    // Built from the latest set, as several runs overlap: with 5 and 7 on their way, the end of 5
    // leaves 7. It has to be a new set, since React skips the render when it gets the same object
    // back.
    setBusy((now) => new Set(now).add(id))
    // The rejection ends here, so the id is cleared below after a failure too. The returned
    // promise therefore resolves either way and tells a caller nothing about success.
    await work().catch((error: unknown) => {
      console.warn('Stock media could not be placed:', error)
      tell(failure)
    })
    setBusy((now) => new Set([...now].filter((other) => other !== id)))
  }

  // An empty `alt` also falls back to the photographer, which `??` would not do.
  const nameOf = ({ alt, photographer }: StockPhoto) =>
    alt || t('stock.by', 'Photo by {{name}}', { name: photographer })
  // A photo with id 12 and no name of its own is stored as `pexels-12.jpg`. The larger rendition
  // is taken where there is one.
  const copyPhoto = ({ id, src, fileName = `pexels-${id}.jpg` }: PlacedPhoto) =>
    copy(src.large2x ?? src.large, fileName)

  // The default for `place` is worked out at the moment of the call, before the copy starts, so
  // what happens in the editor during the upload does not change it.
  function addStockPhoto(photo: PlacedPhoto, place = adapter.placeNow?.()): Promise<void> {
    return follow(photo.id, t('i18n.failedToAddImage', 'Failed to add image'), async () => {
      const { url, storageKey } = await copyPhoto(photo)
      const { width, height } = photo
      adapter.addImage(url, nameOf(photo), { width, height, storageKey, insertAsNew: true, place })
    })
  }

  function replaceWithStockPhoto(photo: PlacedPhoto, target: string): Promise<void> {
    return follow(photo.id, t('i18n.failedToReplaceImage', 'Failed to replace image'), async () => {
      const { url, storageKey } = await copyPhoto(photo)
      const done = adapter.replaceImage(target, url, nameOf(photo), { storageKey })
      // `undefined` and `true` both count as done. A text is shown as the reason for the refusal,
      // and `false` gets the general sentence instead.
      if (done === undefined || done === true) return
      tell(done || t('permissions.lockedImageReplace', "This image can't be replaced"), 'info')
    })
  }

  /** Fills the page behind all else. */
  const setStockBackground =
    adapter.canSetBackground?.() &&
    ((photo: StockPhoto): Promise<void> =>
      follow(photo.id, t('i18n.failedToAddImage', 'Failed to add image'), async () => {
        // `setStockBackground` is a function only if `canSetBackground` agreed during the render;
        // otherwise it is a falsy value, so callers have to test it first.
        const { url, storageKey } = await copyPhoto(photo)
        adapter.setBackground?.(url, { storageKey })
      }))

  async function copyVideo(video: StockVideo, link: string) {
    // Both copies run side by side, and if either fails the whole step fails, so no film is placed
    // without its still.
    const [film, still] = await Promise.all([
      copy(link, `pexels-video-${video.id}.mp4`),
      copy(video.image, `pexels-video-${video.id}.jpg`),
    ])
    const { width, height, duration } = video
    const poster = { thumbnailUrl: still.url, thumbnailStorageKey: still.storageKey }
    return { url: film.url, options: { storageKey: film.storageKey, ...poster, width, height, duration } }
  }

  /** Beside what is there, or in the place of the chosen film. */
  async function placeStockVideo(video: StockVideo, target?: string, place = adapter.placeNow?.()): Promise<void> {
    // Here the address of the film itself is handed over. Nothing is copied, so `busy` stays as it
    // is.
    if (adapter.linksFilms && video.url) {
      const title = t('stock.video', 'Video by {{name}}', { name: video.user?.name ?? '' })
      return adapter.addVideo?.(video.url, { title })
    }
    const link = videoFile(video)
    // Checked before `follow`, so a film without a usable file gives a message and is never marked
    // as busy.
    if (!link) return tell(t('i18n.videoNotAvailable', 'Video not available'))
    if (adapter.hasPublicFilms) return adapter.addVideo?.(link, { width: video.width, height: video.height, place })
    const failure =
      target === undefined
        ? t('i18n.failedToAddVideo', 'Failed to add video')
        : t('i18n.failedToReplaceVideo', 'Failed to replace video')
    await follow(video.id, failure, async () => {
      const { url, options } = await copyVideo(video, link)
      if (target === undefined) adapter.addVideo?.(url, { ...options, place })
      else {
        // The answer is read as for photos: silence or `true` is success, anything else is told to
        // the user.
        const done = adapter.replaceVideo?.(target, url, options)
        if (done === undefined || done === true) return
        tell(done || t('permissions.lockedVideoReplace', 'This video can’t be replaced'), 'info')
      }
    })
  }
  return { busy, addStockPhoto, replaceWithStockPhoto, setStockBackground, placeStockVideo }
}
