export type Crop = {
  enabled?: boolean
  /** Percent form. */
  scale?: number
  offsetX?: number
  offsetY?: number
  absPanX?: number
  absPanY?: number
  /** Pixel form. */
  usePixelOffset?: boolean
  scaleFactor?: number
  scaleFactorX?: number
  scaleFactorY?: number
  offsetXPx?: number
  offsetYPx?: number
}

export type ImageFilters = {
  enabled?: boolean
  blur?: number
  brightness?: number
  contrast?: number
  saturate?: number
  grayscale?: number
  invert?: number
  sepia?: number
  hueRotate?: number
  opacity?: number
}

export type Curves = { enabled?: boolean; points?: { input: number; output: number }[] }

export type HueSaturation = {
  enabled?: boolean
  hue?: number
  saturation?: number
  lightness?: number
  colorize?: boolean
  colorizeHue?: number
  colorizeSaturation?: number
}

export type Vignette = { enabled?: boolean; size: number; feather: number; color: string; opacity: number }

export type Adjustments = { curves?: Curves; hueSaturation?: HueSaturation; vignette?: Vignette }

export type PictureFit = 'cover' | 'contain' | 'fill'

export type PictureFields = {
  src?: string
  /** Replaced at every opening by a freshly signed address where `imageStorageKey` is there. */
  imageSrc?: string
  imageStorageKey?: string
  /** The whole picture, where this is what somebody cut out of it. */
  cutOutOf?: { imageSrc?: string; imageStorageKey?: string }
  brandAssetId?: string
  brandAssetClass?: string
  brandAssetName?: string
  alt?: string
  objectFit?: PictureFit
  imageObjectFit?: PictureFit
  /** Percent. */
  imageOpacity?: number
  imageFlipH?: boolean
  imageFlipV?: boolean
  imageSize?: string
  imagePosition?: string
  imageFilters?: ImageFilters
  adjustments?: Adjustments
  /** In the element's own coordinates. */
  clipPath?: { d?: string; rule?: 'nonzero' | 'evenodd' }
  /** The name of a shape to which the picture is cut, at whatever size it has. */
  maskShape?: string
  clipPathImageOffset?: { x: number; y: number; width: number; height: number }
}
