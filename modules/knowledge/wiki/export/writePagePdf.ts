import { languageWritten } from '~/packages/core/languages/languageWritten'
import { createPdf } from '~/packages/core/pdf/createPdf'
import { drawFormattedLine, formattedLines, type PdfWords } from '~/packages/core/pdf/formattedLines'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { lastSeenWorkspace } from '~/packages/core/workspace/lastSeenWorkspace'
import { pictureAddress } from '~/modules/knowledge/wiki/editing/pictures'
import { type BlockType, typeOf } from '~/modules/knowledge/wiki/page/blocks'
import type { FormattedText, Mark } from '~/modules/knowledge/wiki/text/formattedText'
import { partsOf } from './pageMarkup'
import type { PageBlock } from './pageText'

type Look = { size: number; bold?: boolean; before: number; sign?: string; color?: string }

const looks: Partial<Record<BlockType, Look>> = {
  heading1: { size: 18, bold: true, before: 6 },
  heading2: { size: 14, bold: true, before: 5 },
  heading3: { size: 12, bold: true, before: 4 },
  bullet_list: { size: 11, before: 1, sign: '•' },
  quote: { size: 11, before: 3, color: '#5a5a5a' },
  code: { size: 9, before: 3, color: '#323232' },
  callout: { size: 11, before: 3, sign: '!' },
}
const usual: Look = { size: 11, before: 3 }

const wordsOf = (text: FormattedText): PdfWords[] =>
  partsOf(text).map((part) => {
    const has = (kind: Mark['kind']) => part.marks.some((mark) => mark.kind === kind)
    return {
      text: part.text,
      isBold: has('bold'),
      isUnderlined: has('underline'),
      isStruck: has('strikethrough'),
      link: part.marks.find(({ kind }) => kind === 'link')?.link,
    }
  })

/** Blanks before a line of code are a part of it, and others fall away where a line begins. */
const indented = (code: string) =>
  code.replaceAll(/^[\t ]+/gm, (blanks) => blanks.replaceAll('\t', '    ').replaceAll(' ', '\u00a0'))

/** The pixels of a picture as a file that every PDF can hold. */
async function drawnPicture(path: string): Promise<{ bytes: Uint8Array; width: number; height: number } | undefined> {
  const address = await pictureAddress(path)
  if (!address) return undefined
  const picture = await createImageBitmap(await (await fetch(address)).blob())
  const canvas = new OffscreenCanvas(picture.width, picture.height)
  canvas.getContext('2d')?.drawImage(picture, 0, 0)
  const file = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  return { bytes: new Uint8Array(await file.arrayBuffer()), width: picture.width, height: picture.height }
}

/** A page on paper, with all of its levels, tables and pictures. */
export async function writePagePdf(title: string, blocks: PageBlock[]): Promise<Uint8Array> {
  const language = languageWritten([title, ...blocks.map(({ content }) => content.text)].join(' '))
  const pdf = await createPdf({ title, language, country: countryOfWorkspace(lastSeenWorkspace()) })
  const { margin, width, bottom } = pdf
  let y = await pdf.text(title, margin, margin + 8, { size: 24, bold: true, width: width - 2 * margin })

  /** Line by line, so that a long text goes on on the next page. */
  async function write(text: string, x: number, look: Look, marks?: Mark[]): Promise<void> {
    for (const line of await formattedLines(pdf, wordsOf({ text, marks }), width - margin - x, look)) {
      if (y > bottom) {
        pdf.newPage()
        y = margin + 4
      }
      y = await drawFormattedLine(pdf, line, x, y, look)
    }
  }

  async function draw(all: PageBlock[], depth: number): Promise<void> {
    let number = 0
    for (const block of all) {
      const type = typeOf(block)
      const { text = '', marks, headers, rows = [], checked, caption, path } = block.content
      number = type === 'numbered_list' ? number + 1 : 0
      const look = looks[type] ?? usual
      const x = margin + depth * 6
      const sign = type === 'checklist' ? (checked ? '[x]' : '[ ]') : number > 0 ? `${number}.` : look.sign
      y += sign ? 1 : look.before
      if (type === 'divider') {
        pdf.line(margin, y, width - margin, y)
        y += 3
      } else if (headers) {
        if (y > bottom - 20) {
          pdf.newPage()
          y = margin
        }
        if (caption) await write(caption, margin, { size: 12, bold: true, before: 0 })
        y =
          (await pdf.table(
            headers.map((name) => ({ title: name })),
            rows,
            y,
          )) + 5
      } else if (path) {
        const picture = await drawnPicture(path).catch(() => undefined)
        if (picture) {
          const wide = Math.min(width - 2 * margin, (picture.width * 25.4) / 96)
          const high = Math.min((wide * picture.height) / picture.width, bottom - margin)
          if (y + high > bottom) {
            pdf.newPage()
            y = margin
          }
          pdf.image(await pdf.embed(picture.bytes), margin, y, (high * picture.width) / picture.height, high)
          y += high + 5
        }
        if (caption) await write(caption, margin, { size: 9, before: 0, color: '#5a5a5a' })
      } else if (text || sign) {
        if (y > bottom) {
          pdf.newPage()
          y = margin + 4
        }
        if (sign) await pdf.text(sign, x, y, { size: look.size })
        await write(type === 'code' && !marks?.length ? indented(text) : text, sign ? x + 7 : x, look, marks)
      }
      await draw(block.children, depth + 1)
    }
  }
  await draw(blocks, 0)
  return pdf.save()
}
