import { visitorHeaders, visitorToken } from '~/packages/core/identity/callAsVisitor'
import { createTimedCache } from '~/packages/core/files/timedCache'
import { translations } from '~/packages/core/translations'
import { normalizeBackendError } from '~/packages/db/backendError'
import { backendAddress } from '~/packages/db/backendSettings'
import { refusalWords } from '~/packages/db/refusalWords'
import { localText, readJson } from '~/packages/db/textStore'
import { createObservable } from '~/shared/editor/observable'
import { saveBlobToDevice } from '~/shared/files/saveBlobToDevice'
import { showToast } from '~/shared/ui/showToast'
import { addEntry } from '~/modules/events/guest/openedEvent'
import { type Guest, readGuest, rememberGuest } from '~/modules/events/services/guest'

/** What a guest wants to add. */
export type NewPhoto = {
  file: File
  poster?: Blob
  width?: number
  height?: number
  caption?: string
  mayShow?: boolean
}

type Noted = {
  id: string
  event: string
  fileName: string
  width: number
  height: number
  caption: string
  mayShow: boolean
}

/** On its way, or waiting for a connection. */
export type WaitingPhoto = Noted & { address: string; progress: number }

const listKey = 'zorvex:event-photos'
/** Long enough for the way home from any event. */
const files = createTimedCache<Blob>('zorvex-event-photos', 14 * 24 * 3_600_000)

export const waitingPhotos = createObservable<WaitingPhoto[]>([])

/** When this guest's first photo has arrived. */
export const firstPhotoAt = createObservable<number | undefined>(undefined)

/** When the last one arrived that the host looks at first. */
export const heldBackAt = createObservable<number | undefined>(undefined)

const note = () =>
  localText.set(
    listKey,
    JSON.stringify(waitingPhotos.get().map(({ address: _address, progress: _progress, ...noted }) => noted)),
  )

function change(id: string, changed: Partial<WaitingPhoto>): void {
  waitingPhotos.set(waitingPhotos.get().map((photo) => (photo.id === id ? { ...photo, ...changed } : photo)))
}

function forget({ id, address }: WaitingPhoto): void {
  waitingPhotos.set(waitingPhotos.get().filter((photo) => photo.id !== id))
  note()
  void files.write(new Map([id, `${id} poster`].map((key) => [key, new Blob()])))
  // The wall may show it until its own address is there.
  setTimeout(() => URL.revokeObjectURL(address), 10_000)
}

let hasReadKept = false

/** What an earlier page could not send is on its way again. */
async function readKept(): Promise<void> {
  if (hasReadKept) return
  hasReadKept = true
  void files.purge()
  const noted = readJson<Noted[]>(localText.get(listKey)) ?? []
  if (noted.length === 0) return
  const kept = await files.read(noted.flatMap(({ id }) => [id, `${id} poster`]))
  const back = noted.flatMap((photo) => {
    const blob = kept.get(`${photo.id} poster`) ?? kept.get(photo.id)
    return kept.get(photo.id)?.size ? [{ ...photo, address: URL.createObjectURL(blob!), progress: 0 }] : []
  })
  const known = new Set(waitingPhotos.get().map(({ id }) => id))
  waitingPhotos.set([...waitingPhotos.get(), ...back.filter(({ id }) => !known.has(id))])
}

/** Keeps photos in this browser and sends them as soon as there is a connection. */
export async function addPhotos(event: string, photos: NewPhoto[]): Promise<void> {
  const added = photos.map(({ file, poster, width = 4, height = 3, caption = '', mayShow = false }) => ({
    photo: {
      id: crypto.randomUUID(),
      event,
      fileName: file.name,
      width,
      height,
      caption,
      mayShow,
      address: URL.createObjectURL(poster ?? file),
      progress: 0,
    },
    blobs: poster ? [file, poster] : [file],
  }))
  await readKept()
  await files.write(
    new Map(added.flatMap(({ photo, blobs }) => blobs.map((blob, at) => [photo.id + (at ? ' poster' : ''), blob]))),
  )
  for (const { photo, blobs } of added) held.set(photo.id, blobs)
  waitingPhotos.set([...added.map(({ photo }) => photo), ...waitingPhotos.get()])
  note()
  void sendPhotos()
}

/** Where the browser keeps nothing, as in a private window, they live as long as the page. */
const held = new Map<string, Blob[]>()

async function contentOf({ id }: WaitingPhoto): Promise<Blob[]> {
  const own = held.get(id)
  if (own) return own
  const kept = await files.read([id, `${id} poster`])
  return [id, `${id} poster`].flatMap((key) => {
    const blob = kept.get(key)
    return blob?.size ? [blob] : []
  })
}

/** Comes when it is used: it brings more with it than the whole page needs. */
export const loadUpload = () => import('~/packages/core/files/uploadWithProgress')

type Taken = { is_waiting: boolean; is_first?: boolean }

async function send(photo: WaitingPhoto, [file, poster]: Blob[]): Promise<Taken> {
  const { key: guest, name } = readGuest()
  const form = new FormData()
  const fields = { id: photo.id, guest, name, caption: photo.caption }
  for (const [key, value] of Object.entries(fields)) form.set(key, value)
  if (photo.mayShow) form.set('may_show', 'yes')
  form.set('file', file!, photo.fileName)
  if (poster) form.set('poster', poster, 'poster.jpg')
  // The browser itself says where the parts of a form begin.
  const { 'Content-Type': _type, ...headers } = visitorHeaders(await visitorToken())
  const address = `${backendAddress}/functions/v1/event-guest?${new URLSearchParams({ link: photo.event })}`
  const onProgress = (percent: number) => change(photo.id, { progress: percent / 100 })
  const { uploadWithProgress } = await loadUpload()
  const { status, body } = await uploadWithProgress(address, 'POST', form, headers, { onProgress })
  const said: object = readJson<object>(body) ?? {}
  if (status >= 400) throw normalizeBackendError({ ...said, status })
  return said as Taken
}

/** For good: another try would be refused, too. */
const isRefused = (status: number | undefined) =>
  status !== undefined && status >= 400 && status < 500 && status !== 429 && status !== 408

async function tellRefusal(photo: WaitingPhoto, file: Blob | undefined, words: string): Promise<void> {
  showToast({
    kind: 'error',
    isBackground: true,
    title: translations.t('social:notAdded', 'A photo was not added'),
    text: (await refusalWords.translate?.(words).catch(() => words)) ?? words,
    ...(file && {
      action: {
        label: translations.t('social:keepIt', 'Save it on this device'),
        onClick: () => void saveBlobToDevice(file, photo.fileName),
      },
    }),
  })
}

/** Says who adds photos to a host who asks for it. Answers false where that has to wait for a connection. */
export async function tellHost(link: string, id: string, { name, email = '' }: Pick<Guest, 'name' | 'email'>) {
  try {
    await addEntry({ link }, id, { kind: 'guest', name, email })
    return true
  } catch (error) {
    if (isRefused(normalizeBackendError(error).status)) throw error
    return false
  }
}

/** Hosts hear who adds photos before the first one arrives. */
async function tellHosts(): Promise<boolean> {
  const guest = readGuest()
  for (const link of guest.untoldLinks ?? []) {
    // What a host refuses is not asked again. The photos say themselves what is wrong.
    // oxlint-disable-next-line no-await-in-loop -- a phone has one narrow line
    if (!(await tellHost(link, crypto.randomUUID(), guest).catch(() => true))) return false
    rememberGuest({ untoldLinks: (readGuest().untoldLinks ?? []).filter((untold) => untold !== link) })
  }
  return true
}

const nextTry = 15_000
let isSending = false
let timer: ReturnType<typeof setTimeout> | undefined

/** Sends what waits, one after the other. Without a connection it tries again, until all are there. */
export async function sendPhotos(): Promise<void> {
  if (isSending) return
  isSending = true
  clearTimeout(timer)
  try {
    await readKept()
    if (!(await tellHosts())) {
      timer = setTimeout(() => void sendPhotos(), nextTry)
      return
    }
    for (let photo = waitingPhotos.get().at(-1); photo; photo = waitingPhotos.get().at(-1)) {
      // oxlint-disable-next-line no-await-in-loop -- a phone has one narrow line
      const content = await contentOf(photo)
      if (content.length === 0) {
        forget(photo)
        continue
      }
      try {
        // oxlint-disable-next-line no-await-in-loop
        const { is_first, is_waiting } = await send(photo, content)
        if (is_first) firstPhotoAt.set(Date.now())
        if (is_waiting) heldBackAt.set(Date.now())
      } catch (error) {
        const { status, message } = normalizeBackendError(error)
        change(photo.id, { progress: 0 })
        if (!isRefused(status)) {
          timer = setTimeout(() => void sendPhotos(), nextTry)
          return
        }
        void tellRefusal(photo, content[0], message)
      }
      held.delete(photo.id)
      forget(photo)
    }
  } finally {
    isSending = false
  }
}
