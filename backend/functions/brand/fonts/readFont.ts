import { promisify } from 'node:util'
import { brotliDecompress, inflate } from 'node:zlib'
import { weightFromName } from '~/packages/core/documents/fontNames'

const [unpack, inflated] = [promisify(brotliDecompress), promisify(inflate)]

/** What a font file says of itself. */
export type FontFacts = {
  family: string
  /** "Bold Italic" */
  subfamily: string
  /** Several of a file that holds all weights in one. */
  weights: number[]
  style: 'normal' | 'italic'
  stretch: string
}

/** Unpacked tables are small; a file that says otherwise is meant to harm. */
const mostBytes = 100 * 1024 * 1024
const wanted = new Set(['name', 'OS/2', 'head', 'fvar'])
export type Tables = Map<string, Buffer>

const tagAt = (file: Buffer, at: number) => file.toString('latin1', at, at + 4)

export function plainTables(file: Buffer): Tables {
  const tables: Tables = new Map()
  for (let index = 0; index < file.readUInt16BE(4); index++) {
    const at = 12 + index * 16
    const start = file.readUInt32BE(at + 8)
    tables.set(tagAt(file, at), file.subarray(start, start + file.readUInt32BE(at + 12)))
  }
  return tables
}

async function woffTables(file: Buffer): Promise<Tables> {
  const tables: Tables = new Map()
  for (let index = 0; index < file.readUInt16BE(12); index++) {
    const at = 44 + index * 20
    const tag = tagAt(file, at)
    const [start, packed, whole] = [4, 8, 12].map((offset) => file.readUInt32BE(at + offset)) as [
      number,
      number,
      number,
    ]
    if (!wanted.has(tag) || tables.has(tag)) continue
    const part = file.subarray(start, start + packed)
    // oxlint-disable-next-line no-await-in-loop -- four small tables
    tables.set(tag, packed < whole ? await inflated(part, { maxOutputLength: mostBytes }) : part)
  }
  return tables
}

/** In the order in which packed files number them. */
export const knownTags =
  'cmap head hhea hmtx maxp name OS/2 post cvt\u00a0 fpgm glyf loca prep CFF\u00a0 VORG EBDT EBLC gasp hdmx kern LTSH PCLT VDMX vhea vmtx BASE GDEF GPOS GSUB EBSC JSTF MATH CBDT CBLC COLR CPAL SVG\u00a0 sbix acnt avar bdat bloc bsln cvar fdsc feat fmtx fvar gvar hsty just lcar mort morx opbd prop trak Zapf Silf Glat Gloc Feat Sill'
    .split(' ')
    .map((tag) => tag.replace('\u00a0', ' '))

async function woff2Tables(file: Buffer): Promise<Tables> {
  let at = 48
  const number = () => {
    let value = 0
    for (let count = 0; count < 5; count++) {
      const byte = file.readUInt8(at++)
      value = value * 128 + (byte & 127)
      if (byte < 128) return value
    }
    throw new Error('A length in the font file is damaged')
  }
  const parts: { tag: string; length: number }[] = []
  for (let index = 0; index < file.readUInt16BE(12); index++) {
    const flags = file.readUInt8(at++)
    const isNamed = (flags & 63) === 63
    const tag = isNamed ? tagAt(file, at) : (knownTags[flags & 63] ?? '')
    if (isNamed) at += 4
    const whole = number()
    const version = flags >> 6
    const isChanged = tag === 'glyf' || tag === 'loca' ? version !== 3 : version !== 0
    parts.push({ tag, length: isChanged ? number() : whole })
  }
  const data = await unpack(file.subarray(at, at + file.readUInt32BE(20)), { maxOutputLength: mostBytes })
  const tables: Tables = new Map()
  let start = 0
  for (const { tag, length } of parts) {
    tables.set(tag, data.subarray(start, start + length))
    start += length
  }
  return tables
}

/** Family and form, as older and as newer programs read them. */
const usedNames = new Set([1, 2, 16, 17])
const longestName = 1000

/** The names of a font by their number, those for people who read English first. Thousands may lead to the same long text. */
function namesOf(table: Buffer): Map<number, string> {
  const found = new Map<number, { words: string; rank: number }>()
  const texts = table.readUInt16BE(4)
  for (let index = 0; index < table.readUInt16BE(2); index++) {
    const at = 6 + index * 12
    const [platform, language, id] = [0, 4, 6].map((part) => table.readUInt16BE(at + part))
    const isWide = platform !== 1
    const rank = platform === 3 && language === 0x409 ? 0 : isWide ? 1 : 2
    if (!usedNames.has(id!) || rank >= (found.get(id!)?.rank ?? 3)) continue
    const start = texts + table.readUInt16BE(at + 10)
    const bytes = table.subarray(start, start + Math.min(table.readUInt16BE(at + 8), longestName))
    const words = (isWide ? Buffer.from(bytes).swap16().toString('utf16le') : bytes.toString('latin1')).trim()
    if (words) found.set(id!, { words, rank })
  }
  return new Map([...found].map(([id, { words }]) => [id, words]))
}

const stretches = [
  'ultra-condensed',
  'extra-condensed',
  'condensed',
  'semi-condensed',
  'normal',
  'semi-expanded',
  'expanded',
  'extra-expanded',
  'ultra-expanded',
]

/** The weights that a file holds which has them all in one. */
function rangeOf(axes: Buffer | undefined): [number, number] | undefined {
  if (!axes) return undefined
  const [start, count, size] = [axes.readUInt16BE(4), axes.readUInt16BE(8), axes.readUInt16BE(10)]
  for (let index = 0; index < count; index++) {
    const at = start + index * size
    if (tagAt(axes, at) === 'wght') return [axes.readInt32BE(at + 4) / 65536, axes.readInt32BE(at + 12) / 65536]
  }
  return undefined
}

const hundreds = [100, 200, 300, 400, 500, 600, 700, 800, 900]

async function tablesOf(file: Buffer): Promise<Tables | undefined> {
  const kind = tagAt(file, 0)
  if (kind === 'wOF2') return woff2Tables(file)
  if (kind === 'wOFF') return woffTables(file)
  return kind === 'OTTO' || kind === 'true' || file.readUInt32BE(0) === 0x10000 ? plainTables(file) : undefined
}

/** Older programs know four forms of a family, so files call the others families of their own: "Spectral Medium", "Italic". */
function familyOf(names: Map<number, string>, weight: number): { family?: string; subfamily?: string } {
  const [family, subfamily] = [names.get(1), names.get(2)]
  if (names.has(16)) return { family: names.get(16), subfamily: names.get(17) ?? subfamily }
  const [, stem, word = ''] = /^(.+)\s(\S+)$/.exec(family ?? '') ?? []
  if (weight === 400 || Number(weightFromName(word)) !== weight) return { family, subfamily }
  return { family: stem, subfamily: [word, subfamily?.replace(/^Regular$/, '')].filter(Boolean).join(' ') }
}

/** Reads family and form from the tables of a font; undefined for anything that is none, or is damaged. */
export async function readFont(file: Buffer): Promise<FontFacts | undefined> {
  try {
    const tables = await tablesOf(file)
    const [name, os2] = [tables?.get('name'), tables?.get('OS/2')]
    if (!name || !tables?.has('head')) return undefined
    const names = namesOf(name)
    const weight = os2?.readUInt16BE(4) ?? 400
    const { family, subfamily = 'Regular' } = familyOf(names, weight)
    if (!family) return undefined
    const [least, most] = rangeOf(tables.get('fvar')) ?? [weight, weight]
    const inRange = hundreds.filter((one) => one >= least && one <= most)
    const isItalic = os2 ? (os2.readUInt16BE(62) & 0x201) !== 0 : /italic|oblique/i.test(subfamily)
    return {
      family,
      subfamily,
      weights: inRange.length > 1 ? inRange : [Math.min(900, Math.max(100, Math.round(weight / 100) * 100))],
      style: isItalic ? 'italic' : 'normal',
      stretch: stretches[(os2?.readUInt16BE(6) ?? 5) - 1] ?? 'normal',
    }
  } catch {
    return undefined
  }
}
