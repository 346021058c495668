/*
 * Packs a small PowerPoint file in memory from plain strings. It writes the list of slides, the
 * relationships that tie each id to a path, and the slides themselves. The numbering from 1 has to
 * agree in all three, or a reader cannot find a slide.
 */
import { strToU8, zipSync } from 'fflate'

const drawing = 'http://schemas.openxmlformats.org/drawingml/2006/main'
const slides = 'http://schemas.openxmlformats.org/presentationml/2006/main'
const references = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships'

/**
 * Lengths are in EMU, 9525 to a pixel at 96 dpi: the box lies at 100, 100 and measures 500 by 100.
 * Text size is in hundredths of a point, so 2400 is 24 points.
 */
const slide = (words: string) => `<p:sld xmlns:p="${slides}" xmlns:a="${drawing}"><p:cSld><p:spTree><p:sp>
  <p:spPr><a:xfrm><a:off x="952500" y="952500"/><a:ext cx="4762500" cy="952500"/></a:xfrm><a:prstGeom prst="rect"/>
    <a:solidFill><a:srgbClr val="31558C"/></a:solidFill></p:spPr>
  <p:txBody><a:bodyPr/><a:p><a:r><a:rPr sz="2400"/><a:t>${words}</a:t></a:r></a:p></p:txBody>
</p:sp></p:spTree></p:cSld></p:sld>`

/** A presentation with one text a slide, as other programs write it. */
export function presentationFile(texts: string[]): Buffer {
  const numbers = texts.map((_, index) => index + 1)
  // Slide ids start at 256, the lowest the format allows. The slide size comes to 960 by 540
  // pixels.
  const files: Record<string, string> = {
    'ppt/presentation.xml': `<p:presentation xmlns:p="${slides}" xmlns:r="${references}"><p:sldIdLst>${numbers
      .map((number) => `<p:sldId id="${255 + number}" r:id="r${number}"/>`)
      .join('')}</p:sldIdLst><p:sldSz cx="9144000" cy="5143500"/></p:presentation>`,
    'ppt/_rels/presentation.xml.rels': `<Relationships>${numbers
      .map((number) => `<Relationship Id="r${number}" Type="${references}/slide" Target="slides/slide${number}.xml"/>`)
      .join('')}</Relationships>`,
  }
  for (const [index, words] of texts.entries()) files[`ppt/slides/slide${index + 1}.xml`] = slide(words)
  const packed = Object.entries(files).map(([path, content]) => [path, strToU8(content)])
  return Buffer.from(zipSync(Object.fromEntries(packed)))
}
