import { drawPicture, type PictureOrder } from './drawing'

export type DrawRequest = { id: number; order: PictureOrder; isForFile: boolean }
export type Drawn = { id: number; file?: Blob; picture?: ImageBitmap; problem?: string }

async function draw({ id, order, isForFile }: DrawRequest): Promise<void> {
  try {
    const canvas = drawPicture(order)
    const drawn: Drawn = isForFile
      ? { id, file: await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.92 }) }
      : { id, picture: canvas.transferToImageBitmap() }
    self.postMessage(drawn, { transfer: drawn.picture ? [drawn.picture] : [] })
  } catch (error) {
    self.postMessage({ id, problem: error instanceof Error ? error.message : String(error) })
  }
}

self.addEventListener('message', ({ data }: MessageEvent<DrawRequest>) => void draw(data))
