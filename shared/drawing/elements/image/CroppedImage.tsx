import { type CSSProperties, type ImgHTMLAttributes, type ReactEventHandler, useState } from 'react'
import type { Crop, PictureFit } from '~/shared/drawing/page/pictureFields'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { computeImageCropRect, isNeutralCrop } from './imageCrop'

type Size = { width: number; height: number }

/** Own sizes of the pictures seen so far, by address: a picture shown again lies right at once. */
const naturalSizes = new Map<string, Size>()

type Props = Omit<ImgHTMLAttributes<HTMLImageElement>, 'src' | 'width' | 'height' | 'style'> & {
  src: string
  crop?: Crop
  frameWidth: number
  frameHeight: number
  fit?: PictureFit
  filterStyle?: CSSProperties
  style?: CSSProperties
  /** Shown once where the picture can not be loaded. */
  fallbackSrc?: string
}

const percent = (part: number, whole: number) => `${(part / whole) * 100}%`

export function CroppedImage(props: Props) {
  const { src, crop, frameWidth, frameHeight, fit, filterStyle, style, fallbackSrc, onLoad, onError, ...others } = props
  const [failed, setFailed] = useState<string>()
  const [, setLoaded] = useState<Size>()
  const shown = failed === src && fallbackSrc ? fallbackSrc : src
  const address = resolveMediaSrc(shown)
  const isPlaced = frameWidth > 0 && frameHeight > 0 && !isNeutralCrop(crop)
  const frame = { width: frameWidth, height: frameHeight }
  const natural = naturalSizes.get(address)
  const rect = isPlaced ? computeImageCropRect(crop, frame, natural, fit) : undefined
  const place: CSSProperties = rect
    ? {
        position: 'absolute',
        left: percent(rect.x, frameWidth),
        top: percent(rect.y, frameHeight),
        width: percent(rect.width, frameWidth),
        height: percent(rect.height, frameHeight),
        maxWidth: 'none',
        maxHeight: 'none',
        objectFit: 'fill',
      }
    : { width: '100%', height: '100%', objectFit: fit ?? 'cover' }
  const remember: ReactEventHandler<HTMLImageElement> = (event) => {
    const { naturalWidth: width, naturalHeight: height } = event.currentTarget
    if (width > 0 && height > 0) {
      naturalSizes.set(address, { width, height })
      // The same picture may have loaded elsewhere since this one was placed without its size.
      if (isPlaced && (natural?.width !== width || natural.height !== height)) setLoaded({ width, height })
    }
    onLoad?.(event)
  }
  const fall: ReactEventHandler<HTMLImageElement> = (event) => {
    if (fallbackSrc && shown !== fallbackSrc) setFailed(src)
    onError?.(event)
  }
  return (
    <img
      alt=""
      draggable={false}
      decoding="async"
      {...others}
      src={address || undefined}
      style={{ ...place, ...filterStyle, ...style }}
      onLoad={remember}
      onError={fall}
    />
  )
}
