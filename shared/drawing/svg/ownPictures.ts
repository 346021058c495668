import type { CanvasElement } from '~/shared/drawing/page/element'

type Picture = { imageSrc?: string; imageStorageKey?: string }

/** A picture that stands in its own address, as files of drawings have them. */
export const isHeld = ({ imageSrc, imageStorageKey }: Picture): boolean =>
  !imageStorageKey && !!imageSrc?.startsWith('data:')

/** What is no vector any more, as long as it is still kept as one. */
export const isStillDrawn = ({ editabilityLevel, svgContent }: CanvasElement): boolean =>
  editabilityLevel === 'rasterized' && !!svgContent

/** Whether an element brings along what belongs into a file. */
export const hasOwnPictures = (element: CanvasElement): boolean =>
  isHeld(element) || isStillDrawn(element) || !!element.tableConfig?.cells.some((row) => row.some(isHeld))
