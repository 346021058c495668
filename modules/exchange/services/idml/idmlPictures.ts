/*
 * Finds the picture within a frame, tells how it is cropped, and turns its bytes into a file that
 * a browser can show. The frame reader asks for the picture, its file name and its crop while it
 * builds the image element; the bytes come later, either from a linked file or from the text of
 * the layout itself. Where there is no picture to show, pictureFrame gives the changes that make
 * the image element an empty frame of the same outline.
 */
import { childAt, childrenOf, numberOf } from '~/modules/exchange/services/slides/officePackage'
import { unescaped } from '~/packages/core/unescaped'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { type Box, boxAfter } from '~/shared/drawing/vectors/geometry'
import { shownPicture } from '~/packages/core/files/shownPicture'
import { matrixOf } from './idmlGeometry'

/** Pictures within frames, by the program that made them. */
const pictureKinds = ['Image', 'SVG', 'PDF', 'EPS', 'ImportedPage', 'PICT', 'WMF']

/**
 * The order of the kinds decides, not the order in the file: an Image wins over a PDF in the same
 * frame.
 */
export const pictureIn = (item: Element): Element | undefined =>
  pictureKinds.flatMap((kind) => childrenOf(item, kind))[0]

/** The name of the file that a frame shows. */
export function linkedName(picture: Element): string {
  const link = childrenOf(picture, 'Link')[0]
  // Only the last piece of the address is kept, after either kind of slash. Without a link the
  // name is empty, and the frame reader then falls back on the name of the item.
  const address = link?.getAttribute('LinkResourceURI') ?? link?.getAttribute('Name') ?? ''
  return unescaped(address.split(/[/\\]/).at(-1) ?? '')
}

/** How the picture lies in its frame: larger, smaller or aside of it. */
export function cropOf(picture: Element, frame: Box, scaleX: number, scaleY: number): CanvasElement['imageCrop'] {
  const bounds = childAt(picture, 'Properties', 'GraphicBounds')
  const [left, top] = [numberOf(bounds, 'Left') ?? 0, numberOf(bounds, 'Top') ?? 0]
  const [right, bottom] = [numberOf(bounds, 'Right') ?? 0, numberOf(bounds, 'Bottom') ?? 0]
  const matrix = matrixOf(picture)
  const isTurned = Math.abs(matrix.b) + Math.abs(matrix.c) > 0.001
  // A crop can only move and scale, so a turned picture, or one without an area, gets none; the
  // image then covers its frame.
  if (isTurned || right <= left || bottom <= top) return undefined
  // The bounds need not begin at zero. Adding only a * left and d * top is enough here, because b
  // and c are as good as zero after the test above.
  const moved = { ...matrix, e: matrix.e + matrix.a * left, f: matrix.f + matrix.d * top }
  const seen = boxAfter(moved, right - left, bottom - top)
  // Offsets are in pixels, the factors are frame to picture. A picture 400 wide at a scale of 0.5
  // is seen 200 wide; in a frame of 100 its factor is 0.5.
  return {
    enabled: true,
    usePixelOffset: true,
    offsetXPx: (seen.x - frame.x) * scaleX,
    offsetYPx: (seen.y - frame.y) * scaleY,
    scaleFactorX: frame.width / seen.width,
    scaleFactorY: frame.height / seen.height,
  }
}

const shownTypes: Record<string, string | undefined> = {
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  svg: 'image/svg+xml',
  bmp: 'image/bmp',
}

const endingOf = (name: string) => name.split('.').at(-1)?.toLowerCase() ?? ''

/** A linked picture in a form that browsers show; nothing for one that only other programs read. */
export async function linkedPicture(bytes: Uint8Array<ArrayBuffer>, name: string): Promise<File | undefined> {
  const ending = endingOf(name)
  // The first bytes are asked before the ending of the name, so a JPEG that is called .png still
  // gets the right type. Bytes that are too few simply do not match.
  const starts = (...signs: number[]) => signs.every((sign, index) => bytes[index] === sign)
  const type =
    (starts(0xff, 0xd8) && 'image/jpeg') || (starts(0x89, 0x50, 0x4e, 0x47) && 'image/png') || shownTypes[ending]
  if (type) return new File([bytes], name, { type })
  // Of a PDF the first page is drawn as a picture. A locked one gives nothing.
  if (starts(0x25, 0x50, 0x44, 0x46)) {
    const { openPdf } = await import('~/modules/exchange/services/importing/readPdf')
    const pdf = await openPdf(bytes.buffer)
    if (pdf === 'locked') return undefined
    try {
      const { picture } = await pdf.readPage(1, 'paper')
      return new File([picture], `${name}.jpg`, { type: picture.type })
    } finally {
      // Closes the document even when reading the page fails; the error itself still goes to the
      // caller.
      pdf.close()
    }
  }
  return shownPicture(new File([bytes], name))
}

/** A picture that lies in the layout itself. */
export function embeddedPicture(picture: Element): Uint8Array<ArrayBuffer> | undefined {
  const text = childAt(picture, 'Properties', 'Contents')?.textContent?.replaceAll(/\s/g, '')
  if (!text) return undefined
  try {
    // atob throws on text that is not well formed, and that counts as no picture.
    return Uint8Array.from(atob(text), (sign) => sign.charCodeAt(0))
  } catch {
    return undefined
  }
}

/** A frame that waits for its picture. */
export function pictureFrame({ width = 1, height = 1, clipPath }: CanvasElement): Partial<CanvasElement> {
  // The outline was written in pixels from the corner of the frame, so a view box of the frame's
  // own width and height shows it at its true size.
  const outline = clipPath?.d
  return {
    type: 'clip-frame',
    clipPath: undefined,
    imageCrop: undefined,
    clipFrameConfig: outline
      ? { shape: 'custom', customPath: outline, customViewBox: `0 0 ${width} ${height}`, hasImage: false }
      : { shape: 'rectangle', hasImage: false },
  }
}
