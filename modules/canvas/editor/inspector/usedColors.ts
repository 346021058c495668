import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import type { DesignPage } from '~/shared/drawing/page/designPage'

/** The plain colours of a design in lower case, the most used first. */
export const usedColors = (pages: DesignPage[]): string[] => colorsOfDesign(pages).map((color) => color.toLowerCase())
