import type { CanvasElement, ElementType } from '~/shared/drawing/page/element'

const shapes: ElementType[] = ['rectangle', 'circle', 'svg-path', 'shape']
/** Their box is what is seen of them: so light can fall into it. */
const boxes: ElementType[] = ['rectangle', 'circle', 'image', 'video', 'table', 'frame', 'section', 'sticky']

/** Which kinds of elements have what to set. */
const sectionKinds = {
  text: ['text'],
  picture: ['image', 'logo', 'clip-frame'],
  pictureMask: ['image'],
  chart: ['chart'],
  table: ['table'],
  qrCode: ['qrcode'],
  fill: [...shapes, 'text', 'icon', 'qrcode', 'frame', 'section'],
  pictureFill: [...shapes, 'frame', 'section'],
  stroke: shapes,
  corners: ['rectangle', 'image', 'logo', 'video', 'frame'],
  innerEffects: boxes,
  pattern: shapes,
} satisfies Record<string, ElementType[]>

export const fitsKinds = (section: keyof typeof sectionKinds) => {
  const kinds: ElementType[] = sectionKinds[section]
  return (elements: CanvasElement[]) => elements.every(({ type }) => kinds.includes(type))
}
