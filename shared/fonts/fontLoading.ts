import { withoutTag } from '~/packages/core/documents/fontNames'
import { scriptFamily } from '~/packages/core/documents/scriptFamily'
import { fontStylesheet, fontVariants } from '~/packages/core/documents/webFonts'
import { backendAddress } from '~/packages/db/backendSettings'
import { createObservable } from '~/shared/editor/observable'

export type WorkspaceFont = {
  id?: string
  workspaceFontId?: string
  name: string
  url?: string
  /** The rules of a web font service, in place of a file. */
  sheet?: string
  /** Of a family with several files. */
  weight?: string
  style?: string
}

/** Files come from our own address, never from a stranger's, who would learn who reads. */
export const isOwnAddress = (url: string | null): url is string =>
  !!url && (url.startsWith('blob:') || URL.parse(url, backendAddress)?.origin === new URL(backendAddress).origin)

/** What every page of the application has already. */
const provided = new Set(['golos text', 'funnel display', 'sans-serif', 'serif', 'monospace', 'system-ui'])
const attempted = new Set<string>()
const stylesheets = new WeakMap<Document, Map<string, Promise<void>>>()

/** Families that were asked for and are not to be had. */
export const missingFonts = createObservable<ReadonlySet<string>>(new Set())

const noteMissing = (family: string) => missingFonts.set(new Set([...missingFonts.get(), family]))

function noteLoaded(family: string): void {
  const missing = new Set(missingFonts.get())
  if (missing.delete(family)) missingFonts.set(missing)
}

/** As a text between quotes in a style sheet, whatever signs it holds. */
const quoted = (text: string) => `'${text.replace(/[\\'"\n\r<>]/g, (sign) => `\\${sign.charCodeAt(0).toString(16)} `)}'`

/** After so long a file that did not come is tried again. */
const pause = 15_000

/** Loads one file of a typeface. A failure is kept in mind for a moment, and thrown at nobody. */
export async function loadFontFace(
  family: string,
  url: string,
  { weight = '400', style = 'normal' } = {},
): Promise<void> {
  const name = family.trim()
  const key = `${name}:${url}:${weight}:${style}`
  if (!name || !url || provided.has(name.toLowerCase()) || attempted.has(key)) return
  attempted.add(key)
  try {
    const face = new FontFace(name, `url(${quoted(url)})`, { weight: String(weight), style })
    document.fonts.add(await face.load())
    noteLoaded(name)
  } catch {
    noteMissing(name)
    setTimeout(() => attempted.delete(key), pause)
  }
}

/** Adds the rules of typefaces to a document, once. Whoever asks again waits for the same ones. */
export function loadFontStylesheet(url: string, target: Document = document): Promise<void> {
  const known = stylesheets.get(target) ?? new Map<string, Promise<void>>()
  stylesheets.set(target, known)
  const before = url ? known.get(url) : Promise.resolve()
  if (before) return before
  const link = target.createElement('link')
  Object.assign(link, { rel: 'stylesheet', crossOrigin: 'anonymous', href: url })
  const arrived = new Promise<void>((resolve) => {
    link.addEventListener('load', () => resolve())
    link.addEventListener('error', () => resolve())
  })
  known.set(url, arrived)
  target.head.append(link)
  return arrived
}

const formats: Record<string, string> = { woff2: 'woff2', woff: 'woff', otf: 'opentype' }

type ScopedFace = { family: string; url: string; weight?: string; style?: string; format?: string; target?: Document }

/** A typeface for a document, such as that of a frame. Nothing where that has it already. */
export function injectScopedFontFace({
  family,
  url,
  weight = '400',
  style = 'normal',
  ...more
}: ScopedFace): HTMLStyleElement | undefined {
  const { target = document, format = formats[/\.(\w+)(?:\?|$)/.exec(url)?.[1] ?? ''] ?? 'truetype' } = more
  const id = `fls-fontface-${family.replace(/[^\w-]/g, '-')}-${weight}-${style}`
  if (!family || !url || target.getElementById(id)) return undefined
  const sheet = target.createElement('style')
  sheet.id = id
  sheet.dataset.flsFont = family
  const look = `font-weight:${weight.replace(/[^\w. ]/g, '')};font-style:${style.replace(/[^\w. -]/g, '')}`
  sheet.textContent = `@font-face{font-family:${quoted(family)};${look};src:url(${quoted(url)}) format('${format}');font-display:swap;}`
  target.head.append(sheet)
  return sheet
}

/** Makes the workspace's own files known to the page. A browser fetches only those that a text shows. */
export function offerFontFiles(files: WorkspaceFont[], target: Document = document): void {
  for (const { name, url, sheet, weight, style } of files) {
    if (url) injectScopedFontFace({ family: name, url, weight, style, target })
    else if (sheet) void loadFontStylesheet(sheet, target)
  }
}

/** Whether letters are shown in a family itself: they are then of another width than those that would stand in. */
export function hasLetters(family: string, text: string): boolean {
  const context = document.createElement('canvas').getContext('2d')
  const widthIn = (font: string) => {
    if (!context) return 0
    context.font = `40px ${font}`
    return context.measureText(text).width
  }
  return ['serif', 'monospace'].some((other) => widthIn(`${quoted(family)}, ${other}`) !== widthIn(other))
}

/** Whether the device has a family itself. */
const isInstalled = (family: string) => hasLetters(family, 'Glazes, 0123')

/** Whether its files came with what is shown: then no other one is looked for. */
const cameAlong = (family: string, target: Document) =>
  withoutTag(family) !== family &&
  Array.from(target.querySelectorAll<HTMLElement>('[data-fls-font]')).some(({ dataset }) => dataset.flsFont === family)

const asked = new Map<string, Promise<void>>()

async function loadOffered(family: string, weights: number[], target: Document, sheet?: string): Promise<void> {
  if (!sheet && !fontVariants(family)) {
    if (isInstalled(family)) return
    const [{ resolveFallbackFont }, { inferDescriptor }] = await Promise.all([
      import('./resolveFallbackFont'),
      import('./FontRegistry'),
    ])
    const { weight, style } = inferDescriptor('', family)
    if (await resolveFallbackFont(family, String(weight), style, target)) return
    const { restoreStyleSuffixAlias } = await import('./restoreStyleSuffixAlias')
    if (!(await restoreStyleSuffixAlias(family))) noteMissing(family)
    return
  }
  await loadFontStylesheet(sheet ?? fontStylesheet(family), target)
  const faces = await Promise.all(weights.map((weight) => target.fonts.load(`${weight} 16px ${quoted(family)}`)))
  if (faces.every((found) => found.length === 0)) noteMissing(family)
  else noteLoaded(family)
}

/** Sees to it that a text can be shown in a family, wherever that comes from. */
export function ensureFontLoaded(
  family: string,
  fonts: WorkspaceFont[] = [],
  weights: number[] = [400],
  target: Document = document,
  fontId?: string,
): Promise<void> {
  const name = family.trim()
  if (!name || provided.has(name.toLowerCase())) return Promise.resolve()
  if (name === scriptFamily) return loadFontStylesheet(fontStylesheet('Noto Sans'), target)
  if (cameAlong(name, target)) {
    const loading = weights.map((weight) => target.fonts.load(`${weight} 16px ${quoted(name)}`))
    return Promise.allSettled(loading).then(() => undefined)
  }
  const own = fonts.filter((font) =>
    fontId ? fontId === (font.workspaceFontId ?? font.id) : font.name.toLowerCase() === name.toLowerCase(),
  )
  const files = own.flatMap(({ url, weight, style }) => (url ? [{ url, weight, style }] : []))
  if (files.length) {
    // As rules of the document they also get into pictures of a page, and browsers fetch what is used.
    for (const file of files) injectScopedFontFace({ family: name, ...file, target })
    const wanted = files.filter(({ weight = '400' }) => weights.includes(Number(weight)))
    const needed = target === document ? (wanted.length ? wanted : files.slice(0, 1)) : []
    return Promise.all(needed.map(({ url, ...look }) => loadFontFace(name, url, look))).then(() => undefined)
  }
  const sheet = own.find((font) => font.sheet)?.sheet
  const key = `${name} ${weights.join()} ${sheet ?? ''}`
  const before = target === document ? asked.get(key) : undefined
  const loading = before ?? loadOffered(name, weights, target, sheet).catch(() => noteMissing(name))
  if (target === document) asked.set(key, loading)
  return loading
}
