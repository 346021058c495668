/*
 * Writes a presentation as a zip of XML parts, with one master, one blank layout, one theme and a
 * part for each slide. The strings that do not depend on the slides are built when the module
 * loads; the function adds content types, relationships and slides. Parts find each other through
 * relationship ids that come from list positions, so the order of those lists is part of the
 * format.
 */
import { strToU8, zipSync } from 'fflate'

export const slidesType = 'application/vnd.openxmlformats-officedocument.presentationml.presentation'

/**
 * Both colours are six hex digits without `#`. Title and text enter the XML unescaped, so they
 * must not hold a bare ampersand or less-than sign.
 */
type Slide = { title: string; text: string; ground: string; ink: string }

const office = 'http://schemas.openxmlformats.org'
const head = '<?xml version="1.0" encoding="UTF-8" standalone="yes"?>'
const spaces = `xmlns:a="${office}/drawingml/2006/main" xmlns:r="${office}/officeDocument/2006/relationships" xmlns:p="${office}/presentationml/2006/main"`
/**
 * Opens each shape tree, where the format requires the properties of the group itself. It takes id
 * 1, so the text boxes of a slide begin at 2.
 */
const group =
  '<p:nvGrpSpPr><p:cNvPr id="1" name=""/><p:cNvGrpSpPr/><p:nvPr/></p:nvGrpSpPr><p:grpSpPr><a:xfrm><a:off x="0" y="0"/><a:ext cx="0" cy="0"/><a:chOff x="0" y="0"/><a:chExt cx="0" cy="0"/></a:xfrm></p:grpSpPr>'

/**
 * Ids are `r1`, `r2` and so on by position. Whoever writes an `r:id` relies on that, so a new
 * target belongs at the end or the references must move too.
 */
const links = (targets: [kind: string, target: string][]) =>
  `${head}<Relationships xmlns="${office}/package/2006/relationships">${targets
    .map(
      ([kind, target], index) =>
        `<Relationship Id="r${index + 1}" Type="${office}/officeDocument/2006/relationships/${kind}" Target="${target}"/>`,
    )
    .join('')}</Relationships>`

/**
 * `phClr` stands for the colour of the shape that uses the style, so one fill serves for all.
 */
const solid = '<a:solidFill><a:schemeClr val="phClr"/></a:solidFill>'
const line = `<a:ln w="9525">${solid}</a:ln>`
const effect = '<a:effectStyle><a:effectLst/></a:effectStyle>'
const font = (name: string) => `<a:latin typeface="${name}"/><a:ea typeface=""/><a:cs typeface=""/>`

/**
 * The theme expects its twelve colours in a fixed order, from `dk1` to `folHlink`. Spreading keeps
 * the order of the keys, so it must not be changed.
 */
const colors = { dk1: '23302b', lt1: 'ffffff', dk2: '33483f', lt2: 'f4ead9', accent1: 'b8563a', accent2: 'd79a3c' }
const more = { accent3: '1f3f6e', accent4: '9fb8b2', accent5: '6b8f86', accent6: 'e9b9a6', hlink: '1f3f6e' }
const palette = Object.entries({ ...colors, ...more, folHlink: '6b8f86' })
  .map(([name, color]) => `<a:${name}><a:srgbClr val="${color}"/></a:${name}>`)
  .join('')

/**
 * Each style list holds the same entry three times, because the format asks for at least three.
 */
const theme = `${head}<a:theme xmlns:a="${office}/drawingml/2006/main" name="Halden"><a:themeElements><a:clrScheme name="Halden">${palette}</a:clrScheme><a:fontScheme name="Halden"><a:majorFont>${font('Funnel Display')}</a:majorFont><a:minorFont>${font('Golos Text')}</a:minorFont></a:fontScheme><a:fmtScheme name="Halden"><a:fillStyleLst>${solid.repeat(3)}</a:fillStyleLst><a:lnStyleLst>${line.repeat(3)}</a:lnStyleLst><a:effectStyleLst>${effect.repeat(3)}</a:effectStyleLst><a:bgFillStyleLst>${solid.repeat(3)}</a:bgFillStyleLst></a:fmtScheme></a:themeElements></a:theme>`

/** A box of words across the slide. */
const words = (id: number, text: string, y: number, size: number, ink: string, face: string) =>
  `<p:sp><p:nvSpPr><p:cNvPr id="${id}" name="Text ${id}"/><p:cNvSpPr txBox="1"/><p:nvPr/></p:nvSpPr><p:spPr><a:xfrm><a:off x="838200" y="${y}"/><a:ext cx="10515600" cy="1325563"/></a:xfrm><a:prstGeom prst="rect"><a:avLst/></a:prstGeom></p:spPr><p:txBody><a:bodyPr wrap="square" anchor="ctr"/><a:p><a:r><a:rPr lang="en-GB" sz="${size}"><a:solidFill><a:srgbClr val="${ink}"/></a:solidFill><a:latin typeface="${face}"/></a:rPr><a:t>${text}</a:t></a:r></a:p></p:txBody></p:sp>`

/**
 * Positions are in EMU, 914400 to the inch, and sizes in hundredths of a point, so 6000 is 60
 * points. The title box ends at 2000000 + 1325563 = 3325563, above the text at 3500000.
 */
const slideOf = ({ title, text, ground, ink }: Slide) =>
  `${head}<p:sld ${spaces}><p:cSld><p:bg><p:bgPr><a:solidFill><a:srgbClr val="${ground}"/></a:solidFill><a:effectLst/></p:bgPr></p:bg><p:spTree>${group}${words(2, title, 2000000, 6000, ink, 'Funnel Display')}${words(3, text, 3500000, 2400, ink, 'Golos Text')}</p:spTree></p:cSld></p:sld>`

/** A file of a presentation program with these slides. */
export function slidesFile(slides: Slide[]): Uint8Array<ArrayBuffer> {
  const part = 'application/vnd.openxmlformats-officedocument'
  // Each key is a path below `ppt/` without its ending. It has to match a key in `parts`, or the
  // type would be declared for a part that is not there.
  const kinds = {
    presentation: `${slidesType}.main+xml`,
    'slideMasters/slideMaster1': `${part}.presentationml.slideMaster+xml`,
    'slideLayouts/slideLayout1': `${part}.presentationml.slideLayout+xml`,
    'theme/theme1': `${part}.theme+xml`,
    ...Object.fromEntries(slides.map((_, index) => [`slides/slide${index + 1}`, `${part}.presentationml.slide+xml`])),
  }
  const types = Object.entries(kinds).map(
    ([name, type]) => `<Override PartName="/ppt/${name}.xml" ContentType="${type}"/>`,
  )
  // Slide ids start at 256, the lowest that the format allows. Relationship `r1` is the master, so
  // slides begin at `r2`: the third one gets 258 and `r4`.
  const listed = slides.map((_, index) => `<p:sldId id="${256 + index}" r:id="r${index + 2}"/>`).join('')
  // The ids of master and layout share one range and must differ, hence the two neighbouring
  // numbers. Master and layout also link back to each other.
  const parts: Record<string, string> = {
    '[Content_Types].xml': `${head}<Types xmlns="${office}/package/2006/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/>${types.join('')}</Types>`,
    '_rels/.rels': links([['officeDocument', 'ppt/presentation.xml']]),
    'ppt/presentation.xml': `${head}<p:presentation ${spaces}><p:sldMasterIdLst><p:sldMasterId id="2147483648" r:id="r1"/></p:sldMasterIdLst><p:sldIdLst>${listed}</p:sldIdLst><p:sldSz cx="12192000" cy="6858000"/><p:notesSz cx="6858000" cy="9144000"/></p:presentation>`,
    'ppt/_rels/presentation.xml.rels': links([
      ['slideMaster', 'slideMasters/slideMaster1.xml'],
      ...slides.map((_, index): [string, string] => ['slide', `slides/slide${index + 1}.xml`]),
    ]),
    'ppt/slideMasters/slideMaster1.xml': `${head}<p:sldMaster ${spaces}><p:cSld><p:spTree>${group}</p:spTree></p:cSld><p:clrMap bg1="lt1" tx1="dk1" bg2="lt2" tx2="dk2" accent1="accent1" accent2="accent2" accent3="accent3" accent4="accent4" accent5="accent5" accent6="accent6" hlink="hlink" folHlink="folHlink"/><p:sldLayoutIdLst><p:sldLayoutId id="2147483649" r:id="r1"/></p:sldLayoutIdLst></p:sldMaster>`,
    'ppt/slideMasters/_rels/slideMaster1.xml.rels': links([
      ['slideLayout', '../slideLayouts/slideLayout1.xml'],
      ['theme', '../theme/theme1.xml'],
    ]),
    'ppt/slideLayouts/slideLayout1.xml': `${head}<p:sldLayout ${spaces} type="blank"><p:cSld name="Blank"><p:spTree>${group}</p:spTree></p:cSld></p:sldLayout>`,
    'ppt/slideLayouts/_rels/slideLayout1.xml.rels': links([['slideMaster', '../slideMasters/slideMaster1.xml']]),
    'ppt/theme/theme1.xml': theme,
  }
  // Uses the same numbering from 1 as the content types and the links of the presentation.
  for (const [index, slide] of slides.entries()) {
    parts[`ppt/slides/slide${index + 1}.xml`] = slideOf(slide)
    parts[`ppt/slides/_rels/slide${index + 1}.xml.rels`] = links([['slideLayout', '../slideLayouts/slideLayout1.xml']])
  }
  return zipSync(Object.fromEntries(Object.entries(parts).map(([name, text]) => [name, strToU8(text)])))
}
