/*
 * Catches files on their way out of the page, by clicks, window.open, changes of location and
 * links clicked by scripts, and has the phone write them. All of these go through take, which
 * answers at once whether it has taken over and does the fetching and saving afterwards. Later
 * trouble can therefore only be told through window.__cap_dl_failed. Page code that holds the
 * contents already calls savePayload as window.__cap_dl_save, and gets the result back.
 */
import { interceptLocation, linkOf } from './leading'
import { isNative, plugins } from './shell'

type GuardWindow = Window & { __cap_dl_guard_installed?: boolean }
type SaveResult = Awaited<ReturnType<NonNullable<Window['__cap_dl_save']>>>

const endings: Record<string, string> = {
  'application/pdf': 'pdf',
  'image/png': 'png',
  'image/jpeg': 'jpg',
  'image/svg+xml': 'svg',
  'text/html': 'html',
  'text/plain': 'txt',
  'application/json': 'json',
  'application/zip': 'zip',
  'video/mp4': 'mp4',
  'audio/mpeg': 'mp3',
  'application/octet-stream': 'bin',
}

/** The page made it, and no server has it. */
const isMade = (address: string) => /^(blob|data):/.test(address)

/**
 * Each refused character becomes one underscore, so a slash in a name cannot lead into another
 * folder.
 */
export function safeName(name: string): string {
  // oxlint-disable-next-line no-control-regex -- phones refuse these in names
  const safe = name.replace(/[/\\:*?"<>|\u0000-\u001f]/g, '_')
  return safe === '' || safe === '_' ? 'download' : safe
}

/**
 * A data address has no path, so its name comes from the media type. For other addresses it is the
 * last part of the path, without the query; a path that ends in a slash gives an empty part and so
 * the fallback.
 */
export function nameOf(address: string): string {
  if (address.startsWith('data:')) {
    const ending = endings[/^data:([^;,]*)/.exec(address)?.[1] ?? '']
    return ending ? `download.${ending}` : 'download'
  }
  try {
    return new URL(address, location.href).pathname.split('/').pop() || 'download'
  } catch {
    return 'download'
  }
}

/** In pieces: a whole film would be too many arguments. */
function toBase64(bytes: Uint8Array): string {
  let text = ''
  for (let start = 0; start < bytes.length; start += 8192) {
    text += String.fromCharCode(...bytes.subarray(start, start + 8192))
  }
  // Encoded once, over the joined text. 8192 is no multiple of three, so pieces encoded one by one
  // would carry padding in the middle.
  return btoa(text)
}

const messageOf = (error: unknown) =>
  typeof error === 'object' && error !== null && 'message' in error ? String(error.message) : String(error)

/**
 * Writes first and shares afterwards, so ok says only that the file was written. Where sharing
 * fails, ok stays true and shareError holds the reason.
 */
async function saveAndShare(bytes: Uint8Array, name: string): Promise<SaveResult> {
  const { Filesystem, Share } = plugins()
  if (!Filesystem) {
    console.warn('[dl-guard] Filesystem plugin missing')
    return { ok: false, error: 'no-filesystem' }
  }
  const path = safeName(name)
  let uri: string
  try {
    uri = (await Filesystem.writeFile({ path, data: toBase64(bytes), directory: 'CACHE', recursive: true })).uri
  } catch (error) {
    console.warn('[dl-guard] save failed', error)
    return { ok: false, error: messageOf(error) }
  }
  if (!Share) return { ok: true, uri }
  try {
    await Share.share({ title: path, url: uri, dialogTitle: window.__cap_share_title?.('save') ?? 'Save or share' })
    return { ok: true, uri }
  } catch (error) {
    const shareError = messageOf(error)
    // Closing the share sheet arrives as an error too, and only its message tells it apart: "Share
    // canceled" becomes cancelled and not shareError, so take reports no failure.
    return /cancel/i.test(shareError) ? { ok: true, uri, cancelled: true } : { ok: true, uri, shareError }
  }
}

async function fetchBytes(address: string): Promise<Uint8Array> {
  const answer = await fetch(address)
  // fetch also resolves for an answer such as 404, whose error page would otherwise be saved under
  // the name of the file.
  if (!answer.ok) throw new Error(`The file was answered with ${answer.status}`)
  return new Uint8Array(await answer.arrayBuffer())
}

/**
 * A string is an address to fetch, not the contents. A failed fetch rejects the promise, while a
 * failed write comes back as ok: false, so callers have to expect both.
 */
async function savePayload(payload: unknown, name: string): Promise<SaveResult> {
  if (!payload) return { ok: false, error: 'no-payload' }
  // Comes before the buffer and is passed on as it is, since a view may cover only a part of its
  // buffer.
  if (payload instanceof Uint8Array) return saveAndShare(payload, name)
  if (payload instanceof ArrayBuffer) return saveAndShare(new Uint8Array(payload), name)
  if (payload instanceof Blob) return saveAndShare(new Uint8Array(await payload.arrayBuffer()), name)
  if (typeof payload === 'string') return saveAndShare(await fetchBytes(payload), name)
  return { ok: false, error: 'unsupported-payload' }
}

/** Begins to save what an address holds. False where the phone lends no place for files: the web view then does what it can. */
function take(address: string, name: string): boolean {
  if (!plugins().Filesystem) {
    console.warn('[dl-guard] Filesystem plugin missing; skipping')
    return false
  }
  void fetchBytes(address)
    .then(async (bytes) => {
      const saved = await saveAndShare(bytes, name)
      // A file that nobody could be sent or keep lies where the person never finds it.
      if (!saved.ok || saved.shareError) window.__cap_dl_failed?.(safeName(name))
    })
    .catch((error: unknown) => {
      console.warn('[dl-guard] handle failed', error)
      window.__cap_dl_failed?.(safeName(name))
    })
  return true
}

/**
 * A bare download attribute gives an empty link.download, and then the address supplies the name.
 */
const takeLink = (link: HTMLAnchorElement) =>
  (link.hasAttribute('download') || isMade(link.href)) && take(link.href, link.download || nameOf(link.href))

/** A web view downloads nothing by itself: files go to the phone, which asks where to keep them or whom to send them. */
export function saveDownloads(): void {
  const guard: GuardWindow = window
  // A second run would wrap window.open and click once more around the first wrappers.
  if (!isNative() || guard.__cap_dl_guard_installed) return
  guard.__cap_dl_guard_installed = true
  window.__cap_dl_save = savePayload

  document.addEventListener(
    'click',
    (event) => {
      const link = linkOf(event)
      // The event is stopped only once take has taken over. In all other cases the click goes on
      // as usual.
      if (!link || !takeLink(link)) return
      event.preventDefault()
      event.stopPropagation()
    },
    true,
  )

  // guard.ts runs guardNavigation earlier, so this is normally its window.open, and addresses that
  // are not taken still pass its check.
  const open = window.open.bind(window)
  window.open = (url, ...more) => {
    const address = String(url ?? '')
    return isMade(address) && take(address, nameOf(address)) ? null : open(url, ...more)
  }

  interceptLocation((address, go) => {
    if (!isMade(address) || !take(address, nameOf(address))) go(address)
  })

  // Scripts click links that stand in no document.
  const { click } = HTMLAnchorElement.prototype
  // A link that is taken fires no click event at all, so the listener above does not save the same
  // file again.
  HTMLAnchorElement.prototype.click = function clickLink() {
    if (!this.href || !takeLink(this)) click.call(this)
  }
}
