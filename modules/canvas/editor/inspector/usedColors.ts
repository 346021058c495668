import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import type { DesignPage } from '~/shared/drawing/page/designPage'

/** The plain colours of a design in lower case, the most used first. */
export const usedColors = (pages: DesignPage[]): string[] => colorsOfDesign(pages).map((color) => color.toLowerCase())

const mostSwatches = 14

/** Those at hand where a colour is picked. */
export const colorSwatches = (pages: DesignPage[]) =>
  colorsOfDesign(pages)
    .slice(0, mostSwatches)
    .map((label) => ({ value: label.toLowerCase(), label }))
