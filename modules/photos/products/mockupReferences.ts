import { canvasOf } from '~/modules/photos/results/smartRemove'
import { backendClient } from '~/packages/db/backendClient'

/** As long as a provider may take to fetch a picture. */
const openSeconds = 15 * 60

/** A picture in the size in which providers look at it, as a data URL. */
export function downscaleForMockup(canvas: HTMLCanvasElement, longest = 1536, isJpeg = false): string {
  const scale = Math.min(1, longest / Math.max(canvas.width, canvas.height))
  if (scale === 1 && !isJpeg) return canvas.toDataURL('image/png')
  return scaled(canvas, scale).toDataURL(isJpeg ? 'image/jpeg' : 'image/png', 0.88)
}

function scaled(canvas: HTMLCanvasElement, scale: number): HTMLCanvasElement {
  const small = canvasOf(canvas.width * scale, canvas.height * scale)
  const context = small.getContext('2d')
  if (context) context.imageSmoothingQuality = 'high'
  context?.drawImage(canvas, 0, 0, small.width, small.height)
  return small
}

const packed = (canvas: HTMLCanvasElement, type: string) =>
  new Promise<Blob>((resolve, reject) =>
    canvas.toBlob((blob) => (blob ? resolve(blob) : reject(new Error('toBlob failed'))), type, 0.88),
  )

/** Lets a provider see a picture for a while. Without an address it works from the words alone. */
export async function uploadMockupReference(
  canvas: HTMLCanvasElement,
  workspaceId: string,
  suffix: string,
  isJpeg = false,
): Promise<string | undefined> {
  try {
    const contentType = isJpeg ? 'image/jpeg' : 'image/png'
    const scale = Math.min(1, 1536 / Math.max(canvas.width, canvas.height))
    const picture = await packed(scaled(canvas, scale), contentType)
    const random = Math.random().toString(36).slice(2, 10)
    const path = `${workspaceId}/mockup-ref/${Date.now()}-${random}-${suffix}.${isJpeg ? 'jpg' : 'png'}`
    const files = backendClient.storage.from('assets')
    const { error } = await files.upload(path, picture, { contentType })
    if (error) {
      console.warn('[Mockup] Storage upload failed:', error.message)
      return undefined
    }
    const { data } = await files.createSignedUrl(path, openSeconds)
    return data?.signedUrl
  } catch (error) {
    console.warn('[Mockup] Could not upload reference image to storage:', error)
    return undefined
  }
}
