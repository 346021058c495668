export type FigmaImportProgress = {
  stage: 'collecting' | 'fetching' | 'rate_paused' | 'parsing' | 'downloading_images' | 'complete'
  currentFrame: number
  totalFrames: number
  currentImage: number
  totalImages: number
}

const shareOf = (done: number, all: number) => (all > 0 ? Math.min(1, done / all) : 0)

/** How far an import is, from 0 to 100, which it reaches only at its end. */
export function figmaImportPercent(progress: FigmaImportProgress): number {
  const { stage, currentFrame, totalFrames, currentImage, totalImages } = progress
  if (stage === 'complete') return 100
  const count = Math.max(1, totalFrames)
  // What takes longest is fetching the frames, one after the other.
  const [collecting, fetching, parsing, images] = [2, 6 * count, 2 * count, totalImages]
  const all = collecting + fetching + parsing + images
  const [frames, pictures] = [shareOf(currentFrame, totalFrames), shareOf(currentImage, totalImages)]
  const done = {
    collecting: collecting / 2,
    fetching: collecting + fetching * frames,
    rate_paused: collecting + fetching * frames,
    parsing: collecting + fetching + parsing * frames,
    downloading_images: collecting + fetching + parsing + images * pictures,
  }[stage]
  return Math.min(99, Math.round((done / all) * 100))
}
