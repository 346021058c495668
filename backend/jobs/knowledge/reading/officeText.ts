import { strFromU8, unzipSync } from 'fflate'
import { replaceTags } from '~/packages/core/markup/replaceMarkup'

const mostBytes = 80 * 1024 * 1024

/** The parts of an Office file whose names fit. One that would unpack to more than any text needs is refused. */
function partsOf(file: Uint8Array, wanted: RegExp): Record<string, string> {
  let size = 0
  const parts = unzipSync(file, {
    filter({ name, originalSize }) {
      if (!wanted.test(name)) return false
      size += originalSize
      if (size > mostBytes) throw new Error('The file is too large to be read')
      return true
    },
  })
  return Object.fromEntries(Object.entries(parts).map(([name, bytes]) => [name, strFromU8(bytes)]))
}

const signs: Record<string, string | undefined> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'" }
const plain = (xml: string) =>
  replaceTags(xml, () => '').replace(/&(?:#(\d+)|#x([\da-f]+)|(\w+));/gi, (whole, decimal, hex, name) =>
    name ? (signs[name] ?? whole) : String.fromCodePoint(decimal ? Number(decimal) : Number.parseInt(hex, 16)),
  )

/** Text of paragraphs, each on a line; `prefix` is that of the kind of file. */
function paragraphs(xml: string, prefix: 'w' | 'a'): string {
  const spaced = xml.replace(new RegExp(`<${prefix}:(?:tab|br|cr)\\b[^>]*/>`, 'g'), `<${prefix}:t> </${prefix}:t>`)
  const words = new RegExp(`<${prefix}:t(?: [^>]*)?>([^<]*)</${prefix}:t>`, 'g')
  const lines = spaced.split(`</${prefix}:p>`).map((paragraph) =>
    [...paragraph.matchAll(words)]
      .map(([, text = '']) => plain(text))
      .join('')
      .trim(),
  )
  return lines.filter(Boolean).join('\n')
}

const numberIn = (name: string) => Number(/(?<!\d)(\d+)\.xml$/.exec(name)?.[1] ?? 0)
const inOrder = (parts: Record<string, string>) =>
  Object.entries(parts).toSorted(([one], [other]) => numberIn(one) - numberIn(other))

export const wordText = (file: Uint8Array): string =>
  Object.values(partsOf(file, /^word\/(document|footnotes)\.xml$/))
    .map((xml) => paragraphs(xml, 'w'))
    .join('\n')

export const slidesText = (file: Uint8Array): string =>
  inOrder(partsOf(file, /^ppt\/slides\/slide\d+\.xml$/))
    .map(([, xml]) => paragraphs(xml, 'a'))
    .join('\n\n')

/** Each row on a line, its cells parted by tabs. */
export function sheetsText(file: Uint8Array): string {
  const { 'xl/sharedStrings.xml': strings = '', ...sheets } = partsOf(
    file,
    /^xl\/(sharedStrings|worksheets\/sheet\d+)\.xml$/,
  )
  const shared = [...strings.matchAll(/<si>(.*?)<\/si>/gs)].map(([, item = '']) =>
    plain(item.replace(/<rPh.*?<\/rPh>/gs, '')),
  )
  const cellText = (attributes: string, content: string) => {
    const value = /<v>(.*?)<\/v>/s.exec(content)?.[1]
    if (/ t="s"/.test(attributes)) return shared[Number(value)] ?? ''
    return plain(value ?? /<is>(.*?)<\/is>/s.exec(content)?.[1] ?? '')
  }
  return inOrder(sheets)
    .map(([, xml]) =>
      [...xml.matchAll(/<row\b[^>]*>(.*?)<\/row>/gs)]
        .map(([, row = '']) =>
          [...row.matchAll(/<c\b([^>]*?)(?:\/>|>(.*?)<\/c>)/gs)]
            .map(([, attributes = '', content = '']) => cellText(attributes, content))
            .filter(Boolean)
            .join('\t'),
        )
        .filter(Boolean)
        .join('\n'),
    )
    .join('\n\n')
}
