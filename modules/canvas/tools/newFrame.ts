import type { Box, NewElement } from '~/shared/drawing/page/element'

/** An empty place for a picture, in a shape. */
export const pictureFrame = (box: Partial<Box>, shape: string, name: string): NewElement => ({
  ...box,
  type: 'clip-frame',
  name,
  fill: 'transparent',
  clipFrameConfig: {
    shape,
    hasImage: false,
    imageObjectFit: 'cover',
    placeholderFill: '#e2e8f0',
    placeholderIconOpacity: 0.4,
  },
})

export function newFrame(page: Box, shape: string, name: string): NewElement {
  const side = Math.round(Math.min(page.width, page.height) * 0.4)
  return pictureFrame({ width: side, height: side }, shape, name)
}
