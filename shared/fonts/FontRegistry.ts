export type FontDescriptor = { family: string; weight: number; style: 'normal' | 'italic' | 'oblique' }
type FontMetrics = { unitsPerEm: number; ascender: number; descender: number; lineGap: number }

export type FontEntry = {
  id: string
  postscriptName: string
  familyName: string
  /** "Bold Italic" */
  subfamilyName: string
  fullName: string
  descriptor: FontDescriptor
  /** Absent for a web font that has not arrived. */
  fontData?: Uint8Array<ArrayBuffer>
  source: 'embedded' | 'uploaded' | 'web'
  sourceUrl?: string
  metrics: FontMetrics
  encoding?: unknown
  glyphMap: Map<string, unknown>
  unicodeMap: Map<number, unknown>
  /** From the codes of a file to the text that they stand for. */
  toUnicodeMap: Map<number, string>
  isSubset: boolean
  /** The tag before "+" in the name of a font of which a file holds only some signs. */
  subsetPrefix?: string
  usedGlyphs: Set<number>
  isLoaded: boolean
  loadError?: string
}

type EmbeddedFont = Pick<FontEntry, 'postscriptName' | 'familyName'> & { fontData: Uint8Array<ArrayBuffer> } & Partial<
    Pick<
      FontEntry,
      'id' | 'subfamilyName' | 'fullName' | 'source' | 'encoding' | 'toUnicodeMap' | 'isSubset' | 'subsetPrefix'
    >
  >
type WebFont = { familyName: string; url: string; weight?: number; style?: FontDescriptor['style'] }

const usualMetrics: FontMetrics = { unitsPerEm: 1000, ascender: 800, descender: -200, lineGap: 0 }
const weightNames: [pattern: RegExp, weight: number][] = [
  [/thin/, 100],
  [/(extra|ultra)light/, 200],
  [/light/, 300],
  [/medium/, 500],
  [/(semi|demi)bold/, 600],
  [/(extra|ultra)bold/, 800],
  [/black|heavy/, 900],
  [/bold/, 700],
]
const namesByWeight = ['Thin', 'ExtraLight', 'Light', '', 'Medium', 'SemiBold', 'Bold', 'ExtraBold']
const styleEnding =
  /-(regular|bold|italic|light|medium|semibold|black|thin|extralight|extrabold|bolditalic|boldoblique|oblique)$/

export function inferDescriptor(family: string, subfamily: string): FontDescriptor {
  const name = subfamily.toLowerCase()
  const weight = weightNames.find(([pattern]) => pattern.test(name))?.[1] ?? 400
  return { family, weight, style: name.includes('italic') ? 'italic' : name.includes('oblique') ? 'oblique' : 'normal' }
}

export function getSubfamilyFromDescriptor({ weight, style }: FontDescriptor): string {
  const name = namesByWeight[Math.max(0, Math.ceil(weight / 100) - 1)] ?? 'Black'
  const slant = { normal: '', italic: 'Italic', oblique: 'Oblique' }[style]
  return [name, slant].filter(Boolean).join(' ') || 'Regular'
}

const signatures: Record<string, string> = { wOF2: 'woff2', wOFF: 'woff', OTTO: 'opentype' }
const mimeTypes: Record<string, string> = { woff2: 'font/woff2', woff: 'font/woff', opentype: 'font/otf' }

export const detectFontFormat = (bytes: Uint8Array): string =>
  signatures[String.fromCharCode(...bytes.subarray(0, 4))] ?? 'truetype'

/** From the tables "head" and "hhea"; the usual ones where a file is packed or damaged. */
export function parseBasicMetrics(bytes: Uint8Array): FontMetrics {
  try {
    const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength)
    const tables = new Map<string, number>()
    for (let index = 0; index < view.getUint16(4); index++) {
      const at = 12 + index * 16
      tables.set(String.fromCharCode(...bytes.subarray(at, at + 4)), view.getUint32(at + 8))
    }
    const [head, hhea] = [tables.get('head'), tables.get('hhea')]
    if (head === undefined || hhea === undefined) return usualMetrics
    const [ascender, descender, lineGap] = [4, 6, 8].map((offset) => view.getInt16(hhea + offset))
    return { unitsPerEm: view.getUint16(head + 18), ascender: ascender!, descender: descender!, lineGap: lineGap! }
  } catch {
    return usualMetrics
  }
}

export function arrayBufferToBase64(bytes: Uint8Array): string {
  const parts: string[] = []
  for (let at = 0; at < bytes.length; at += 0x8000) parts.push(String.fromCharCode(...bytes.subarray(at, at + 0x8000)))
  return btoa(parts.join(''))
}

/** A rule that shows a font under any name, whatever form it has itself. */
export function buildFontFaceCss({ fontData }: FontEntry, family: string): string | null {
  if (!fontData) return null
  const format = detectFontFormat(fontData)
  const name = family.replace(/[\\'\n\r<>]/g, (sign) => `\\${sign.charCodeAt(0).toString(16)} `)
  return `@font-face {
  font-family: '${name}';
  font-weight: 400;
  font-style: normal;
  src: url(data:${mimeTypes[format] ?? 'font/ttf'};base64,${arrayBufferToBase64(fontData)}) format('${format}');
}`
}

type Stored = Omit<FontEntry, 'fontData' | 'glyphMap' | 'unicodeMap' | 'toUnicodeMap' | 'usedGlyphs'> & {
  fontData?: string
  glyphMap: [string, unknown][]
  unicodeMap: [number, unknown][]
  toUnicodeMap: [number, string][]
  usedGlyphs: number[]
}

/** All fonts at hand: those that came in files, those that were uploaded, and those of the web. */
export class FontRegistry {
  fonts = new Map<string, FontEntry>()
  fontsByName = new Map<string, string>()
  fontsByFamily = new Map<string, string[]>()
  fallbackChain: string[] = []

  private keep(entry: FontEntry, isWeb = false): FontEntry {
    const family = entry.familyName.toLowerCase()
    this.fonts.set(entry.id, entry)
    this.fontsByName.set(family, entry.id)
    if (isWeb) return entry
    this.fontsByName.set(entry.postscriptName.toLowerCase(), entry.id)
    this.fontsByFamily.set(family, [...(this.fontsByFamily.get(family) ?? []), entry.id])
    return entry
  }

  registerEmbeddedFont(font: EmbeddedFont): FontEntry {
    const { subfamilyName = 'Regular', familyName, fontData } = font
    return this.keep({
      source: 'embedded',
      fullName: `${familyName} ${subfamilyName}`,
      toUnicodeMap: new Map(),
      isSubset: false,
      ...font,
      id: font.id ?? `font-${crypto.randomUUID()}`,
      subfamilyName,
      descriptor: inferDescriptor(familyName, subfamilyName),
      metrics: parseBasicMetrics(fontData),
      glyphMap: new Map(),
      unicodeMap: new Map(),
      usedGlyphs: new Set(),
      isLoaded: true,
    })
  }

  /** A font that cannot be fetched is known all the same, with the reason. */
  async registerWebFont({ familyName, url, weight = 400, style = 'normal' }: WebFont): Promise<FontEntry> {
    const descriptor: FontDescriptor = { family: familyName, weight, style }
    const entry: FontEntry = {
      id: `font-${crypto.randomUUID()}`,
      postscriptName: familyName.replace(/\s+/g, ''),
      familyName,
      subfamilyName: getSubfamilyFromDescriptor(descriptor),
      fullName: familyName,
      descriptor,
      source: 'web',
      sourceUrl: url,
      metrics: usualMetrics,
      glyphMap: new Map(),
      unicodeMap: new Map(),
      toUnicodeMap: new Map(),
      isSubset: false,
      usedGlyphs: new Set(),
      isLoaded: false,
    }
    try {
      const answer = await fetch(url)
      if (!answer.ok) throw new Error(`Failed to load font: ${answer.status}`)
      const fontData = new Uint8Array(await answer.arrayBuffer())
      Object.assign(entry, { fontData, metrics: parseBasicMetrics(fontData), isLoaded: true })
    } catch (error) {
      entry.loadError = error instanceof Error && error.message ? error.message : 'Failed to load font'
    }
    return this.keep(entry, true)
  }

  getFont(id: string): FontEntry | undefined {
    return this.fonts.get(id)
  }

  addAlias(name: string, id: string): void {
    this.fontsByName.set(name, id)
  }

  /** Also by the names that files use: "ABCDEF+Sora", "Sora-Bold". */
  findFont(name: string): FontEntry | undefined {
    const wanted = name.toLowerCase().trim()
    const plus = wanted.indexOf('+', 1)
    const names = [wanted, plus > 0 ? wanted.slice(plus + 1) : '', wanted.replace(styleEnding, '')]
    const id = names.map((each) => each && this.fontsByName.get(each)).find(Boolean)
    return id ? this.fonts.get(id) : undefined
  }

  /** When an imported document is left, its fonts go with it. */
  releaseImportedFonts(): string[] {
    const removed = new Set(Array.from(this.fonts.values()).flatMap(({ id, source }) => (source === 'web' ? [] : [id])))
    for (const id of removed) this.fonts.delete(id)
    for (const [name, id] of this.fontsByName) if (removed.has(id)) this.fontsByName.delete(name)
    for (const [family, ids] of this.fontsByFamily) {
      const left = ids.filter((id) => !removed.has(id))
      if (left.length) this.fontsByFamily.set(family, left)
      else this.fontsByFamily.delete(family)
    }
    return Array.from(removed)
  }

  toCSSFontFace(id: string): string {
    const entry = this.fonts.get(id)
    return (entry && buildFontFaceCss(entry, entry.familyName)) ?? ''
  }

  toCSSFontFaceForFamily(family: string): string {
    const ids = this.fontsByFamily.get(family.toLowerCase()) ?? []
    return ids.map((id) => this.toCSSFontFace(id)).join('\n')
  }

  serialize(): string {
    const fonts = Array.from(this.fonts.values(), (entry): Stored => ({
      ...entry,
      fontData: entry.fontData && arrayBufferToBase64(entry.fontData),
      glyphMap: Array.from(entry.glyphMap),
      unicodeMap: Array.from(entry.unicodeMap),
      toUnicodeMap: Array.from(entry.toUnicodeMap),
      usedGlyphs: Array.from(entry.usedGlyphs),
    }))
    return JSON.stringify({ fonts, fallbackChain: this.fallbackChain })
  }

  static deserialize(text: string): FontRegistry {
    const registry = new FontRegistry()
    const { fonts, fallbackChain }: { fonts: Stored[]; fallbackChain?: string[] } = JSON.parse(text)
    for (const { fontData, ...font } of fonts) {
      registry.keep({
        ...font,
        ...(fontData !== undefined && { fontData: Uint8Array.from(atob(fontData), (sign) => sign.charCodeAt(0)) }),
        glyphMap: new Map(font.glyphMap),
        unicodeMap: new Map(font.unicodeMap),
        toUnicodeMap: new Map(font.toUnicodeMap),
        usedGlyphs: new Set(font.usedGlyphs),
      })
    }
    if (fallbackChain) registry.fallbackChain = fallbackChain
    return registry
  }
}

let registry: FontRegistry | undefined

/** One for the whole application. */
export const getFontRegistry = (): FontRegistry => (registry ??= new FontRegistry())
