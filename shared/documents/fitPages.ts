/** What a sheet on its side has room for within its margins, in pixels. */
const slideRoom = { width: 1009, height: 680 }
/** Smaller letters could not be read from a chair. */
const smallest = 0.4

/** Makes a document ready for paper: its ground reaches the edges, and every slide keeps to one page. */
export function fitPages(page: Document): void {
  const sheet = page.querySelector('.zorvex-doc')
  const look = sheet && page.defaultView?.getComputedStyle(sheet)
  if (look) {
    const style = page.createElement('style')
    style.textContent = `@page{background:${look.backgroundColor}}body{background:none!important}`
    page.head.append(style)
  }
  for (const slide of page.querySelectorAll<HTMLElement>('.slide')) {
    slide.style.width = `${slideRoom.width}px`
    const height = slide.offsetHeight
    slide.style.width = ''
    if (height > slideRoom.height) slide.style.zoom = String(Math.max(smallest, slideRoom.height / height))
  }
}
