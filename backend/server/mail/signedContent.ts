/** A field of a signed file: where its content begins and ends, and where the next one begins. */
type Field = { tag: number; from: number; to: number; next: number }

const lists = 0x20
const octets = 0x04
/** Deeper ones nobody writes. */
const deepest = 16
/** That a file is signed, not sealed. */
const signed = '2a864886f70d010702'

function fieldAt(bytes: Uint8Array, at: number, depth = 0): Field {
  const [tag, first] = [bytes[at], bytes[at + 1]]
  if (tag === undefined || first === undefined || depth > deepest) throw new RangeError('This is no signed file')
  let from = at + 2
  if (first === 0x80) {
    // Its end is marked behind its last part.
    let to = from
    while (bytes[to] !== 0 || bytes[to + 1] !== 0) to = fieldAt(bytes, to, depth + 1).next
    return { tag, from, to, next: to + 2 }
  }
  let length = first
  if (first > 0x80) {
    length = 0
    for (const end = from + first - 0x80; from < end; from++) length = length * 256 + (bytes[from] ?? 0)
  }
  const to = from + length
  if (to > bytes.length) throw new RangeError('This signed file is cut off')
  return { tag, from, to, next: to }
}

function partsOf(bytes: Uint8Array, { from, to }: Field): Field[] {
  const parts: Field[] = []
  for (let at = from; at < to; at = parts.at(-1)!.next) parts.push(fieldAt(bytes, at))
  return parts
}

const textIn = (bytes: Uint8Array, field: Field): Uint8Array[] =>
  field.tag & lists
    ? partsOf(bytes, field).flatMap((part) => ((part.tag & ~lists) === octets ? textIn(bytes, part) : []))
    : [bytes.subarray(field.from, field.to)]

/** What somebody signed, out of the file that holds it together with the signature (RFC 5652); nothing where it is sealed. */
export function signedContent(bytes: Uint8Array): Uint8Array | undefined {
  try {
    const [kind, data] = partsOf(bytes, fieldAt(bytes, 0))
    if (!kind || !data || Buffer.from(bytes.subarray(kind.from, kind.to)).toString('hex') !== signed) return undefined
    const [, , content] = partsOf(bytes, fieldAt(bytes, data.from))
    const [, held] = content ? partsOf(bytes, content) : []
    return held && Buffer.concat(textIn(bytes, fieldAt(bytes, held.from)))
  } catch (error) {
    if (error instanceof RangeError) return undefined
    throw error
  }
}
