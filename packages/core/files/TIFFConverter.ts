import { errorMessageOf } from '~/packages/db/backendError'
import { backendClient } from '~/packages/db/backendClient'
import type { TiffPixels } from './readTiff'

export type TiffConversionResult = {
  success: boolean
  /** A PNG, or of a photo a JPEG. */
  dataUrl?: string
  width?: number
  height?: number
  method?: 'client' | 'server'
  error?: string
}

/** In ms. A large scan takes a few seconds. */
const longest = 15_000

/** Reads the file beside the page, which goes on meanwhile, and gives up after a while. */
const readAside = (bytes: Uint8Array<ArrayBuffer>) =>
  new Promise<TiffPixels>((resolve, reject) => {
    const worker = new Worker(new URL('./tiffWorker.ts', import.meta.url), { type: 'module' })
    const end = (act: () => void) => {
      clearTimeout(limit)
      worker.terminate()
      act()
    }
    const limit = setTimeout(() => end(() => reject(new Error('This TIFF takes too long'))), longest)
    worker.addEventListener('message', ({ data }: MessageEvent<TiffPixels>) => end(() => resolve(data)))
    worker.addEventListener('error', ({ message }) => end(() => reject(new Error(message))))
    worker.postMessage(bytes)
  })

async function onThisPage(bytes: Uint8Array<ArrayBuffer>): Promise<TiffConversionResult> {
  const { pixels, width, height } = await readAside(bytes)
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const context = canvas.getContext('2d')
  if (!context) throw new Error('Failed to create canvas context')
  context.putImageData(new ImageData(pixels, width, height), 0, 0)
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
