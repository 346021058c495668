/** The shorter side of a page on which things of a usual size are seen well. */
const usualSide = 1080

type Size = { width: number; height: number }

/** By how much something of a usual size grows on a poster, and shrinks to take no more than a share of the page. */
export function scaleOnPage(page: Size, { width, height }: Size, share: number): number {
  const wanted = Math.max(1, Math.min(page.width, page.height) / usualSide)
  return Math.min(wanted, (page.width * share) / width, (page.height * share) / height)
}
