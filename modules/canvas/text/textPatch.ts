import { readAlphaColor, writeAlphaColor } from '~/modules/canvas/editor/inspector/alphaColor'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { TextRun } from '~/shared/drawing/page/textFields'
import { normalizeStyleSpans, tagsToSpans } from '~/shared/drawing/elements/text/styleSpans'

const cssNames = {
  fill: 'color',
  fontFamily: 'font-family',
  fontSize: 'font-size',
  fontWeight: 'font-weight',
  fontStyle: 'font-style',
  textDecoration: 'text-decoration-line',
  letterSpacing: 'letter-spacing',
  textBackgroundColor: 'background-color',
} as const
export type StyleKey = keyof typeof cssNames
/** Where the run of a text keeps it. */
export const runFieldOf = (key: StyleKey) => (key === 'textBackgroundColor' ? 'highlightColor' : key)
export const isStyleKey = (key: string): key is StyleKey => key in cssNames

const asText = (value: unknown): string => (typeof value === 'string' || typeof value === 'number' ? String(value) : '')
const plain: ElementPatch = { fontWeight: '400', fontStyle: 'normal', textDecoration: 'none' }

/** A look as style sheets write it; nothing where words cannot have it of their own. */
export function stylesOf(look: ElementPatch): Record<string, string> {
  const written = (key: StyleKey, value: unknown) => {
    if (key === 'fontSize') return `${asText(value)}px`
    if (key === 'letterSpacing') return `${asText(value)}em`
    if (key === 'fontFamily') return `"${asText(value).replace(/["\\]/g, '')}", sans-serif`
    return asText(value ?? plain[key])
  }
  const given = Object.entries(look).filter(([key]) => isStyleKey(key))
  return Object.fromEntries(given.map(([key, value]) => [cssNames[key as StyleKey], written(key as StyleKey, value)]))
}

/** Words can be underlined and struck through at once. */
export const decorationsOf = (lines: string | undefined): string[] =>
  (lines ?? '').split(' ').filter((part) => part && part !== 'none')

/** The first of a list of families, without quotes. */
export const familyNameOf = (list: string): string => (list.split(',')[0] ?? '').replace(/["']/g, '').trim()

/** One form for the same look, however it is stored. */
export function normalStyle(key: StyleKey, value: unknown): string {
  const text = asText(value).replace('!important', '').trim()
  if (key === 'fontWeight') return { '': '400', normal: '400', bold: '700' }[text] ?? text
  if (key === 'fontStyle') return text || 'normal'
  if (key === 'textDecoration') return text || 'none'
  if (key === 'fontSize' || key === 'letterSpacing')
    return Number.isNaN(Number.parseFloat(text)) ? text : String(Number.parseFloat(text))
  if (key === 'fontFamily') return familyNameOf(text).toLowerCase()
  return /^(#|rgb|transparent)/i.test(text) ? writeAlphaColor(readAlphaColor(text)) : text.toLowerCase()
}

/**
 * A look for the whole of a text. Words that looked like the text before follow it; those with a look of their own keep
 * it, unless all are meant.
 */
export function applyStyleToWholeText(
  element: CanvasElement,
  key: StyleKey,
  value: unknown,
  previous: unknown = element[key],
  isForced = false,
): ElementPatch {
  const { richText, content } = element
  const before = normalStyle(key, previous)
  const follows = (own: unknown) => isForced || normalStyle(key, own) === before
  const patch: ElementPatch = { [key]: value }
  const field = runFieldOf(key)
  if (Array.isArray(content)) {
    patch.content = content.map((run): TextRun => {
      if (run[field] === undefined || !follows(run[field])) return run
      const { [field]: _own, ...others } = run
      return others
    })
  }
  if (richText?.includes('<')) {
    // Never part of the page: nothing in it loads or runs.
    const template = document.createElement('template')
    template.innerHTML = richText
    tagsToSpans(template.content)
    for (const node of template.content.querySelectorAll<HTMLElement>('[style]')) {
      const own = node.style.getPropertyValue(cssNames[key])
      if (own && follows(own)) node.style.removeProperty(cssNames[key])
    }
    normalizeStyleSpans(template.content)
    patch.richText = template.innerHTML
  }
  return patch
}

/** Gives words that have a colour of their own another one, where there is one for it. */
export function recoloredWords(
  { richText, content }: CanvasElement,
  replace: (color: unknown) => string | undefined,
): ElementPatch {
  const patch: ElementPatch = {}
  const next = (own: unknown) => replace(normalStyle('fill', own))
  if (Array.isArray(content) && content.some(({ fill }) => fill && next(fill)))
    patch.content = content.map((run) => (run.fill ? { ...run, fill: next(run.fill) ?? run.fill } : run))
  if (richText?.includes('color')) {
    const template = document.createElement('template')
    template.innerHTML = richText
    let isChanged = false
    for (const { style } of template.content.querySelectorAll<HTMLElement>('[style]')) {
      const color = style.color && next(style.color)
      if (!color) continue
      style.color = color
      isChanged = true
    }
    if (isChanged) patch.richText = template.innerHTML
  }
  return patch
}

/** Any look for the whole of a text, with what follows from it for its words. */
export function textPatch(element: CanvasElement, look: ElementPatch, isForced = false): ElementPatch {
  // It comes with its words, which say all themselves.
  if ('richText' in look) return look
  let patch = look
  for (const [key, value] of Object.entries(look)) {
    if (!isStyleKey(key)) continue
    // Words never keep another family without being asked to: the whole text takes the new one.
    const next = applyStyleToWholeText(
      { ...element, ...patch, [key]: element[key] },
      key,
      value,
      element[key],
      isForced || key === 'fontFamily',
    )
    patch = { ...patch, ...next }
  }
  return patch
}
