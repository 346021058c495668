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
  /** With what a sketch was drawn, so that somebody can go on with it. */
  drawingStrokes: string | null
}

/** How a picture stands on the page: what its wrapper and the picture itself carry. */
export function pictureMarkup(picture: PictureAttributes) {
  const { src, alt, width, height, dataWrap, dataPosition, dataOffsetX, dataOffsetY, drawingStrokes } = picture
  const isFree = dataWrap === 'behind' || dataWrap === 'infront'
  const look = [width && `width: ${width}px`, width && height && `aspect-ratio: ${width} / ${height}`]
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
      ...(drawingStrokes && { 'data-drawing-strokes': drawingStrokes }),
      ...(width && { style: look.filter(Boolean).join('; ') }),
    },
  }
}
