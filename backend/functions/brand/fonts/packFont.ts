import { promisify } from 'node:util'
import { brotliCompress, constants } from 'node:zlib'
import { knownTags, plainTables } from './readFont'

const pack = promisify(brotliCompress)
const params = { [constants.BROTLI_PARAM_MODE]: constants.BROTLI_MODE_FONT, [constants.BROTLI_PARAM_QUALITY]: 11 }
const toFour = (length: number) => Math.ceil(length / 4) * 4

/** A length in groups of seven bits, the highest first. */
function lengthBytes(length: number): number[] {
  const bytes = [length & 127]
  for (let rest = length >>> 7; rest > 0; rest >>>= 7) bytes.unshift((rest & 127) | 128)
  return bytes
}

/** What the list of tables says of one: that it stands in the file as it was. */
function entryOf([tag, { length }]: readonly [string, Buffer]): Buffer {
  const known = knownTags.indexOf(tag)
  const asItWas = tag === 'glyf' || tag === 'loca' ? 3 << 6 : 0
  const name = known < 0 ? [63, ...Buffer.from(tag, 'latin1')] : [known | asItWas]
  return Buffer.from([...name, ...lengthBytes(length)])
}

/** A plain font file as WOFF2, of about half its size. Undefined for what is packed already, and for collections. */
export async function packFont(file: Buffer): Promise<Buffer | undefined> {
  const isPlain = file.readUInt32BE(0) === 0x10000 || ['OTTO', 'true'].includes(file.toString('latin1', 0, 4))
  if (!isPlain) return undefined
  const tables = plainTables(file)
  // Thousands of tables may lead to the same place.
  if ([...tables.values()].reduce((sum, { length }) => sum + length, 0) > 2 * file.length) return undefined
  // A signature holds for the file as it was.
  tables.delete('DSIG')
  const head = Buffer.from(tables.get('head') ?? [])
  // Says that the font was packed.
  head.writeUInt16BE(head.readUInt16BE(16) | 0x800, 16)
  tables.set('head', head)
  const places = tables.get('loca')
  const parts = [...tables].flatMap((part) => {
    if (part[0] === 'loca') return []
    // Where the letters begin has to stand right behind them.
    return part[0] === 'glyf' && places ? [part, ['loca', places] as const] : [part]
  })
  const list = Buffer.concat(parts.map(entryOf))
  const data = await pack(Buffer.concat(parts.map(([, table]) => table)), { params })
  const start = Buffer.alloc(48)
  start.write('wOF2', 'latin1')
  file.copy(start, 4, 0, 4)
  const packed = Buffer.alloc(toFour(start.length + list.length + data.length))
  start.writeUInt32BE(packed.length, 8)
  start.writeUInt16BE(parts.length, 12)
  const unpacked = parts.reduce((sum, [, { length }]) => sum + toFour(length), 12 + 16 * parts.length)
  start.writeUInt32BE(unpacked, 16)
  start.writeUInt32BE(data.length, 20)
  start.writeUInt16BE(1, 24)
  Buffer.concat([start, list, data]).copy(packed)
  return packed
}
