import { createHash } from 'node:crypto'
import { strToU8 } from 'fflate'
import { pdfOf } from '~/backend/sample/files/assets/manuals'
import { escapeMarkup } from '~/packages/core/escapeMarkup'

const longest = 64

/** Lines that fit the page, with the signs that every PDF reader has. */
function linesOf(html: string): string[] {
  const texts = html
    .replaceAll(/<h1>.*?<\/h1>/g, '')
    .replaceAll('’', "'")
    .split(/<[^>]+>/)
    .map((text) => text.trim())
    .filter(Boolean)
  return texts.flatMap((text) => {
    const lines = ['']
    for (const word of text.split(' ')) {
      const line = [lines.at(-1), word].filter(Boolean).join(' ')
      if (line.length > longest) lines.push(word)
      else lines[lines.length - 1] = line
    }
    return lines
  })
}

/** An agreement as it was closed when it was sent: one page as a file and as a picture, and where people sign on it. */
export function sealedPaper(html: string) {
  const title = /<h1>(.*?)<\/h1>/.exec(html)?.[1] ?? ''
  const lines = linesOf(html)
  const file = pdfOf([{ title, lines }])
  const text = (content: string, size: number, y: number) =>
    `<text x="72" y="${y}" font-family="Helvetica, Arial, sans-serif" font-size="${size}">${escapeMarkup(content)}</text>`
  const drawn = [text(title, 28, 112), ...lines.map((line, index) => text(line, 14, 182 + index * 28))].join('')
  const picture = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 595 842" width="1190" height="1684"><rect width="595" height="842" fill="white"/>${drawn}</svg>`
  /** For the signature and the date of each person, one below the other. */
  const placeOf = (person: number, type: 'signature' | 'date') => ({
    page: 0,
    x: (type === 'signature' ? 72 : 260) / 595,
    y: (200 + lines.length * 28 + person * 56) / 842,
    width: (type === 'signature' ? 170 : 96) / 595,
    height: (type === 'signature' ? 42 : 22) / 842,
  })
  return { file, picture: strToU8(picture), hash: createHash('sha256').update(file).digest('hex'), placeOf }
}
