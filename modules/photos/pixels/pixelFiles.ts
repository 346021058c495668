import { computeFileChecksum } from '~/modules/files/services/upload/checksum'
import { backendClient } from '~/packages/db/backendClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { findDraft, removeDraft, writeDraft } from '~/shared/editor/saving/drafts'
import { editorSessionId } from '~/shared/editor/saving/editorSessionId'

const bucket = 'photo-layers'
const folder = `/storage/v1/object/public/${bucket}/`

/** Packed pixels that this page has made and not stored yet, by their address to be. */
const unsent = new Map<string, Blob | Promise<Blob>>()
/** Of those, what lies in the browser for a page that is closed before. */
const kept = new Set<string>()
/** Of those, what has arrived there. */
const held = new Set<string>()
/** What lay in the place of pixels that are still being packed. */
const replaced = new Map<string, string | undefined>()

/** Large pictures have a small copy beside them, so that a photo of many opens quickly. Their names say so. */
const manyPixels = 8_000_000
export const smallWidth = 1600

export const smallCopyOf = (address: string): string | undefined =>
  address.startsWith(folder) && /\.large\.\w+$/.test(address) ? address.replace(/large\.\w+$/, 'small') : undefined

const extensionOf = ({ type }: Blob) => (/jpe?g/.test(type) ? 'jpg' : type.includes('webp') ? 'webp' : 'png')

/**
 * Gives pixels their address for good: it names them by what they show, so a file never changes, and copies and versions of a
 * photo share it safely. They are stored with the next save.
 */
export async function keepPixels(
  pixels: Blob,
  workspaceId: string,
  size?: { width: number; height: number },
): Promise<string> {
  const name = await computeFileChecksum(new File([pixels], 'pixels', { type: pixels.type }))
  const isLarge = size && size.width > smallWidth && size.width * size.height > manyPixels
  const address = `${folder}${workspaceId}/photo-layers/${name}.${isLarge ? 'large.' : ''}${extensionOf(pixels)}`
  unsent.set(address, pixels)
  return address
}

/**
 * The same for pixels that are still being packed, in the place of others. Nothing is known of them yet, so that their name says
 * nothing either.
 */
export function promisePixels(pixels: Promise<Blob>, workspaceId: string, before?: string): string {
  const address = `${folder}${workspaceId}/photo-layers/${crypto.randomUUID()}.png`
  replaced.set(address, before)
  unsent.set(address, pixels)
  // Whoever needs them hears of a failure.
  pixels.then(
    (packed) => unsent.get(address) === pixels && unsent.set(address, packed),
    (error: unknown) => console.warn('What was painted could not be packed:', error),
  )
  return address
}

/** Lets unsent pixels outlive the page. */
export async function holdPixels(addresses: string[]): Promise<void> {
  for (const address of addresses) {
    const waiting = unsent.get(address)
    if (!waiting || kept.has(address)) continue
    kept.add(address)
    const content = await Promise.resolve(waiting).catch(() => undefined)
    if (!content) continue
    const draft = { editorType: 'photo-pixels', session: editorSessionId(), basedOn: null, content }
    if (!(await writeDraft(address, draft))) continue
    held.add(address)
    replaced.delete(address)
  }
}

/** Of pixels and those that they took the place of: the newest that a page finds that opens after this one was closed. */
export function lastingPixels(address: string): string | undefined {
  let lasting: string | undefined = address
  while (lasting && unsent.has(lasting) && !held.has(lasting) && replaced.has(lasting)) lasting = replaced.get(lasting)
  return lasting
}

async function unsentPixels(address: string): Promise<Blob | undefined> {
  const here = await unsent.get(address)
  if (here || !address.startsWith(folder)) return here
  const draft = await findDraft<Blob>(address)
  return draft?.editorType === 'photo-pixels' ? draft.content : undefined
}

/** Packed pixels, wherever they lie just now. */
export async function readPixels(address: string): Promise<Blob> {
  const here = await unsentPixels(address)
  if (here) return here
  const answer = await fetch(resolveMediaSrc(address))
  if (!answer.ok) throw new Error(`The pixels could not be read (${answer.status})`)
  return answer.blob()
}

/** Whether pixels lie there already, since somebody has stored the same before. Strokes never are the same. */
async function isStored(path: string): Promise<boolean> {
  const at = path.lastIndexOf('/')
  const name = path.slice(at + 1)
  if (!/^[\da-f]{64}\./.test(name)) return false
  const { data } = await backendClient.storage.from(bucket).list(path.slice(0, at), { search: name, limit: 1 })
  return data?.some((file) => file.name === name) ?? false
}

/** Sends a file to its address. */
export async function sendPixels(address: string, pixels: Blob): Promise<boolean> {
  const path = address.slice(folder.length)
  if (await isStored(path)) return true
  const { error } = await backendClient.storage
    .from(bucket)
    .upload(path, pixels, { contentType: pixels.type || 'image/png' })
  // Guests can't ask what lies there, and the words of a refusal are in their language.
  if (!error || error.statusCode === '409') return true
  console.warn('[photoSave] Storage upload failed:', error)
  return false
}

const sending = new Map<string, Promise<string | null>>()

/** A browser sends no more files at once, and beginning with many holds the page up. */
const lanes = Array.from({ length: 6 }, () => Promise.resolve())
let lastLane = 0

function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  lastLane = (lastLane + 1) % lanes.length
  const turn = (lanes[lastLane] ?? Promise.resolve()).then(work)
  lanes[lastLane] = turn.then(
    () => undefined,
    () => undefined,
  )
  return turn
}

/** Stores pixels under their address, once for all layers that show them; null where that failed. */
export function uploadLayerPixels(pixels: Blob, address: string): Promise<string | null> {
  const known = sending.get(address)
  if (known) return known
  const send = async () => {
    if (!(await sendPixels(address, pixels))) return null
    unsent.delete(address)
    replaced.delete(address)
    held.delete(address)
    if (kept.delete(address) || (await findDraft(address))) await removeDraft(address)
    return address
  }
  const work = inTurn(send).finally(() => sending.delete(address))
  sending.set(address, work)
  return work
}

/** Pixels under an address of ours that wait to be stored. */
export const waitingPixels = unsentPixels
export const isPixelFile = (address: string): boolean => address.startsWith(folder)
