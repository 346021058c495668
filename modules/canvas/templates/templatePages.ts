import { roundPlace } from '~/modules/canvas/commands/moveElements'
import { scaleElementToFormat } from '~/modules/canvas/resize/scaleElementToFormat'
import { pictureFrame } from '~/modules/canvas/tools/newFrame'
import type { DesignPage, PageBackground } from '~/shared/drawing/page/designPage'
import type { Box, CanvasElement } from '~/shared/drawing/page/element'

type Size = { width: number; height: number }

const white: PageBackground = { type: 'color', color: '#ffffff' }

/** Pages on which something lies. One without a background is white, also where it comes onto a page in colour. */
export const filledPages = (pages: DesignPage[]): DesignPage[] =>
  pages.filter(({ elements }) => elements.length > 0).map((page) => ({ ...page, background: page.background ?? white }))

/** The page of a template in the middle of another size, as large as it fits there. */
export function fittedPage(page: DesignPage, { width, height }: Size): DesignPage {
  const scale = Math.min(width / page.width, height / page.height)
  const [left, top] = [(width - page.width * scale) / 2, (height - page.height * scale) / 2]
  const elements = page.elements.map((element) => {
    const scaled = scaleElementToFormat(element, scale, scale)
    // The place of a member is that within its container.
    if (element.parentId) return scaled
    return { ...scaled, x: roundPlace((scaled.x ?? 0) + left), y: roundPlace((scaled.y ?? 0) + top) }
  })
  return { ...page, width, height, elements }
}

/** Places for pictures, in shares of the page without its margins. */
export type PhotoLayout = { id: string; slots: Box[] }

const slot = (x: number, y: number, width: number, height: number): Box => ({ x, y, width, height })
const third = 1 / 3

export const photoLayouts: PhotoLayout[] = [
  { id: '2-rows', slots: [slot(0, 0, 1, 0.5), slot(0, 0.5, 1, 0.5)] },
  { id: '2-columns', slots: [slot(0, 0, 0.5, 1), slot(0.5, 0, 0.5, 1)] },
  { id: '3-large', slots: [slot(0, 0, 1, 0.6), slot(0, 0.6, 0.5, 0.4), slot(0.5, 0.6, 0.5, 0.4)] },
  { id: '3-side', slots: [slot(0, 0, 0.6, 1), slot(0.6, 0, 0.4, 0.5), slot(0.6, 0.5, 0.4, 0.5)] },
  { id: '3-columns', slots: [0, 1, 2].map((at) => slot(at * third, 0, third, 1)) },
  { id: '4', slots: [0, 1, 2, 3].map((at) => slot((at % 2) / 2, Math.floor(at / 2) / 2, 0.5, 0.5)) },
  {
    id: '5',
    slots: [
      slot(0, 0, 0.5, 0.55),
      slot(0.5, 0, 0.5, 0.55),
      ...[0, 1, 2].map((at) => slot(at * third, 0.55, third, 0.45)),
    ],
  },
  { id: '6', slots: Array.from({ length: 6 }, (_, at) => slot((at % 2) / 2, Math.floor(at / 2) * third, 0.5, third)) },
]

/** Of the shorter side, around each picture. */
const gapShare = 0.02

/** Where the pictures of a layout stand on a page, all with the same gaps. */
export function slotsOn({ width, height }: Size, { slots }: PhotoLayout, share = gapShare): Box[] {
  const gap = Math.min(width, height) * share
  const [wide, high] = [width - gap, height - gap]
  return slots.map((box) => ({
    x: Math.round(gap + box.x * wide),
    y: Math.round(gap + box.y * high),
    width: Math.round(box.width * wide - gap),
    height: Math.round(box.height * high - gap),
  }))
}

export const photoPage = (size: Size, layout: PhotoLayout): DesignPage => ({
  ...size,
  id: layout.id,
  name: '',
  elements: slotsOn(size, layout).map((box, at): CanvasElement => ({
    ...pictureFrame(box, 'rectangle', `Image Placeholder ${at + 1}`),
    id: `${layout.id}-${at}`,
    zIndex: at,
    borderRadius: 0,
  })),
})
