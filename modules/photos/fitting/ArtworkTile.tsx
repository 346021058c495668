import { useEffect, useRef } from 'react'
import { unpackPixels } from '~/modules/photos/pixels/pictureWork'

const side = 40

/** A small picture of pixels that may not be stored yet. */
export function ArtworkTile({ src }: { src: string }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  useEffect(() => {
    let isGone = false
    const draw = async () => {
      const { image } = await unpackPixels(src, 2 * side)
      const context = canvas.current?.getContext('2d')
      if (!context || isGone) return
      const scale = Math.min((2 * side) / image.width, (2 * side) / image.height)
      const [width, height] = [image.width * scale, image.height * scale]
      context.clearRect(0, 0, 2 * side, 2 * side)
      context.drawImage(image, side - width / 2, side - height / 2, width, height)
    }
    draw().catch((error: unknown) => console.warn('The design has no picture:', error))
    return () => {
      isGone = true
    }
  }, [src])
  return (
    <canvas ref={canvas} width={2 * side} height={2 * side} className="size-10 shrink-0 rounded-sm border bg-white" />
  )
}
