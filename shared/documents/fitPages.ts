/** What a sheet on its side has room for within its margins, in pixels. */
const slideRoom = { width: 1009, height: 680 }
/** Smaller letters could not be read from a chair. */
const smallest = 0.4

/** The same of a sheet that stands. */
const sheetRoom = { width: 680, height: 1016 }

/** How much smaller a paper is drawn that is a little too long for one page. Longer ones take a second page. */
export const scaleToFit = (length: number, room: number): number =>
  length > room && length * 0.8 <= room ? room / length : 1

/** The look that a document has on paper, where it is measured. */
const printed = { width: `${sheetRoom.width}px`, maxWidth: 'none', minHeight: '0', padding: '0' }

/** Makes a document ready for paper: its ground reaches the edges, and every slide keeps to one page. */
export function fitPages(page: Document): void {
  const sheet = page.querySelector<HTMLElement>('.zorvex-doc')
  const look = sheet && page.defaultView?.getComputedStyle(sheet)
  if (look) {
    const style = page.createElement('style')
    style.textContent = `@page{background:${look.backgroundColor}}body{background:none!important}`
    page.head.append(style)
    if (!page.querySelector('.slide')) {
      const before = sheet.style.cssText
      Object.assign(sheet.style, printed)
      // Its head begins a little lower there.
      const scale = scaleToFit(sheet.offsetHeight + 24, sheetRoom.height)
      sheet.style.cssText = before
      if (scale < 1) sheet.style.zoom = String(scale)
    }
  }
  for (const slide of page.querySelectorAll<HTMLElement>('.slide')) {
    slide.style.width = `${slideRoom.width}px`
    const height = slide.offsetHeight
    slide.style.width = ''
    if (height > slideRoom.height) slide.style.zoom = String(Math.max(smallest, slideRoom.height / height))
  }
}
