import { blobOfDataUrl } from './blobOfDataUrl'
import { isWholePicture } from './decodePicture'

/** Photos of many phones, and scans: few browsers show them, and not every system knows what they are. */
export const isForeignPicture = ({ name, type }: Pick<File, 'name' | 'type'>): boolean =>
  /^image\/(?:tiff|hei[cf])/.test(type) || (!type.startsWith('image/') && /\.(?:tiff?|hei[cf])$/i.test(name))

/** How TIFF and HEIC files begin. Some phones and programs call them .jpg. */
const foreignStart = /^(?:II\*\0|MM\0\*|[^]{4}ftyp(?:hei|hevc|mif1|msf1))/

/**
 * A picture that every browser shows: the file itself, or one made of a TIFF or HEIC file, which a colleague may not see even
 * where this browser does. Nothing for what is no picture.
 */
export async function shownPicture(file: File): Promise<File | undefined> {
  const start = new TextDecoder('latin1').decode(await file.slice(0, 12).arrayBuffer())
  if (!foreignStart.test(start)) return (await isWholePicture(file)) ? file : undefined
  const { TIFFConverter } = await import('./TIFFConverter')
  const { dataUrl } = await TIFFConverter.convert(new Uint8Array(await file.arrayBuffer()), file.name)
  if (!dataUrl) return undefined
  const made = blobOfDataUrl(dataUrl)
  const ending = made.type === 'image/jpeg' ? '.jpg' : '.png'
  return new File([made], file.name.replace(/\.\w+$/, '') + ending, { type: made.type })
}
