import { readTiff } from './readTiff'

addEventListener('message', ({ data }: MessageEvent<Uint8Array<ArrayBuffer>>) => {
  const picture = readTiff(data)
  postMessage(picture, { transfer: [picture.pixels.buffer] })
})
