const asDataUrl = (svg: string) => `data:image/svg+xml,${encodeURIComponent(svg)}`

function readDataUrl(url: string): string | undefined {
  const comma = url.indexOf(',')
  if (!url.startsWith('data:image/svg+xml') || comma < 0) return undefined
  const text = url.slice(comma + 1)
  if (!/;base64/i.test(url.slice(0, comma))) return decodeURIComponent(text)
  return new TextDecoder().decode(Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0)))
}

/** Changes the parts of a drawing that a selector names. What is no drawing, or has no such parts, comes back as it is. */
export function transformSvgDataUrl(
  url: string,
  selector: string,
  edit: (part: Element) => void,
  editRoot?: (root: Element) => void,
): string {
  try {
    const root = new DOMParser().parseFromString(readDataUrl(url) ?? '', 'image/svg+xml').documentElement
    const parts = root.localName === 'svg' ? root.querySelectorAll(selector) : []
    if (parts.length === 0) return url
    for (const part of parts) edit(part)
    editRoot?.(root)
    return asDataUrl(new XMLSerializer().serializeToString(root))
  } catch {
    return url
  }
}

/** Makes room around a drawing, always counted from its own box. */
export function padSvgViewBox(root: Element, padding: number): void {
  const base = root.getAttribute('data-base-viewbox') ?? root.getAttribute('viewBox')
  if (!base) return
  root.setAttribute('data-base-viewbox', base)
  const [x = Number.NaN, y = Number.NaN, width = 0, height = 0] = base
    .trim()
    .split(/[\s,]+/)
    .map(Number)
  if (![x, y, width, height].every(Number.isFinite) || width <= 0 || height <= 0) return
  const [wide, high] = [width + 2 * padding, height + 2 * padding]
  root.setAttribute('viewBox', [x - padding, y - padding, wide, high].join(' '))
  root.setAttribute('width', String(wide))
  root.setAttribute('height', String(high))
}

export type Outline = { color: string; width: number; style: string }

const parts = 'rect, circle, ellipse, polygon, polyline, path, line'

function dash(element: Element, { width, style }: Outline): void {
  const dashes = { dashed: [2 * width, width, 'butt'], dotted: [0, 1.8 * width, 'round'] }[style]
  if (!dashes) return element.removeAttribute('stroke-dasharray')
  element.setAttribute('stroke-dasharray', `${dashes[0]} ${dashes[1]}`)
  element.setAttribute('stroke-linecap', String(dashes[2]))
  return undefined
}

const isSeen = ({ width, style }: Outline) => style !== 'none' && width > 0

/** Draws the line around a shape. */
export function applyShapeOutline(url: string, outline: Outline): string {
  const { color, width } = outline
  const isDrawn = isSeen(outline)
  return transformSvgDataUrl(
    url,
    parts,
    (part) => {
      part.setAttribute('stroke', isDrawn ? color : 'none')
      if (!isDrawn) return part.removeAttribute('stroke-dasharray')
      part.setAttribute('stroke-width', String(width))
      part.setAttribute('stroke-linejoin', 'round')
      return dash(part, outline)
    },
    (root) => padSvgViewBox(root, isDrawn ? Math.ceil(width) : 0),
  )
}

/** Fills a shape, or leaves it open with "none". */
export const applyShapeFill = (url: string, color: string): string =>
  transformSvgDataUrl(url, parts, (part) => part.setAttribute('fill', color))

/** Draws an icon again: its lines take all of this from the drawing around them. */
export const paintIcon = (url: string, { fill, ...outline }: Outline & { fill: string }): string =>
  transformSvgDataUrl(
    url,
    parts,
    () => undefined,
    (root) => {
      root.setAttribute('stroke', isSeen(outline) ? outline.color : 'none')
      root.setAttribute('stroke-width', String(outline.width))
      root.setAttribute('fill', fill)
      root.setAttribute('stroke-linecap', 'round')
      dash(root, outline)
    },
  )

/** What panels say of an element that is to come into the text. */
export type PanelElement = {
  svgContent?: string
  svgIsFullDocument?: boolean
  svgPathData?: string
  svgViewBox?: string
  fill?: string
  stroke?: string
  strokeWidth?: number
  width?: number
  height?: number
  imageSrc?: string
  src?: string
  name?: string
  iconName?: string
}

const namespace = 'http://www.w3.org/2000/svg'

/** An element of a panel as a picture of the text; nothing for those that are none. */
export function elementToImageAttrs(kind: string, element: PanelElement | undefined) {
  if (!element) return undefined
  const { name, fill, iconName, width = 80, height = 80 } = element
  if (element.svgContent && element.svgIsFullDocument) {
    const color = fill && fill !== 'currentColor' ? fill : '#333333'
    const src = asDataUrl(element.svgContent.replaceAll('currentColor', color))
    return { src, alt: name ?? 'Element', isShape: true, ...(iconName && { iconName, iconColor: color }) }
  }
  if (kind === 'svg-path' && element.svgPathData) {
    const svg = document.createElementNS(namespace, 'svg')
    const path = document.createElementNS(namespace, 'path')
    const color = fill ?? '#0f172a'
    const own = { viewBox: element.svgViewBox ?? `0 0 ${width} ${height}`, width, height }
    const drawn = { d: element.svgPathData, fill: color }
    const line = element.stroke && { stroke: element.stroke, 'stroke-width': element.strokeWidth ?? 1 }
    for (const [key, value] of Object.entries(own)) svg.setAttribute(key, String(value))
    for (const [key, value] of Object.entries({ ...drawn, ...line })) path.setAttribute(key, String(value))
    svg.append(path)
    const src = asDataUrl(new XMLSerializer().serializeToString(svg))
    return { src, alt: name ?? 'Shape', isShape: true, fillColor: color }
  }
  const src = kind === 'image' ? (element.imageSrc ?? element.src) : undefined
  return src ? { src, alt: name ?? 'Image' } : undefined
}
