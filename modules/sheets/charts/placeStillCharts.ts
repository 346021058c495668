/*
 * Fills an element with a sheet's charts as plain figures, without handlers. Each call replaces
 * all that the element held, so a second one does not add the charts again.
 */
import type { Shown } from '~/modules/sheets/grid/cellLook'
import { ROW_HEADER_WIDTH } from '~/modules/sheets/grid/geometry'
import { chartsOf, type OpenSheet } from '~/modules/sheets/model/openSheet'
import { drawLiveChart } from './liveChart'

/** Charts for people who only look: drawn once, over the cells. */
export function placeStillCharts(place: HTMLElement, book: Shown, sheet: OpenSheet): void {
  // The stored x includes the row headings, so their width is taken off when they are hidden.
  const shift = sheet.settings.get('hidesHeadings') === true ? ROW_HEADER_WIDTH : 0
  const drawn = chartsOf(sheet).map((chart) => {
    const box = document.createElement('figure')
    box.className = 'sheet-chart is-still'
    box.ariaLabel = chart.title ?? ''
    box.style.cssText = `inset-inline-start:${chart.x - shift}px;top:${chart.y}px;width:${chart.width}px;height:${chart.height}px`
    box.innerHTML = drawLiveChart(book, sheet, chart).svg
    return box
  })
  place.replaceChildren(...drawn)
}
