import { createPdf } from '~/packages/core/pdf/createPdf'
import type { ReadFile } from '~/packages/core/pdf/pdfFonts'
import type { EnvelopeField, FieldBox, FieldType } from '~/packages/core/signing/envelopeFields'

/** Millimetres on paper. */
const fieldSizes: Record<FieldType, [width: number, height: number]> = {
  signature: [60, 15],
  initials: [24, 12],
  name: [55, 7],
  email: [60, 7],
  date: [32, 7],
  text: [55, 7],
  checkbox: [5, 5],
  attachment: [45, 7],
}

type Word = { text: string; bold: boolean; width: number }
type Piece = Word | { field: EnvelopeField; width: number; height: number } | 'break'
type Line = { pieces: Exclude<Piece, 'break'>[]; height: number }
type Look = { size: number; bold?: boolean }

const headings: Record<string, number> = { H1: 18, H2: 14, H3: 12, H4: 11, H5: 11, H6: 11 }
const blocks = 'H1,H2,H3,H4,H5,H6,P,UL,OL,LI,TABLE,BLOCKQUOTE,PRE,DIV,SECTION,ARTICLE,HEADER,FOOTER,HR,IMG'.split(',')
const isBlock = (node: Node): node is HTMLElement => blocks.includes(node.nodeName)

/** Bytes of a picture that every PDF can hold; undefined where it cannot be had. */
async function readPicture(address: string) {
  try {
    const picture = await createImageBitmap(await (await fetch(address)).blob())
    const canvas = new OffscreenCanvas(picture.width, picture.height)
    const area = canvas.getContext('2d')!
    area.fillStyle = 'white'
    area.fillRect(0, 0, picture.width, picture.height)
    area.drawImage(picture, 0, 0)
    const file = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
    return { bytes: new Uint8Array(await file.arrayBuffer()), width: picture.width, height: picture.height }
  } catch {
    return undefined
  }
}

/** Lays the text of an agreement out on paper. The fields within it get their boxes on the pages. */
export async function layOutText(title: string, html: string, fields: EnvelopeField[], readFile?: ReadFile) {
  const pdf = await createPdf({ title, readFile })
  const { margin, width, height, bottom } = pdf
  const boxes = new Map<string, FieldBox>()
  let page = 0
  let y = margin

  function turnPage(): void {
    pdf.newPage()
    page += 1
    y = margin
  }

  async function piecesOf(node: Node, look: Look): Promise<Piece[]> {
    if (node.nodeType === Node.TEXT_NODE) {
      const bold = look.bold ?? false
      const words = (node.textContent ?? '').match(/\s+|\S+/g) ?? []
      return Promise.all(
        words.map(async (word) => {
          const text = word.trim() ? word : ' '
          return { text, bold, width: await pdf.measure(text, { size: look.size, bold }) }
        }),
      )
    }
    if (!(node instanceof HTMLElement)) return []
    if (node.nodeName === 'BR') return ['break']
    const field = fields.find(({ id }) => id === node.dataset.field)
    if (field) {
      const [wide, high] = fieldSizes[field.type]
      return [{ field, width: wide, height: high }]
    }
    const bold = look.bold || /^(STRONG|B|TH)$/.test(node.nodeName)
    return inline([...node.childNodes], { ...look, bold })
  }
  async function inline(nodes: Node[], look: Look): Promise<Piece[]> {
    const found: Piece[] = []
    // oxlint-disable-next-line no-await-in-loop -- the same words are measured once
    for (const node of nodes) found.push(...(await piecesOf(node, look)))
    return found
  }

  function linesOf(pieces: Piece[], room: number, look: Look): Line[] {
    const usual = pdf.lineHeight(look.size)
    const lines: Line[] = [{ pieces: [], height: usual }]
    let used = 0
    for (const piece of pieces) {
      let line = lines.at(-1)!
      const isSpace = piece !== 'break' && 'text' in piece && piece.text === ' '
      if (piece === 'break' || (!isSpace && used > 0 && used + piece.width > room)) {
        lines.push((line = { pieces: [], height: usual }))
        used = 0
      }
      if (piece === 'break' || (isSpace && used === 0)) continue
      line.pieces.push(piece)
      used += piece.width
      if ('field' in piece) line.height = Math.max(line.height, piece.height + 2)
    }
    return lines
  }

  /** Draws a line whose top is `top`. Words of one weight are written together, so that they can be searched and copied. */
  async function drawLine({ pieces, height: high }: Line, x: number, top: number, size: number): Promise<void> {
    const base = top + high - pdf.lineHeight(size) * 0.27
    let at = x
    let words = { text: '', bold: false, x }
    const write = async () => {
      if (words.text.trim()) await pdf.text(words.text, words.x, base, { size, bold: words.bold })
      words = { text: '', bold: false, x: at }
    }
    for (const piece of pieces) {
      if ('field' in piece) {
        // oxlint-disable-next-line no-await-in-loop -- from left to right
        await write()
        const box = { x: at, y: top + high - piece.height - 0.5, width: piece.width, height: piece.height }
        boxes.set(piece.field.id, {
          page,
          x: box.x / width,
          y: box.y / height,
          width: box.width / width,
          height: box.height / height,
        })
        at += piece.width
        words.x = at
        continue
      }
      // oxlint-disable-next-line no-await-in-loop
      if (piece.bold !== words.bold) await write()
      words.bold = piece.bold
      words.text += piece.text
      at += piece.width
    }
    await write()
  }

  async function paragraph(nodes: Node[], x: number, look: Look, sign?: string): Promise<void> {
    const lines = linesOf(await inline(nodes, look), width - margin - x, look)
    if (!lines.some(({ pieces }) => pieces.length > 0)) return
    for (const [index, line] of lines.entries()) {
      if (y + line.height > bottom) turnPage()
      if (sign && index === 0) {
        // oxlint-disable-next-line no-await-in-loop -- one line below the other
        const [mark] = linesOf(await signOf(sign, look), 20, look)
        // oxlint-disable-next-line no-await-in-loop
        await drawLine({ ...mark!, height: line.height }, x - 6, y, look.size)
      }
      // oxlint-disable-next-line no-await-in-loop
      await drawLine(line, x, y, look.size)
      y += line.height
    }
    y += look.size / 6
  }
  const signOf = (sign: string, look: Look) => piecesOf(document.createTextNode(sign), look)

  async function table(element: HTMLElement, x: number): Promise<void> {
    const rows = [...element.querySelectorAll('tr')].map((row) => [...row.querySelectorAll<HTMLElement>('th, td')])
    const span = (cell: HTMLElement) => Math.max(1, Number(cell.getAttribute('colspan')) || 1)
    const columns = Math.max(1, ...rows.map((row) => row.reduce((sum, cell) => sum + span(cell), 0)))
    const wide = (width - margin - x) / columns
    const look = { size: 10 }
    for (const row of rows) {
      const cells = await Promise.all(
        row.map(async (cell) => {
          const own = { ...look, bold: cell.nodeName === 'TH' }
          const parts = [...cell.childNodes].flatMap((node, index) =>
            isBlock(node) && index > 0 ? [document.createElement('br'), node] : [node],
          )
          return linesOf(await inline(parts, own), wide * span(cell) - 3, own)
        }),
      )
      const high = Math.max(...cells.map((lines) => lines.reduce((sum, line) => sum + line.height, 0)), 0) + 3
      if (y + high > bottom && y > margin) turnPage()
      let left = x
      for (const [index, lines] of cells.entries()) {
        let top = y + 1.5
        for (const line of lines) {
          await drawLine(line, left + 1.5, top, look.size)
          top += line.height
        }
        left += wide * span(row[index]!)
      }
      y += high
      pdf.line(x, y, width - margin, y)
    }
    y += 4
  }

  async function picture(element: HTMLElement, x: number): Promise<void> {
    const found = await readPicture(element.getAttribute('src') ?? '')
    if (!found) return
    const wide = Math.min(width - margin - x, (Number(element.getAttribute('width')) || found.width) * (25.4 / 96))
    const high = Math.min((wide * found.height) / found.width, bottom - margin)
    if (y + high > bottom) turnPage()
    pdf.image(await pdf.embed(found.bytes), x, y, (high * found.width) / found.height, high)
    y += high + 4
  }

  async function draw(parent: Node, x: number, sign?: string): Promise<void> {
    let loose: Node[] = []
    let number = Number(parent instanceof HTMLElement && parent.getAttribute('start')) || 1
    const look = { size: 10.5 }
    const flush = async () => {
      const nodes = loose
      loose = []
      if (nodes.length > 0) await paragraph(nodes, x, look, sign)
      if (nodes.length > 0) sign = undefined
    }
    for (const node of parent.childNodes) {
      if (!isBlock(node)) {
        loose.push(node)
        continue
      }
      await flush()
      const size = headings[node.nodeName]
      if (size) {
        y += y > margin ? size / 4 : 0
        await paragraph([...node.childNodes], x, { size, bold: true })
      } else if (node.nodeName === 'TABLE') await table(node, x)
      else if (node.nodeName === 'IMG') await picture(node, x)
      else if (node.nodeName === 'HR') {
        pdf.line(x, y + 2, width - margin, y + 2)
        y += 5
      } else if (node.nodeName === 'LI') {
        await draw(node, x + 7, parent.nodeName === 'OL' ? `${number++}.` : '•')
      } else {
        await draw(node, node.nodeName === 'BLOCKQUOTE' ? x + 7 : x, sign)
        sign = undefined
      }
    }
    await flush()
  }

  await draw(new DOMParser().parseFromString(html, 'text/html').body, margin)
  return {
    file: new Uint8Array(await pdf.save()),
    fields: fields.map((field) => ({ ...field, ...boxes.get(field.id) })),
  }
}
