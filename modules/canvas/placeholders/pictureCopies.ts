import type { FilledMedia } from '~/shared/editor/placeholders/fillElement'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { translations } from '~/packages/core/translations'
import { callFunction } from '~/packages/db/callFunction'
import { errorMessageOf } from '~/packages/db/backendError'
import { filmIdOf } from '~/shared/builder/films'
import { assetTracker } from '~/shared/drawing/media/assetTracker'
import { type UploadedMedia, uploadToAssetsBucket } from '~/shared/drawing/media/uploadMedia'
import { probeVideoFromUrl } from '~/shared/drawing/media/probeVideo'
import { createObservable } from '~/shared/editor/observable'
import { isWebPageLink } from '~/shared/merging/valueShapes'

type Copy = FilledMedia & {
  mimeType?: string
  size?: number
  madeAt?: number
  still?: UploadedMedia
  problem?: string
  isLost?: boolean
}

const atOnce = 4
/** The backend removes copies that no design has taken after a week. */
const longestUse = 24 * 3600 * 1000

const unlisted = () => translations.t('editor:picture.notStored', 'The image could not be saved')

/**
 * Copies of what a table names on other sites, each made once: the preview shows them, and the designs take them. So an
 * address that leads to no picture is known before anything is made.
 */
export function createPictureCopies(userId: string) {
  const copies = createObservable<ReadonlyMap<string, Copy>>(new Map())
  const making = new Map<string, Promise<void>>()
  const waiting: { address: string; done: () => void }[] = []
  let busy = 0

  function keep(address: string, copy: Copy): void {
    copies.set(new Map(copies.get()).set(address, copy))
  }

  async function make(address: string): Promise<void> {
    const { t } = translations
    const isPage = t('editor:variations.webPage', 'This address leads to a web page, not to an image')
    if (filmIdOf(address) || address.startsWith('data:')) return keep(address, { url: address })
    if (isWebPageLink(address)) return keep(address, { url: '', problem: isPage })
    const url = /^https?:\/\//i.test(address) ? address : `https://${address.replace(/^\/\//, '')}`
    const name = URL.parse(url)?.pathname.split('/').at(-1) || 'picture'
    const storageKey = userAssetStorageKey(userId, name)
    try {
      const asked = { url, bucket: 'assets', storage_key: storageKey, is_preview: true } as const
      const { signed_url, content_type: mimeType, size } = await callFunction('upload-from-url', asked)
      keep(address, { url: signed_url, storageKey, mimeType, size, madeAt: Date.now() })
    } catch (error) {
      const said = errorMessageOf(error)
      const leadsToPage = said === 'This file is not an image, video or sound'
      keep(address, { url: '', problem: leadsToPage ? isPage : said, isLost: !leadsToPage })
    }
  }

  async function work(): Promise<void> {
    if (busy >= atOnce) return
    busy++
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      // oxlint-disable-next-line no-await-in-loop -- four sites at once are enough
      await make(next.address)
      next.done()
    }
    busy--
  }

  const isOld = (address: string) => Date.now() - (copies.get().get(address)?.madeAt ?? Infinity) > longestUse

  /** Copies what is not there yet; what is wanted now comes before what was asked for earlier. */
  function fetch(addresses: string[], isUrgent = false): Promise<unknown> {
    return Promise.all(
      addresses.map((address) => {
        const known = isOld(address) ? undefined : making.get(address)
        const place = waiting.findIndex((one) => one.address === address)
        if (isUrgent && place > 0) waiting.unshift(...waiting.splice(place, 1))
        if (known) return known
        const made = new Promise<void>((done) => waiting[isUrgent ? 'unshift' : 'push']({ address, done }))
        making.set(address, made)
        void work()
        return made
      }),
    )
  }

  return {
    copies,
    fetch,
    /** Tries those again that could not be had, as without a connection. */
    again(): void {
      const failed = [...copies.get()].flatMap(([address, { isLost }]) => (isLost ? address : []))
      copies.set(new Map([...copies.get()].filter(([address]) => !failed.includes(address))))
      for (const address of failed) making.delete(address)
      void fetch(failed)
    },
    /** Films that a design takes show a still until they are played. */
    async addStills(addresses: string[]): Promise<void> {
      for (const address of addresses) {
        const copy = copies.get().get(address)
        if (!copy?.mimeType?.startsWith('video/') || copy.still) continue
        // oxlint-disable-next-line no-await-in-loop -- a browser reads one film well
        const { frame, duration } = await probeVideoFromUrl(copy.url, { withFrame: true })
        const file = frame && new File([frame], 'still.jpg', { type: frame.type })
        // oxlint-disable-next-line no-await-in-loop
        const still = file && (await uploadToAssetsBucket(file, userId))
        if (still) keep(address, { ...copy, duration, still })
      }
    },
    /** An empty frame until the copy is there, and where none can be made. */
    mediaAt(address: string): FilledMedia {
      const { url = '', storageKey, still, duration } = copies.get().get(address) ?? {}
      return { url, storageKey, still, duration }
    },
    /** Lists those that a design took among the files of the workspace: only then its people see them, and they stay. */
    async list(addresses: Iterable<string>, workspaceId: string, designId: string): Promise<void> {
      const taken = [...new Set(addresses)].flatMap((address) => {
        const { storageKey, url = '', mimeType = '', size = 0, still } = copies.get().get(address) ?? {}
        const name = URL.parse(address)?.pathname.split('/').at(-1) || 'picture'
        const place = { userId, workspaceId, designId }
        const file = storageKey ? { name, url, storageKey, mimeType, size, ...place } : []
        return still ? [file, { name: `${name}.jpg`, ...still, ...place }].flat() : file
      })
      for (const file of taken) {
        // oxlint-disable-next-line no-await-in-loop
        if (!(await assetTracker(file))) throw new Error(unlisted())
      }
    },
  }
}

export type PictureCopies = ReturnType<typeof createPictureCopies>
