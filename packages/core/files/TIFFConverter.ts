import { errorMessageOf } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'

export type TiffConversionResult = {
  success: boolean
  /** A PNG, or of a photo a JPEG. */
  dataUrl?: string
  width?: number
  height?: number
  method?: 'client' | 'server'
  error?: string
}

const planar = 2
const cmyk = 5
/** The bits of each byte stand in reverse. */
const mirrored = 2

async function onThisPage(bytes: Uint8Array<ArrayBuffer>): Promise<TiffConversionResult> {
  const { default: tiff } = await import('utif2')
  const [first] = tiff.decode(bytes.buffer)
  if (!first) throw new Error('Failed to decode TIFF pixel data')
  const numberOf = (tag: string) => Number([first[tag]].flat()[0] ?? 0)
  // These would come out in wrong colours, or as noise.
  const isMirrored = numberOf('t266') === mirrored
  if (isMirrored || numberOf('t284') === planar || (numberOf('t262') === cmyk && numberOf('t258') > 8)) {
    throw new Error('This kind of TIFF is for the server')
  }
  tiff.decodeImage(bytes.buffer, first)
  const pixels = tiff.toRGBA8(first)
  const { width, height } = first
  if (!pixels.length || !width || !height) throw new Error('Failed to decode TIFF pixel data')
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Failed to create canvas context')
  context.putImageData(new ImageData(new Uint8ClampedArray(pixels), width, height), 0, 0)
  return { success: true, dataUrl: canvas.toDataURL('image/png'), width, height, method: 'client' }
}

type Answer = { success?: boolean; base64?: string; type?: string; width?: number; height?: number; error?: string }

async function onServer(bytes: Uint8Array<ArrayBuffer>, fileName: string): Promise<TiffConversionResult> {
  try {
    const body = new FormData()
    body.append('file', new Blob([bytes.slice()], { type: 'image/tiff' }), fileName)
    const { data, error } = await backendClient.functions.invoke<Answer>('convert-tiff', { body })
    if (error) throw new Error(`Server error: ${errorMessageOf(error, '')}`)
    if (!data?.success) throw new Error(data?.error ?? 'Server conversion failed')
    const { base64, type = 'image/png', width, height } = data
    return { success: true, dataUrl: `data:${type};base64,${base64}`, width, height, method: 'server' }
  } catch (error) {
    console.warn('[TIFFConverter]', error)
    return { success: false, error: `Server fallback failed: ${errorMessageOf(error, 'Unknown error')}` }
  }
}

/** Makes a PNG of the first picture in a TIFF file, which few browsers show, and a JPEG of a HEIC photo. It never throws. */
export const TIFFConverter = {
  convert: (bytes: Uint8Array<ArrayBuffer>, fileName: string): Promise<TiffConversionResult> =>
    onThisPage(bytes).catch(() => onServer(bytes, fileName)),
}
