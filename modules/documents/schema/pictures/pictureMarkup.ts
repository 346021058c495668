import { readColor } from '~/packages/core/brand/readColor'

export type Wrap = 'inline' | 'square' | 'infront' | 'behind'
export type Place = 'left' | 'center' | 'right'

export type PictureAttributes = {
  src: string
  alt: string | null
  width: number | null
  height: number | null
  /** How the text goes on beside it. */
  dataWrap: Wrap
  dataPosition: Place
  /** From the place in the text that it belongs to, for pictures before or behind the text. */
  dataOffsetX: number
  dataOffsetY: number
  rotation: number
  fillColor: string | null
  borderWidth: number
  borderStyle: string
  borderColor: string
  shadow: boolean
  /** A drawing whose fill and line can be changed. */
  isShape: boolean
  iconName: string | null
  iconColor: string
  iconStrokeWidth: number
  iconFill: string | null
  /** With what a sketch was drawn, so that somebody can go on with it. */
  drawingStrokes: string | null
  /** What a chart or a title was made from, so that somebody can change it. */
  madeFrom: string | null
}

/** What a picture looks like itself. Only colours and numbers reach its style. */
export function lookOf(picture: PictureAttributes): string[] {
  const { rotation, fillColor, borderWidth, borderStyle, borderColor, shadow, isShape, iconName } = picture
  const { width, height } = picture
  const style = []
  if (rotation) style.push(`transform: rotate(${rotation}deg)`)
  if (rotation % 180 && rotation % 90 === 0 && width && height) {
    // Lying on its side it takes other room.
    const [aside, above] = [(height - width) / 2, (width - height) / 2]
    style.push(`margin: ${above}px ${aside}px`)
  }
  const ground = fillColor && readColor(fillColor)
  if (!isShape && !iconName) {
    if (ground) style.push(`background: ${ground}`)
    const line = /^(dashed|dotted)$/.test(borderStyle) ? borderStyle : 'solid'
    if (borderWidth > 0 && borderStyle !== 'none')
      style.push(`border: ${borderWidth}px ${line} ${readColor(borderColor) ?? '#000000'}`)
  }
  if (shadow && !iconName) style.push('box-shadow: 0 4px 12px rgba(0, 0, 0, 0.25)')
  return style
}

/** How a picture stands on the page: what its wrapper and the picture itself carry. */
export function pictureMarkup(picture: PictureAttributes) {
  const { src, alt, width, height, dataWrap, dataPosition, dataOffsetX, dataOffsetY } = picture
  const isFree = dataWrap === 'behind' || dataWrap === 'infront'
  const look = [
    ...(width ? [`width: ${width}px`] : []),
    ...(width && height ? [`aspect-ratio: ${width} / ${height}`] : []),
    ...lookOf(picture),
  ]
  return {
    wrapper: {
      'data-image-wrapper': '',
      'data-wrap': dataWrap,
      'data-position': dataPosition,
      ...(isFree && {
        'data-offset-x': String(dataOffsetX),
        'data-offset-y': String(dataOffsetY),
        style: `--x: ${dataOffsetX}px; --y: ${dataOffsetY}px`,
      }),
    },
    image: {
      // Before the address, or the file is fetched at once.
      loading: 'lazy',
      src,
      ...(alt && { alt }),
      ...(width && { width: String(width) }),
      ...(height && { height: String(height) }),
      ...(look.length > 0 && { style: look.join('; ') }),
    },
  }
}
