import { type DocumentPageSettings, paperOf } from '~/shared/writing/document/pageSettings'

/** Between two sheets. */
export const sheetGap = 20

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
    deadZoneHeight: top + bottom + sheetGap,
  }
}
