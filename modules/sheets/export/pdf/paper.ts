/*
 * Collects what is painted on the pages of a workbook and hands it over as pages in pixels.
 * Callers give millimetres from the side where reading begins; every item is turned into pixels
 * from the left edge on its way in. Items go to the page opened last, in the order of the calls,
 * so a page has to be opened before anything is drawn. Finishing adds the page numbers to the same
 * lists and is therefore meant to run once, at the end.
 */
import type { FilePicture } from '~/modules/exchange/services/writing/snapshot'
import type { Painted, PaintedPage, PaintedText } from '~/modules/exchange/services/pdf/painted'
import { parsePdfColor } from '~/modules/exchange/services/pdf/pdfColors'
import { ascentOf, widthOf } from '~/modules/exchange/services/pdf/measureWords'
import { usualFont } from '~/modules/sheets/grid/measure'
import { sheets, usualPaper } from '~/packages/core/documents/usualPaper'
import { PDF_SIDE_MARGIN, PX_TO_MM } from './placeCharts'

const black = { r: 0, g: 0, b: 0 }
/**
 * A colour that cannot be parsed becomes black.
 */
const colorOf = (text: string) => parsePdfColor(text) ?? black

/**
 * Sizes come in points and are kept in pixels: 9 points are 12 pixels.
 */
const lookOf = (points: number) => ({
  family: `'${usualFont}', sans-serif`,
  weight: 400,
  isItalic: false,
  size: points / 0.75,
})

type Line = { color: string; thickness: number; dash?: number[] }

/**
 * The pages of a workbook, in millimetres from the top left corner of each; where people read from the right, from the top right
 * one.
 */
export function createPaper(country: string | null | undefined, isLandscape: boolean, isMirrored: boolean) {
  const [narrow, long] = sheets[usualPaper(country)]
  const [width, height] = isLandscape ? [long, narrow] : [narrow, long]
  const pages: Painted[][] = []
  const pictures = new Map<string, FilePicture>()
  // Without an open page the item is dropped silently.
  const add = (item: Painted, page = pages.at(-1)) => void page?.push(item)
  const px = (length: number) => length / PX_TO_MM
  /** Where something begins from the left edge. */
  const across = (x: number, wide: number) => px(isMirrored ? width - x - wide : x)
  // On a mirrored page 210 wide, a box at 15 that is 30 wide begins 165 from the left edge.
  const boxOf = (x: number, y: number, wide: number, high: number) => ({
    x: across(x, wide),
    y: px(y),
    width: px(wide),
    height: px(high),
  })

  /** A note beside the cells, on a line; its size is in points. */
  function note(text: string, x: number, y: number, size: number, page?: Painted[]): void {
    const look = lookOf(size)
    const wide = widthOf(text, look)
    // The given y is the line the letters stand on, so the top lies higher by their ascent. The
    // width is measured in pixels and goes back to millimetres for the mirroring.
    const place = { x: across(x, wide * PX_TO_MM), y: px(y) - ascentOf(look), width: wide, height: look.size }
    const plain = { isUnderlined: false, isStruck: false }
    add({ kind: 'text', text, ...place, baseline: px(y), look, color: colorOf('#787878'), ...plain }, page)
  }

  return {
    width,
    height,
    pictures,
    note,
    newPage: () => void pages.push([]),
    fill: (x: number, y: number, wide: number, high: number, color: string) =>
      add({ kind: 'fill', ...boxOf(x, y, wide, high), color: colorOf(color) }),
    line: (x: number, y: number, toX: number, toY: number, { color, thickness, dash }: Line) =>
      add({
        kind: 'line',
        ...boxOf(x, y, toX - x, toY - y),
        color: colorOf(color),
        thickness: px(thickness),
        dash: dash?.map(px),
      }),
    picture: (picture: FilePicture, x: number, y: number, wide: number, high: number) => {
      // The count before adding serves as key: '0', then '1'. It stays unique as long as nothing
      // is removed from the map.
      const address = String(pictures.size)
      pictures.set(address, picture)
      add({ kind: 'picture', ...boxOf(x, y, wide, high), address, isBehind: false })
    },
    /** What was painted within a box, in pixels of the screen from its top left corner. */
    place: (items: PaintedText[], x: number, y: number, wide: number, scale: number) => {
      // Only the cell as a whole is mirrored; its items already lie as the browser placed them,
      // from the left.
      const [left, top] = [across(x, wide), px(y)]
      for (const item of items) {
        const place = { x: left + item.x * scale, y: top + item.y * scale }
        const size = { width: item.width * scale, height: item.height * scale }
        const look = { ...item.look, size: item.look.size * scale }
        const blank = item.blank && item.blank * scale
        // The new values follow the item's own, or the unscaled ones would win.
        add({ ...item, ...place, ...size, look, blank, baseline: top + item.baseline * scale })
      }
    },
    /** All pages, each with its number. */
    finish: (): PaintedPage[] =>
      pages.map((text, at) => {
        const number = `${at + 1} / ${pages.length}`
        const wide = widthOf(number, lookOf(8)) * PX_TO_MM
        // The page is named here, since without it every number would land on the last one. It
        // ends at the side margin, 9 mm above the lower edge.
        note(number, width - PDF_SIDE_MARGIN - wide, height - 9, 8, text)
        return { width: px(width), height: px(height), ground: [], text }
      }),
  }
}

export type Paper = ReturnType<typeof createPaper>
