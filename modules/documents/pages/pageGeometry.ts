import { type DocumentPageSettings, paperOf } from '~/modules/documents/services/pageSettings'

/** Between two sheets. */
const gap = 20

/** The measures of a sheet on the screen, in pixels at full size. */
export type PageGeometry = {
  width: number
  height: number
  top: number
  bottom: number
  left: number
  right: number
  /** What text can fill of one page. */
  contentAreaHeight: number
  /** From the end of the text on one page to its beginning on the next. */
  deadZoneHeight: number
}

export function pageGeometry(settings: DocumentPageSettings): PageGeometry {
  const pixels = (inches: number) => Math.round(inches * 96)
  const [width, height] = paperOf(settings).map(pixels) as [number, number]
  const [top, bottom] = [pixels(settings.marginTop), pixels(settings.marginBottom)]
  return {
    width,
    height,
    top,
    bottom,
    left: pixels(settings.marginLeft),
    right: pixels(settings.marginRight),
    // Margins that leave no room would make pages without end.
    contentAreaHeight: Math.max(96, height - top - bottom),
    deadZoneHeight: top + bottom + gap,
  }
}

/** Where a sheet begins, counted from the first one. */
export const sheetTop = ({ contentAreaHeight, deadZoneHeight }: PageGeometry, index: number): number =>
  index * (contentAreaHeight + deadZoneHeight)

/** The height of all sheets with the space between them. */
export const sheetsHeight = (geometry: PageGeometry, count: number): number =>
  sheetTop(geometry, count - 1) + geometry.contentAreaHeight + geometry.top + geometry.bottom
