/** What each paper has room for within its margins, in pixels: standing, and on its side. */
const rooms = {
  a4: { sheet: { width: 680, height: 1016 }, slide: { width: 1009, height: 680 } },
  letter: { sheet: { width: 702, height: 950 }, slide: { width: 942, height: 710 } },
}
/** Smaller letters could not be read from a chair. */
const smallest = 0.4

/** How much smaller a paper is drawn that is a little too long for one page. Longer ones take a second page. */
export const scaleToFit = (length: number, room: number): number =>
  length > room && length * 0.8 <= room ? room / length : 1

/** Makes a document ready for paper: its ground reaches the edges, and every slide keeps to one page. */
export function fitPages(page: Document, paper: 'a4' | 'letter'): void {
  const { sheet: sheetRoom, slide: slideRoom } = rooms[paper]
  const sheet = page.querySelector<HTMLElement>('.zorvex-doc, .report-doc')
  const look = sheet && page.defaultView?.getComputedStyle(sheet)
  if (look) {
    const style = page.createElement('style')
    style.textContent = `@page{background:${look.backgroundColor}}body{background:none!important}`
    page.head.append(style)
    if (!page.querySelector('.slide')) {
      const room = page.body.dataset.orientation === 'landscape' ? slideRoom : sheetRoom
      const before = sheet.style.cssText
      // As it looks on paper.
      Object.assign(sheet.style, { width: `${room.width}px`, maxWidth: 'none', minHeight: '0', padding: '0' })
      // Its head begins a little lower there.
      const scale = scaleToFit(sheet.offsetHeight + 24, room.height)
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
