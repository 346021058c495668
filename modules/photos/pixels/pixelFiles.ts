import { computeFileChecksum } from '~/modules/files/services/upload/checksum'
import { backendClient } from '~/packages/db/backendClient'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { findDraft, removeDraft, writeDraft } from '~/shared/editor/saving/drafts'
import { editorSessionId } from '~/shared/editor/saving/editorSessionId'

const bucket = 'photo-layers'
const folder = `/storage/v1/object/public/${bucket}/`

/** Packed pixels that this page has made and not stored yet, by their address to be. */
const unsent = new Map<string, Blob>()
/** Of those, what lies in the browser for a page that is closed before. */
const kept = new Set<string>()

const extensionOf = ({ type }: Blob) => (/jpe?g/.test(type) ? 'jpg' : type.includes('webp') ? 'webp' : 'png')

/**
 * Gives pixels their address for good: it names them by what they show, so a file never changes, and copies and versions of a
 * photo share it safely. They are stored with the next save.
 */
export async function keepPixels(pixels: Blob, workspaceId: string): Promise<string> {
  const name = await computeFileChecksum(new File([pixels], 'pixels', { type: pixels.type }))
  const address = `${folder}${workspaceId}/photo-layers/${name}.${extensionOf(pixels)}`
  unsent.set(address, pixels)
  return address
}

/** Lets unsent pixels outlive the page. */
export async function holdPixels(addresses: string[]): Promise<void> {
  for (const address of addresses) {
    const content = unsent.get(address)
    if (!content || kept.has(address)) continue
    kept.add(address)
    await writeDraft(address, { editorType: 'photo-pixels', session: editorSessionId(), basedOn: null, content })
  }
}

async function unsentPixels(address: string): Promise<Blob | undefined> {
  const here = unsent.get(address)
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

/** Stores pixels under their address; null where that failed. */
export async function uploadLayerPixels(pixels: Blob, workspaceId: string): Promise<string | null> {
  const address = await keepPixels(pixels, workspaceId)
  const { error } = await backendClient.storage
    .from(bucket)
    .upload(address.slice(folder.length), pixels, { contentType: pixels.type || 'image/png' })
  // The same pixels may be there already.
  if (error && !/exists|duplicate/i.test(error.message)) {
    console.warn('[photoSave] Storage upload failed:', error)
    return null
  }
  unsent.delete(address)
  if (kept.delete(address) || (await findDraft(address))) await removeDraft(address)
  return address
}

/** Pixels under an address of ours that wait to be stored. */
export const waitingPixels = unsentPixels
export const isPixelFile = (address: string): boolean => address.startsWith(folder)
