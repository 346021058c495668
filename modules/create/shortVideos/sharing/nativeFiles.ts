import { nativePlugin } from '~/packages/core/boot/nativePlugin'
import { readBlobBytes } from '~/modules/create/shortVideos/film/timedReading'

export type NativeDirectory = 'CACHE' | 'DOCUMENTS'
type Piece = { path: string; data: string; directory: NativeDirectory }
type Filesystem = {
  writeFile: (file: Piece & { recursive: true }) => Promise<{ uri: string }>
  appendFile: (file: Piece) => Promise<void>
}

/** A multiple of three bytes, so that the text of each piece ends without padding and all of them are one file. */
const pieceSize = 524_286
const atOnce = 8192
const longestRead = 30_000

function base64Of(bytes: Uint8Array): string {
  let text = ''
  for (let at = 0; at < bytes.length; at += atOnce) text += String.fromCharCode(...bytes.subarray(at, at + atOnce))
  return btoa(text)
}

/** Hands a file to the phone piece by piece, as its bridge takes text only. Answers where it lies there. */
export async function writeBlobToNativeFile(blob: Blob, path: string, directory: NativeDirectory): Promise<string> {
  const files = nativePlugin<Filesystem>('Filesystem')
  if (!files) throw new Error('The phone takes no files')
  let uri = ''
  for (let offset = 0; offset < blob.size; offset += pieceSize) {
    const expected = Math.min(pieceSize, blob.size - offset)
    // oxlint-disable no-await-in-loop -- each piece goes behind the one before it
    const bytes = await readBlobBytes(blob.slice(offset, offset + expected), longestRead)
    if (bytes.length !== expected)
      throw new Error(
        `[shareService] Blob read failed at offset ${offset}: expected ${expected} bytes, got ${bytes.length}`,
      )
    const data = base64Of(bytes)
    if (offset === 0) uri = (await files.writeFile({ path, data, directory, recursive: true })).uri
    else await files.appendFile({ path, data, directory })
    // oxlint-enable no-await-in-loop
  }
  return uri
}

type BridgeWindow = Window & { Capacitor?: { convertFileSrc?: (path: string) => string } }

/** The content of a file that the phone has made. */
export async function readNativeFile(path: string, type: string): Promise<Blob> {
  const { Capacitor } = window as BridgeWindow
  const answer = await fetch(Capacitor?.convertFileSrc?.(path) ?? path)
  if (!answer.ok) throw new Error(`The phone did not hand over ${path}`)
  return new Blob([await answer.blob()], { type })
}
