import { parseCssColor } from '~/packages/core/brand/parseCssColor'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { fetchTemplateContent } from '~/shared/drawing/templates/templateContent'

/** The look of a template in a few words. */
export type TemplateSignature = {
  id: string
  name: string
  category: string
  /** At most five. */
  colors: string[]
  /** At most three families. */
  fonts: string[]
  layoutHint: string
  /** "2 text, 1 image"; empty until the template was read. */
  elementCounts: string
  /** How its headline begins. */
  headlineHint: string
  dimensions: string
  tags: string[]
  source: 'template' | 'style-preset'
  toneDescriptors: string[]
}

type Row = {
  id: string
  name: string
  category?: string | null
  tags?: string[] | null
  width: number
  height: number
  colors_used?: string[]
  fonts_used?: string[]
}

/** "dark", "warm" and the like, as the first colours of a design say it. */
export function colorToneDescriptors(colors: string[]): string[] {
  const tones = colors.slice(0, 3).flatMap((color) => {
    if (!/^#[\da-f]{6}$/i.test(color)) return []
    const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16))
    const brightness = (299 * red + 587 * green + 114 * blue) / 1000
    const most = Math.max(red, green, blue)
    return [
      ...(brightness < 50 ? ['dark'] : brightness > 200 ? ['light'] : []),
      ...(red === most && red > 150 ? ['warm'] : []),
      ...(green === most && green > 120 ? ['green'] : []),
      ...(blue === most && blue > 120 ? ['cool'] : []),
    ]
  })
  return [...new Set(tones)]
}

const isGrey = (color: string): boolean => {
  const parts = [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16))
  return Math.max(...parts) - Math.min(...parts) < 24
}

/** The same of a design whose first colour lies behind all: greys say how bright it is, and nothing of its warmth. */
export function tonesOfDesign([ground = '', ...others]: string[]): string[] {
  const brightness = colorToneDescriptors([ground]).filter((tone) => tone === 'dark' || tone === 'light')
  const hues = colorToneDescriptors([ground, ...others].filter((color) => !isGrey(color)))
  return [...new Set([...brightness, ...hues.filter((tone) => tone !== 'dark' && tone !== 'light')])]
}

/** How texts and pictures lie on a page. */
export function classifyTemplateLayout(elements: CanvasElement[], width: number, _height: number): string {
  if (elements.length === 0) return 'free-layout'
  const line = width / 2
  const middles = elements.filter(({ type }) => type === 'text').map(({ x = 0, width: wide = 0 }) => x + wide / 2)
  const centred = middles.filter((middle) => Math.abs(middle - line) < 0.15 * width)
  if (middles.length > 0 && centred.length >= 0.7 * middles.length)
    return elements.some(({ type }) => type === 'image') ? 'centered-hero' : 'centered-text'
  const isSplit = middles.some((middle) => middle < line) && middles.some((middle) => middle >= line)
  return isSplit ? 'split-left' : 'stacked-vertical'
}

/** What its kind and size let expect, before the template is read. */
function layoutOfKind({ category, tags, width, height }: Row): string {
  const words = [category ?? '', ...(tags ?? [])].join(' ').toLowerCase()
  if (/menu|meny|list|document|report|resume/.test(words)) return 'stacked-vertical'
  if (width > height * 1.3) return 'split-left'
  return /post|story|social|poster|invitation/.test(words) ? 'centered-hero' : 'free-layout'
}

export function templateToSignature(row: Row): TemplateSignature {
  const { id, name, category, tags, width, height, colors_used: used = [], fonts_used: fonts = [] } = row
  const colors = used.slice(0, 5)
  return {
    id,
    name,
    category: category || 'general',
    colors,
    fonts: fonts.slice(0, 3),
    layoutHint: layoutOfKind(row),
    elementCounts: '',
    headlineHint: '',
    dimensions: `${width}×${height}`,
    tags: tags ?? [],
    source: 'template',
    toneDescriptors: colorToneDescriptors(colors),
  }
}

export const firstFamily = (list: string): string => (list.split(',')[0] ?? '').replaceAll(/["']/g, '').trim()

const kindOf = ({ type }: CanvasElement) => (['frame', 'image', 'text'].includes(type) ? type : 'shape')

function countsOf(elements: CanvasElement[]): string {
  const counts = new Map<string, number>()
  for (const element of elements) counts.set(kindOf(element), (counts.get(kindOf(element)) ?? 0) + 1)
  return [...counts].map(([kind, count]) => `${count} ${kind}`).join(', ')
}

/** The colours that cover most, and the typefaces of the largest texts. */
function looksOf({ elements, background }: DesignPage) {
  const area = new Map<string, number>()
  const add = (paint: unknown, size: number) => {
    const color = typeof paint === 'string' ? parseCssColor(paint)?.slice(0, 7).toUpperCase() : undefined
    if (color) area.set(color, (area.get(color) ?? 0) + size)
  }
  add(background?.color, Infinity)
  for (const { fill, width = 0, height = 0 } of elements) add(fill, width * height)
  const texts = elements.toSorted((one, other) => (other.fontSize ?? 0) - (one.fontSize ?? 0))
  return {
    colors: [...area].toSorted(([, one], [, other]) => other - one).map(([color]) => color),
    fonts: [...new Set(texts.flatMap(({ fontFamily }) => (fontFamily ? firstFamily(fontFamily) : [])))],
  }
}

/** What lies on the first page of a template; null where that can't be read. */
export async function loadTemplateStructure(id: string) {
  const page = await fetchTemplateContent(id).then(
    (content) => content?.pages[0],
    () => undefined,
  )
  if (!page || page.elements.length === 0) return null
  const { elements, width, height } = page
  const headline = elements
    .filter(({ type, text }) => type === 'text' && text?.trim())
    .reduce<CanvasElement | undefined>(
      (best, next) => (best && (best.fontSize ?? 0) >= (next.fontSize ?? 0) ? best : next),
      undefined,
    )
  return {
    elementCounts: countsOf(elements),
    headlineHint: (headline?.text ?? '').trim().split(/\s+/).slice(0, 5).join(' '),
    layoutHint: classifyTemplateLayout(elements, width, height),
    elementTree: elements,
    ...looksOf(page),
  }
}

/** Signatures with what only the templates themselves can say. One that can't be read stays as it is. */
export const enrichTemplateSignatures = (signatures: TemplateSignature[]): Promise<TemplateSignature[]> =>
  Promise.all(
    signatures.map(async (signature) => {
      const { id, source, elementCounts, headlineHint } = signature
      if (elementCounts || headlineHint || source === 'style-preset') return signature
      const read = await loadTemplateStructure(id)
      if (!read) return signature
      const colors = signature.colors.length > 0 ? signature.colors : read.colors.slice(0, 5)
      return {
        ...signature,
        elementCounts: read.elementCounts,
        headlineHint: read.headlineHint,
        layoutHint: read.layoutHint,
        colors,
        fonts: signature.fonts.length > 0 ? signature.fonts : read.fonts.slice(0, 3),
        toneDescriptors: colorToneDescriptors(colors),
      }
    }),
  )
