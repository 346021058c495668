import { store } from '~/packages/core/files/store'
import type { FilmMedia } from '~/modules/videos/model/film'
import { resolveStorageKeys } from '~/packages/core/files/signedUrls'
import { userAssetStorageKey } from '~/packages/core/files/userAssetStorageKey'
import { getOmnarSession } from '~/packages/db/sessionStore'
import { uploadExternalAsset } from '~/shared/drawing/media/uploadExternalAsset'
import { createObservable, type Observable } from '~/shared/editor/observable'
import { findDraft, removeDraft, writeDraft } from '~/shared/editor/saving/drafts'
import { editorSessionId } from '~/shared/editor/saving/editorSessionId'
import { isForeignPicture, shownPicture } from '~/packages/core/files/shownPicture'
import { mediaTypeOf, readMedia } from './readMedia'

/** How far a file is, from 0 to 1, or that it could not be stored. */
export type UploadState = number | 'failed'

export type MediaFiles = {
  /** Files on their way, by their keys. */
  uploads: Observable<Record<string, UploadState>>
  /** How many files are being looked at before they are taken in. */
  reading: Observable<number>
  /** Files that this browser can't play; another one may. */
  unplayable: Observable<ReadonlySet<string>>
  /** Takes a file in: it plays at once, and is stored meanwhile. Nothing for what is no part of a film. */
  take: (file: File) => Promise<FilmMedia | undefined>
  /** Takes in what lies elsewhere: it plays from there while the server makes a copy. */
  borrow: (media: Omit<FilmMedia, 'storageKey'> & { source: string }) => FilmMedia
  /** Takes in what is stored already. */
  adopt: (storageKey: string, name: string, type: FilmMedia['type']) => Promise<FilmMedia>
  /** Where the browser finds a file; nothing where it is gone, or not there yet. */
  addressOf: (storageKey: string) => Promise<string | undefined>
  /** The file itself where it is here, or else its address. */
  sourceOf: (storageKey: string) => Promise<Blob | string | undefined>
  /** Goes on with what an earlier page could not finish, and looks again at what another browser could not play. */
  resume: (media: FilmMedia[]) => Promise<void>
  retry: (storageKey: string) => void
  /** For as long as the film is open; gives back how to close it. */
  open: () => () => void
}

const keptAs = 'film-media'
const atOnce = 2
const pauseAfterFailure = 4000
/** Addresses end after some days. */
const day = 24 * 3600_000

const extensions = { video: '.mp4', audio: '.mp3', image: '.jpg' }

/** Leaves a file in this browser for the film that names it, which stores it as soon as it is open. */
export async function keepForFilm(file: File): Promise<FilmMedia | undefined> {
  const type = mediaTypeOf(file)
  if (!type) return undefined
  const storageKey = userAssetStorageKey(getOmnarSession()?.user_id ?? '', file.name)
  const kept = { editorType: keptAs, session: editorSessionId(), basedOn: null, content: file as Blob }
  const address = URL.createObjectURL(file)
  try {
    const [found, hasRoom] = await Promise.all([readMedia(address, type), writeDraft(storageKey, kept)])
    if (!hasRoom) throw new Error('There is no room left in this browser')
    return { storageKey, type, name: file.name.replace(/\.\w{1,5}$/, ''), ...found }
  } finally {
    URL.revokeObjectURL(address)
  }
}

/** Whatever is asked for in one moment is one request. */
function signedTogether(opener: () => string): (key: string) => Promise<string | undefined> {
  let waiting: { keys: string[]; answer: Promise<Record<string, string>> } | undefined
  return (key) => {
    if (!waiting) {
      const keys: string[] = []
      const answer = new Promise<void>((resolve) => setTimeout(resolve)).then(() => {
        waiting = undefined
        return resolveStorageKeys(keys, 'assets', opener())
      })
      waiting = { keys, answer }
    }
    waiting.keys.push(key)
    return waiting.answer.then((addresses) => addresses[key])
  }
}

/**
 * The files of an open film: those that wait in this browser, and those that are stored. `opener` is the project or template
 * that shows them: whoever may open it sees them.
 */
export function createMediaFiles(opener: () => string, media: FilmMedia[] = []): MediaFiles {
  /** Where files come from that the server still has to copy. */
  const sources = new Map(media.flatMap(({ storageKey, source }) => (source ? [[storageKey, source] as const] : [])))
  const copying = new Set<string>()
  const uploads = createObservable<Record<string, UploadState>>({})
  const reading = createObservable(0)
  const unplayable = createObservable<ReadonlySet<string>>(new Set())
  const here = new Map<string, { file: Blob; address: string }>()
  const asked = new Map<string, { at: number; answer: Promise<string | undefined> }>()
  const queue: string[] = []
  let running = 0
  let isClosed = false

  function tell(key: string, state: UploadState | undefined): void {
    const { [key]: _, ...others } = uploads.get()
    uploads.set(state === undefined ? others : { ...others, [key]: state })
  }

  async function send(key: string): Promise<void> {
    const file = here.get(key)?.file
    if (!file) return
    try {
      await store(key, file, 'assets', (percent) => tell(key, percent / 100))
      tell(key, undefined)
      await removeDraft(key)
    } catch (error) {
      const isOffline = error instanceof TypeError
      if (!isOffline) console.warn('[videos] A file could not be stored:', error)
      tell(key, isOffline ? 0 : 'failed')
      if (isOffline && !isClosed) setTimeout(() => begin(key), pauseAfterFailure)
    }
  }

  function next(): void {
    const key = running < atOnce ? queue.shift() : undefined
    if (!key) return
    running++
    void send(key).finally(() => {
      running--
      next()
    })
  }

  function begin(key: string): void {
    if (queue.includes(key)) return
    tell(key, 0)
    queue.push(key)
    next()
  }

  function hold(key: string, file: Blob): string {
    const address = URL.createObjectURL(file)
    here.set(key, { file, address })
    return address
  }

  async function read(key: string, address: string, type: FilmMedia['type']): Promise<Partial<FilmMedia>> {
    reading.set(reading.get() + 1)
    try {
      const found = await readMedia(address, type)
      const others = [...unplayable.get()].filter((one) => one !== key)
      unplayable.set(new Set(found.isUnplayable ? [...others, key] : others))
      return found
    } finally {
      reading.set(reading.get() - 1)
    }
  }

  const signed = signedTogether(opener)

  async function copy(storageKey: string, source: string): Promise<void> {
    sources.set(storageKey, source)
    copying.add(storageKey)
    tell(storageKey, 0)
    const preset = { presetStorageKey: storageKey }
    const copied = await uploadExternalAsset(source, '', storageKey, preset).catch(() => null)
    tell(storageKey, copied ? undefined : 'failed')
    copying.delete(storageKey)
    if (copied) asked.delete(storageKey)
  }

  function addressOf(key: string): Promise<string | undefined> {
    const known = here.get(key)
    if (known) return Promise.resolve(known.address)
    const source = sources.get(key)
    if (source && copying.has(key)) return Promise.resolve(source)
    const before = asked.get(key)
    if (before && Date.now() - before.at < day) return before.answer
    const answer = signed(key).then((address) => address ?? source)
    asked.set(key, { at: Date.now(), answer })
    // Colleagues may still be sending it.
    void answer.then((address) => address ?? asked.delete(key))
    return answer
  }

  return {
    uploads,
    reading,
    unplayable,
    addressOf,
    sourceOf: async (key) => here.get(key)?.file ?? addressOf(key),
    borrow({ source, ...media }) {
      const name = `${media.name}${extensions[media.type]}`
      const storageKey = userAssetStorageKey(getOmnarSession()?.user_id ?? '', name)
      void copy(storageKey, source)
      return { ...media, storageKey, source }
    },
    async adopt(storageKey, name, type) {
      const found = await read(storageKey, (await addressOf(storageKey)) ?? '', type)
      return { storageKey, type, name: name.replace(/\.\w{1,5}$/, ''), ...found }
    },
    async take(given) {
      const file = (isForeignPicture(given) && (await shownPicture(given))) || given
      const type = mediaTypeOf(file)
      if (!type) return undefined
      const storageKey = userAssetStorageKey(getOmnarSession()?.user_id ?? '', file.name)
      const address = hold(storageKey, file)
      // A page that is closed before the end leaves the file to the next one.
      const kept = { editorType: keptAs, session: editorSessionId(), basedOn: null, content: file as Blob }
      const [found] = await Promise.all([read(storageKey, address, type), writeDraft(storageKey, kept)])
      begin(storageKey)
      return { storageKey, type, name: file.name.replace(/\.\w{1,5}$/, ''), ...found }
    },
    async resume(media) {
      const own = `${getOmnarSession()?.user_id}/`
      for (const key of new Set(media.map(({ storageKey }) => storageKey))) {
        if (!key.startsWith(own) || here.has(key)) continue
        const draft = await findDraft<Blob>(key)
        if (draft?.editorType !== keptAs || here.has(key)) continue
        hold(key, draft.content)
        asked.delete(key)
        begin(key)
      }
      for (const { storageKey, source } of media)
        if (source && !copying.has(storageKey) && !(await signed(storageKey))) void copy(storageKey, source)
      for (const { storageKey, type, isUnplayable } of media)
        if (isUnplayable) await read(storageKey, (await addressOf(storageKey)) ?? '', type)
    },
    retry: (key) => {
      void (sources.has(key) ? copy(key, sources.get(key) ?? '') : begin(key))
    },
    open() {
      isClosed = false
      return () => {
        isClosed = true
        for (const { address } of here.values()) URL.revokeObjectURL(address)
      }
    },
  }
}
