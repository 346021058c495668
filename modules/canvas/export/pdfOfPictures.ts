/**
 * Writes a PDF by hand from JPEG pictures, one on each page. Parts are collected in order while
 * `length` counts their bytes, and `addObject` notes where each object starts, since the closing
 * table must list these offsets. Objects are numbered by the order in which they are added, so
 * that order must match the references written into them.
 */
export type PicturePage = {
  /** A JPEG, and its size in pixels. */
  picture: Uint8Array
  pixels: { width: number; height: number }
  /** Of the page, in pixels of a design: 96 an inch. */
  width: number
  height: number
}

/** A document counts 72 units an inch. */
const toPoints = 72 / 96
const write = (text: string) => new TextEncoder().encode(text)

/** A PDF with one picture on each page. */
export function pdfOfPictures(pages: PicturePage[]): Blob {
  const parts: Uint8Array<ArrayBuffer>[] = []
  const starts: number[] = []
  let length = 0
  const add = (...bytes: (string | Uint8Array)[]) => {
    for (const one of bytes) {
      // Encoded before it is counted, because offsets are in bytes and a character may take
      // several.
      const part = typeof one === 'string' ? write(one) : new Uint8Array(one)
      parts.push(part)
      length += part.length
    }
  }
  const addObject = (...body: (string | Uint8Array)[]) => {
    starts.push(length)
    add(`${starts.length} 0 obj\n`, ...body, '\nendobj\n')
  }

  // The accented letters encode to bytes above 127, which mark the file as binary for programs
  // that pass it on.
  add('%PDF-1.4\n%\u00e9\u00e9\n')
  // Objects 1 and 2 are the catalog and the page list; each page then takes three. The second page
  // is 6, its drawing 7 and its picture 8.
  const numbers = pages.map((_, index) => 3 + index * 3)
  addObject('<</Type/Catalog/Pages 2 0 R>>')
  addObject(`<</Type/Pages/Count ${pages.length}/Kids[${numbers.map((number) => `${number} 0 R`).join(' ')}]>>`)
  for (const [index, { picture, pixels, ...page }] of pages.entries()) {
    const number = numbers[index] ?? 0
    const [width, height] = [page.width * toPoints, page.height * toPoints].map((side) => side.toFixed(2))
    // An image fills a unit square, so this matrix stretches it to the page.
    const drawing = `${width} 0 0 ${height} 0 0 cm /P Do`
    addObject(
      `<</Type/Page/Parent 2 0 R/MediaBox[0 0 ${width} ${height}]`,
      `/Contents ${number + 1} 0 R/Resources<</XObject<</P ${number + 2} 0 R>>>>>>`,
    )
    addObject(`<</Length ${drawing.length}>>stream\n${drawing}\nendstream`)
    addObject(
      `<</Type/XObject/Subtype/Image/Width ${pixels.width}/Height ${pixels.height}`,
      `/ColorSpace/DeviceRGB/BitsPerComponent 8/Filter/DCTDecode/Length ${picture.length}>>stream\n`,
      picture,
      '\nendstream',
    )
  }
  const tableStart = length
  // Rows must be exactly 20 bytes, hence the padding and the space before the line break.
  const rows = starts.map((start) => `${String(start).padStart(10, '0')} 00000 n \n`)
  add(`xref\n0 ${starts.length + 1}\n0000000000 65535 f \n`, ...rows)
  add(`trailer<</Size ${starts.length + 1}/Root 1 0 R>>\nstartxref\n${tableStart}\n%%EOF`)
  return new Blob(parts, { type: 'application/pdf' })
}
