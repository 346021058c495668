import { queryOptions } from '@tanstack/react-query'
import {
  analyzeLogoBackground,
  type BrandColorGuess,
  dominantColors,
  isPale,
  isPaleSign,
  type LogoBackground,
} from './logoAnalysis'

export type ImagePixels = { data: Uint8ClampedArray; width: number; height: number; image: HTMLImageElement }

const patience = 10_000

function readPixels(image: HTMLImageElement, largestSide: number): ImagePixels | null {
  const scale = Math.min(1, largestSide / Math.max(image.naturalWidth, image.naturalHeight, 1))
  const sideOf = (side: number) => Math.max(1, Math.floor(side * scale))
  const canvas = document.createElement('canvas')
  canvas.width = sideOf(image.naturalWidth)
  canvas.height = sideOf(image.naturalHeight)
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) return null
  context.drawImage(image, 0, 0, canvas.width, canvas.height)
  const { data, width, height } = context.getImageData(0, 0, canvas.width, canvas.height)
  return { data, width, height, image }
}

/** The pixels of a picture, made smaller; null where this page may not read it. */
export async function loadImagePixels(url: string, largestSide: number): Promise<ImagePixels | null> {
  const image = new Image()
  image.crossOrigin = 'anonymous'
  image.src = url
  const late = new Promise<null>((resolve) => setTimeout(resolve, patience, null))
  // Unpacked beside the page, which goes on meanwhile.
  return Promise.race([image.decode().then(() => readPixels(image, largestSide)), late]).catch(() => null)
}

const side = 120

/** Two colours for a brand, out of its logo; null where there are none to find. */
export async function extractBrandColors(
  url: string,
  { excludeColor }: { excludeColor?: string } = {},
): Promise<BrandColorGuess | null> {
  const pixels = url ? await loadImagePixels(url, side) : null
  return pixels && dominantColors(pixels.data, excludeColor)
}

export type LogoReading = { colors: BrandColorGuess | null; background: LogoBackground; hasOwnGround: boolean }

/** Everything that a logo says of its brand. A pale ground is paper; a strong one belongs to the brand. */
export async function readLogo(url: string): Promise<LogoReading | null> {
  const pixels = await loadImagePixels(url, side)
  if (!pixels) return null
  const background = analyzeLogoBackground(pixels.data, pixels.width, pixels.height)
  const hasOwnGround = background.transparentRatio < 0.05 && background.backgroundUniformity > 0.8
  const ground = hasOwnGround ? background.backgroundColor : null
  const paper = ground && isPale(ground) ? ground : undefined
  return { colors: dominantColors(pixels.data, paper), background, hasOwnGround }
}

/** Whether a sign is made for dark grounds: on paper it would hardly be seen. */
export const isPaleSignQuery = (url: string) =>
  queryOptions({
    queryKey: ['pale-sign', url],
    staleTime: Infinity,
    queryFn: async () => {
      const pixels = await loadImagePixels(url, 48)
      return pixels !== null && isPaleSign(pixels.data)
    },
  })
