import { isPlainPicture } from '~/modules/exchange/services/pdf/embedPicture'
import { fetchFile } from '~/shared/drawing/media/fetchFile'
import type { FilePicture } from './snapshot'

const sideBySide = 5
/** Drawings and photos are drawn anew this much larger than they are shown, so that paper shows them sharp. */
const sharpness = 2
const longest = 2560

/** The content of an address, which may be the file itself; null where there is none. */
export async function loadImageBytes(address: string): Promise<Uint8Array<ArrayBuffer> | null> {
  try {
    if (!address.startsWith('data:')) {
      return new Uint8Array(await (await fetchFile(address)).arrayBuffer())
    }
    const comma = address.indexOf(',')
    if (comma < 0) return null
    const content = address.slice(comma + 1)
    if (!address.slice(0, comma).includes('base64')) return new TextEncoder().encode(decodeURIComponent(content))
    return Uint8Array.from(atob(content), (sign) => sign.charCodeAt(0))
  } catch {
    return null
  }
}

const begins = (bytes: Uint8Array, ...signature: number[]) => signature.every((byte, at) => bytes[at] === byte)

function kindOf(bytes: Uint8Array): 'png' | 'jpg' | undefined {
  if (begins(bytes, 0x89, 0x50, 0x4e, 0x47)) return 'png'
  return begins(bytes, 0xff, 0xd8) ? 'jpg' : undefined
}

type Shown = { address: string; width: number; height: number }

async function readPicture({ address, width, height }: Shown): Promise<FilePicture | null> {
  const bytes = await loadImageBytes(address)
  if (!bytes) return null
  const isDrawing = /<svg[\s>]/i.test(new TextDecoder().decode(bytes.slice(0, 2000)))
  const url = URL.createObjectURL(new Blob([bytes], { type: isDrawing ? 'image/svg+xml' : '' }))
  try {
    const image = new Image()
    image.src = url
    await image.decode()
    const own = { width: image.naturalWidth || width || 300, height: image.naturalHeight || height || 150 }
    const type = kindOf(bytes)
    // What other programs would show on its side or in other colours is drawn anew.
    if (type && isPlainPicture(bytes)) return { data: bytes, type, ...own }
    const wide = isDrawing ? (width || own.width) * sharpness : own.width
    const scale = Math.min(wide, longest) / own.width
    const canvas = document.createElement('canvas')
    canvas.width = Math.max(1, Math.round(own.width * scale))
    canvas.height = Math.max(1, Math.round(own.height * scale))
    const context = canvas.getContext('2d')
    if (context && !isDrawing) {
      // Photos are much smaller without transparency: below them there is paper.
      context.fillStyle = '#ffffff'
      context.fillRect(0, 0, canvas.width, canvas.height)
    }
    context?.drawImage(image, 0, 0, canvas.width, canvas.height)
    const made = isDrawing ? 'image/png' : 'image/jpeg'
    const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, made, 0.92))
    return blob && { data: new Uint8Array(await blob.arrayBuffer()), type: isDrawing ? 'png' : 'jpg', ...own }
  } catch {
    return null
  } finally {
    URL.revokeObjectURL(url)
  }
}

/** The pictures of a text by their addresses, as files take them. Those that could not be loaded are missing. */
export async function loadPictures(
  images: Iterable<HTMLImageElement>,
  { signal, onLoaded }: { signal?: AbortSignal; onLoaded?: (share: number) => void } = {},
): Promise<{ pictures: Map<string, FilePicture>; missing: number }> {
  const shown = new Map<string, Shown>()
  for (const image of images) {
    const address = image.getAttribute('src') ?? ''
    const [width, height] = [image.getAttribute('width'), image.getAttribute('height')].map((size) => Number(size) || 0)
    if (address && !shown.has(address)) shown.set(address, { address, width: width ?? 0, height: height ?? 0 })
  }
  const waiting = [...shown.values()]
  const pictures = new Map<string, FilePicture>()
  let missing = 0
  async function load(): Promise<void> {
    for (let next = waiting.shift(); next; next = waiting.shift()) {
      signal?.throwIfAborted()
      // oxlint-disable-next-line no-await-in-loop
      const picture = await readPicture(next)
      if (picture) pictures.set(next.address, picture)
      else missing += 1
      onLoaded?.((pictures.size + missing) / shown.size)
    }
  }
  await Promise.all(Array.from({ length: sideBySide }, load))
  return { pictures, missing }
}
