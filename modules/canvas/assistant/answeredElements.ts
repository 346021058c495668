import { type BrandLogo, pickLogoForBackground } from '~/shared/brand/brandLogos'
import { getDefaultTextStyle } from '~/modules/canvas/text/defaultTextStyle'
import { ink } from '~/modules/canvas/tools/newElements'
import { pictureFrame } from '~/modules/canvas/tools/newFrame'
import type { PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement, NewElement } from '~/shared/drawing/page/element'
import { cleanFields, isPathData } from './editFields'
import type { FindPicture, PlacedPicture } from './editResult'
import { namedSizes } from './gradients'

type Page = { width: number; height: number; background?: PageBackground }
type Given = Record<string, unknown>
export type Sources = { findPicture: FindPicture; logos: BrandLogo[] }

const kinds: Record<string, NewElement['type']> = {
  text: 'text',
  rectangle: 'rectangle',
  circle: 'circle',
  ellipse: 'circle',
  shape: 'svg-path',
  path: 'svg-path',
  'svg-path': 'svg-path',
  image: 'image',
  photo: 'image',
  logo: 'logo',
}

const stringOf = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

/** Without a picture its place stays, so that the person can fill it. */
const orNothing = (work: Promise<PlacedPicture>): Promise<PlacedPicture | undefined> =>
  work.catch((error: unknown) => {
    console.warn('No picture for the design:', error)
    return undefined
  })

async function newElement(given: Given, page: Page, { findPicture, logos }: Sources): Promise<NewElement | undefined> {
  const type = kinds[stringOf(given.type)]
  if (!type) return undefined
  const unit = Math.min(page.width, page.height)
  const fields = cleanFields({ type }, given)
  const side = Math.round(unit * 0.3)
  const box = { x: 0, y: 0, width: side, height: side }
  if (type === 'text') {
    const named = namedSizes[stringOf(given.fontSize)]
    const fontSize = named ? Math.round((named * unit) / 1080) : (fields.fontSize ?? Math.round(unit * 0.04))
    if (!fields.text && !fields.richText) return undefined
    const look = { ...getDefaultTextStyle(), fill: ink, textAlign: 'left' as const }
    return { ...box, width: Math.round(page.width * 0.8), ...look, ...fields, fontSize, type }
  }
  if (type === 'svg-path') {
    const svgPathData = stringOf(given.svgPathData)
    if (!isPathData(svgPathData)) return undefined
    return { ...box, fill: ink, ...fields, type, svgPathData, svgViewBox: '0 0 100 100' }
  }
  if (type === 'logo') {
    const logo = pickLogoForBackground(logos, page.background?.color)
    if (!logo) return undefined
    const file = { imageSrc: logo.url, imageStorageKey: logo.storageKey, name: logo.name }
    const ofBrand = { brandAssetId: logo.id, brandAssetClass: 'logo', imageObjectFit: 'contain' as const }
    return { ...box, ...fields, type, ...file, ...ofBrand }
  }
  if (type === 'image') {
    const prompt = stringOf(given.imagePrompt) || stringOf(given.prompt) || stringOf(given.name)
    const picture = prompt ? await orNothing(findPicture(prompt, { ...box, ...fields })) : undefined
    if (!picture)
      return { ...pictureFrame({ ...box, ...fields }, 'rectangle', prompt.slice(0, 80) || 'Image'), ...fields }
    return { ...box, imageObjectFit: 'cover', alt: prompt.slice(0, 200), ...fields, type, ...picture }
  }
  return { ...box, fill: '#d8dce4', ...fields, type }
}

const mostElements = 300

/** The elements that an answer describes, the lowest first. What makes no element is left out. */
export async function elementsOfAnswer(given: Given[], page: Page, sources: Sources): Promise<CanvasElement[]> {
  const made: CanvasElement[] = []
  for (const one of given.slice(0, mostElements)) {
    // oxlint-disable-next-line no-await-in-loop -- each picture costs its workspace something, and may be the last that it has
    const element = typeof one === 'object' && one !== null ? await newElement(one, page, sources) : undefined
    if (element) made.push({ ...element, id: crypto.randomUUID() })
  }
  return made
}

/** The ground that an answer describes for a page. */
export async function groundOfAnswer(
  given: Given | string | undefined,
  page: Page,
  { findPicture }: Partial<Sources>,
): Promise<PageBackground | undefined> {
  if (!given) return undefined
  const { color, gradient, imagePrompt } = typeof given === 'string' ? { color: given } : (given as Given)
  const { id, ruledAs } = page.background ?? {}
  const own = { ...(id && { id }), ...(ruledAs && { ruledAs }) }
  const paint = (value: unknown) => cleanFields({ type: 'rectangle' }, { fill: value }).fill
  const wish = stringOf(imagePrompt)
  const picture = findPicture && wish ? await orNothing(findPicture(wish, page)) : undefined
  if (picture) return { ...own, type: 'image', ...picture, imageSize: 'cover', imagePosition: 'center' }
  const wanted = paint(gradient) ?? paint(color)
  if (typeof wanted !== 'string') return undefined
  return wanted.includes('gradient(')
    ? { ...own, type: 'gradient', gradient: wanted }
    : { ...own, type: 'color', color: wanted }
}
