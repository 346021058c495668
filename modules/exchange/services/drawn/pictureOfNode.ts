import { hasOtherScripts, scriptFamily } from '~/packages/core/documents/scriptFamily'
import { fontFamiliesOf } from '~/packages/core/documents/webFonts'
import { drawNodes } from '~/shared/drawing/page/drawNodes'
import type { Box } from '~/shared/drawing/vectors/geometry'

/** Sharp on paper, and no larger than browsers can draw. */
const sharpness = 300 / 96
const longestSide = 4096

/** What words take from what stands around them. */
const inherited = [
  'color',
  'direction',
  'font',
  'font-variation-settings',
  'letter-spacing',
  'line-height',
  'text-align',
  'text-transform',
  'white-space',
  'word-spacing',
]

/** How far a shadow or a blur may reach beyond its box. */
function reachOf({ filter, boxShadow, textShadow, webkitTextStrokeWidth }: CSSStyleDeclaration): number {
  const lengths = Array.from(`${filter} ${boxShadow} ${textShadow} ${webkitTextStrokeWidth}`.matchAll(/(-?[\d.]+)px/g))
  return Math.ceil(lengths.reduce((sum, [, length]) => sum + Math.abs(Number(length)) * 1.5, 4))
}

/** How far words along a curve reach beyond their box. */
function reachOfWords(element: Element): number {
  const words = element.querySelector('textPath')?.closest('text')
  if (!words) return 0
  const [box, seen] = [element.getBoundingClientRect(), words.getBoundingClientRect()]
  return Math.ceil(
    Math.max(0, box.left - seen.left, box.top - seen.top, seen.right - box.right, seen.bottom - box.bottom),
  )
}

function namesIn(element: Element): Set<string> {
  const holders = [element, ...element.querySelectorAll('[style*="font"], text, tspan')]
  const families = new Set(holders.flatMap((one) => fontFamiliesOf(getComputedStyle(one).fontFamily) ?? []))
  if (!hasOtherScripts(element.textContent)) families.delete(scriptFamily)
  return families
}

/** Something that files can't have, as a picture of itself without a ground. `isAlone` leaves out what lies in it. */
export async function pictureOfNode(
  element: HTMLElement | SVGSVGElement,
  box: Box,
  { isAlone = false, rules = {} }: { isAlone?: boolean; rules?: Record<string, string> } = {},
): Promise<{ picture: Blob; box: Box } | undefined> {
  const reach = reachOf(getComputedStyle(element)) + reachOfWords(element)
  const [width, height] = [box.width + 2 * reach, box.height + 2 * reach]
  const scale = Math.min(sharpness, longestSide / Math.max(width, height))
  const copy = element.cloneNode(!isAlone) as HTMLElement | SVGSVGElement
  const place = { position: 'absolute', inset: 'auto', left: `${reach}px`, top: `${reach}px`, margin: '0' }
  // The page gives it these where it draws the picture.
  const own = { transform: 'none', opacity: '1', 'mix-blend-mode': 'normal' }
  const size = { width: `${box.width}px`, height: `${box.height}px`, 'box-sizing': 'border-box' }
  for (const [name, value] of Object.entries({ ...place, ...own, ...size, ...rules }))
    copy.style.setProperty(name, value, 'important')
  const around = getComputedStyle(element.parentElement ?? element)
  const ground = document.createElement('div')
  for (const name of inherited) ground.style.setProperty(name, around.getPropertyValue(name))
  Object.assign(ground.style, { position: 'absolute', width: `${width}px`, height: `${height}px` })
  Object.assign(ground.style, { transformOrigin: '0 0', transform: `scale(${scale})` })
  ground.append(copy)
  const nodes = document.createElement('div')
  nodes.append(ground)
  const canvas = await drawNodes(nodes, namesIn(element), {
    width: Math.max(1, Math.round(width * scale)),
    height: Math.max(1, Math.round(height * scale)),
  })
  const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/png'))
  return picture ? { picture, box: { x: box.x - reach, y: box.y - reach, width, height } } : undefined
}
