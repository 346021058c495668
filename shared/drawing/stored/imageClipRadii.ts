import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { cornersOfRectangle } from './roundedRectangle'

const toHundredth = (value: number) => Math.round(value * 100) / 100

/** A picture cut to a rectangle with round corners gets corners in place of the path, so that people can change them. */
export function clipPathToBorderRadius(element: CanvasElement): CanvasElement {
  const { type, clipPath, borderRadius = 0, width = 0, height = 0 } = element
  if (type !== 'image' || !clipPath?.d || borderRadius > 0) return element
  const corners = cornersOfRectangle(clipPath.d, width, height)?.map(toHundredth)
  if (!corners) return element
  const [borderRadiusTopLeft, borderRadiusTopRight, borderRadiusBottomRight, borderRadiusBottomLeft] = corners
  const { clipPath: _, ...rest } = element
  return {
    ...rest,
    borderRadiusTopLeft,
    borderRadiusTopRight,
    borderRadiusBottomRight,
    borderRadiusBottomLeft,
    borderRadiusLinked: corners.every((radius) => radius === corners[0]),
    borderRadius: Math.max(...corners),
  }
}

/** The same list when no picture changes. */
export function normalizeImageClipRadii<Page extends DesignPage>(pages: Page[]): Page[] {
  if (!Array.isArray(pages)) return pages
  const normal = pages.map((page) => {
    if (!page?.elements?.length) return page
    const elements = page.elements.map((element) => (element ? clipPathToBorderRadius(element) : element))
    return elements.some((element, index) => element !== page.elements[index]) ? { ...page, elements } : page
  })
  return normal.some((page, index) => page !== pages[index]) ? normal : pages
}
