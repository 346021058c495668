import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'
import { parentPort, workerData } from 'node:worker_threads'
import {
  ColorSpace,
  Gravity,
  type IMagickImage,
  ImageMagick,
  initializeImageMagick,
  MagickFormat,
  MagickImageInfo,
  MagickReadSettings,
} from '@imagemagick/magick-wasm'
import { cutOutBackdrop } from './cutOutBackdrop'
import type { MadePicture, PictureWork } from './pictureAside'

const mostPixels = 100_000_000

const written = (picture: IMagickImage, format: MagickFormat): MadePicture =>
  picture.write(format, (bytes) => ({
    bytes: new Uint8Array(bytes),
    width: picture.width,
    height: picture.height,
  }))
const pngOf = (picture: IMagickImage) => written(picture, MagickFormat.Png)

function withoutBackdrop(picture: IMagickImage): MadePicture {
  const { width, height } = picture
  const pixels = picture.write(MagickFormat.Rgba, (bytes) => new Uint8Array(bytes))
  if (!cutOutBackdrop(pixels, width, height)) return { problem: 'uneven' }
  const settings = new MagickReadSettings({ format: MagickFormat.Rgba, width, height, depth: 8 })
  return ImageMagick.read(pixels, settings, pngOf)
}

function fit(picture: IMagickImage, { shape, longestSide = Infinity }: PictureWork): void {
  if (shape) {
    const width = Math.min(picture.width, Math.round(picture.height * shape))
    picture.crop(width, Math.min(picture.height, Math.round(width / shape)), Gravity.Center)
  }
  const scale = longestSide / Math.max(picture.width, picture.height)
  if (scale < 1) picture.resize(Math.round(picture.width * scale), Math.round(picture.height * scale))
}

async function make(work: PictureWork): Promise<MadePicture> {
  const { file, format, isCutOut, isPhoto } = work
  const program = createRequire(import.meta.url).resolve('@imagemagick/magick-wasm/magick.wasm')
  await initializeImageMagick(await readFile(program))
  const settings = new MagickReadSettings({ format: MagickFormat[format] })
  const { width, height } = MagickImageInfo.create(file, settings)
  if (width * height > mostPixels) return { problem: 'The image has more than 100 million pixels' }
  return ImageMagick.read(file, settings, (picture) => {
    picture.autoOrient()
    picture.colorSpace = ColorSpace.sRGB
    picture.depth = 8
    fit(picture, work)
    picture.quality = 90
    if (isPhoto) return written(picture, MagickFormat.Jpeg)
    return isCutOut ? withoutBackdrop(picture) : pngOf(picture)
  })
}

make(workerData).then(
  (made) => parentPort?.postMessage(made),
  () => parentPort?.postMessage({ problem: 'The image could not be read' }),
)
