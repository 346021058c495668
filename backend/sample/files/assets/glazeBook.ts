/*
 * Puts an IDML layout document together from XML strings and packs it as a zip in memory.
 * Rectangles and text frames go through one helper that turns a box measured from the page top
 * into a centred frame, and two spreads collect the results. All the XML is built once, when the
 * module loads; a call only encodes and zips it. Parts refer to each other by their `Self` names
 * and paths, so a renamed one has to change wherever it is mentioned.
 */
import { strToU8, zipSync } from 'fflate'

/**
 * Stands in the root element of each part that uses the `idPkg` prefix, as XML with an undeclared
 * prefix cannot be parsed.
 */
const packaging = 'xmlns:idPkg="http://ns.adobe.com/AdobeInDesign/idml/1.0/packaging"'
/** A5, in points. */
const [width, height] = [419.528, 595.276]

/** A picture of one blue point. */
const picture = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mMwtM/7DwADKQHYTBXmTgAAAABJRU5ErkJggg=='

/**
 * Both direction handles of a point equal its anchor, which keeps the sides straight. The corners
 * go round in order; swapping two would cross the outline.
 */
const path = (left: number, top: number, right: number, bottom: number) =>
  `<PathGeometry><GeometryPathType PathOpen="false"><PathPointArray>${[
    [left, top],
    [left, bottom],
    [right, bottom],
    [right, top],
  ]
    .map(([x, y]) => `<PathPointType Anchor="${x} ${y}" LeftDirection="${x} ${y}" RightDirection="${x} ${y}"/>`)
    .join('')}</PathPointArray></GeometryPathType></PathGeometry>`

/** A frame around its own middle, as layout programs write them. */
function item(
  name: string,
  box: [x: number, y: number, width: number, height: number],
  attributes: string,
  inner = '',
) {
  // The box has x from the spine and y from the top of the page, but a spread has its origin
  // halfway down. For the box 40, 40, 340, 200 the outline runs from -170, -100 to 170, 100 and
  // moves by 210 and 40 + 100 - 297.638 = -157.638.
  const [x, y, wide, high] = box
  const move = `ItemTransform="1 0 0 1 ${x + wide / 2} ${y + high / 2 - height / 2}"`
  const outline = path(-wide / 2, -high / 2, wide / 2, high / 2)
  return `<${name} ${attributes} ${move}><Properties>${outline}</Properties>${inner}</${name}>`
}

/**
 * The four frames form one chain, t0 to t3, with `n` at both open ends. The last place is fixed as
 * 3 here, so another frame needs that bound raised. Each frame leaves 40 points at the sides and
 * 60 below.
 */
const text = (place: number, x: number, top = 300) =>
  item(
    'TextFrame',
    [x + 40, top, width - 80, height - top - 60],
    `Self="t${place}" ParentStory="glazing" PreviousTextFrame="${place ? `t${place - 1}` : 'n'}" NextTextFrame="${place < 3 ? `t${place + 1}` : 'n'}"`,
  )

/**
 * The shift by -170 and -100 fits a frame of 340 by 200, whose origin is its middle; another size
 * needs other numbers. Empty contents add no element, which leaves only the link. The uri must
 * come percent-encoded.
 */
const pictureIn = (uri: string, contents = '') =>
  `<Image ItemTransform="1 0 0 1 -170 -100"><Properties><GraphicBounds Left="0" Top="0" Right="340" Bottom="200"/>${
    contents && `<Contents><![CDATA[${contents}]]></Contents>`
  }</Properties><Link LinkResourceURI="file:/Users/aiko/Glaze%20book/${uri}"/></Image>`

const ground = (x: number, color: string) =>
  item('Rectangle', [x, 0, width, 240], `Self="g${x}" FillColor="Color/${color}" StrokeColor="Swatch/None"`)

/**
 * The left page starts one width before the spine, the right one at it. Page names run on across
 * spreads: spread 1 gives 1 * 2 + 0 + 1 = 3 and then 4.
 */
const spread = (number: number, items: string) => {
  const pages = [-width, 0].map(
    (x, index) =>
      `<Page Self="p${number}${index}" Name="${number * 2 + index + 1}" AppliedMaster="master" GeometricBounds="0 0 ${height} ${width}" ItemTransform="1 0 0 1 ${x} ${-height / 2}"/>`,
  )
  return `<idPkg:Spread ${packaging}><Spread Self="s${number}">${pages.join('')}${items}</Spread></idPkg:Spread>`
}

/**
 * The words go into the XML as they are, so they must not hold a bare ampersand or less-than sign.
 */
const paragraph = (words: string, style: string) =>
  `<ParagraphStyleRange AppliedParagraphStyle="ParagraphStyle/${style}"><CharacterStyleRange AppliedCharacterStyle="CharacterStyle/plain"><Content>${words}</Content><Br/></CharacterStyleRange></ParagraphStyleRange>`

const sentence = 'A glaze is a coat of glass that melts onto the clay, and its colour comes from metals in it. '

/**
 * The keys are the paths inside the zip and keep their order, so `mimetype` becomes the first
 * entry. A further spread or story must also be listed in `designmap.xml`, which is where a reader
 * finds the parts.
 */
const files: Record<string, string> = {
  mimetype: 'application/vnd.adobe.indesign-idml-package',
  'designmap.xml': `<?xml version="1.0"?><Document ${packaging} Self="d"><idPkg:Graphic src="Resources/Graphic.xml"/><idPkg:Styles src="Resources/Styles.xml"/><idPkg:MasterSpread src="MasterSpreads/m.xml"/><idPkg:Spread src="Spreads/0.xml"/><idPkg:Spread src="Spreads/1.xml"/><idPkg:Story src="Stories/glazing.xml"/><idPkg:Story src="Stories/folio.xml"/></Document>`,
  'Resources/Graphic.xml': `<idPkg:Graphic ${packaging}><Color Self="Color/Cobalt" Space="RGB" ColorValue="31 63 110"/><Color Self="Color/Sand" Space="CMYK" ColorValue="5 12 25 0"/><Color Self="Color/Black" Space="CMYK" ColorValue="0 0 0 100"/></idPkg:Graphic>`,
  'Resources/Styles.xml': `<idPkg:Styles ${packaging}><RootParagraphStyleGroup><ParagraphStyle Self="ParagraphStyle/Text" PointSize="11" FillColor="Color/Black" SpaceAfter="6"><Properties><AppliedFont type="string">Golos Text</AppliedFont><Leading type="unit">16</Leading></Properties></ParagraphStyle><ParagraphStyle Self="ParagraphStyle/Title" PointSize="28" FontStyle="SemiBold" FillColor="Color/Cobalt"><Properties><BasedOn type="object">ParagraphStyle/Text</BasedOn><AppliedFont type="string">Funnel Display</AppliedFont><Leading type="unit">32</Leading></Properties></ParagraphStyle></RootParagraphStyleGroup></idPkg:Styles>`,
  'MasterSpreads/m.xml': `<idPkg:MasterSpread ${packaging}><MasterSpread Self="master">${[-width, 0]
    .map(
      (x) =>
        `<Page GeometricBounds="0 0 ${height} ${width}" ItemTransform="1 0 0 1 ${x} ${-height / 2}"/>${item('TextFrame', [x + 40, 555, 60, 24], `Self="f${x}" ParentStory="folio" PreviousTextFrame="n" NextTextFrame="n"`)}`,
    )
    .join('')}</MasterSpread></idPkg:MasterSpread>`,
  'Spreads/0.xml': spread(
    0,
    ground(-width, 'Cobalt') +
      text(0, -width) +
      item('Rectangle', [40, 40, 340, 200], 'Self="r1"', pictureIn('cobalt.png', picture)) +
      text(1, 0),
  ),
  'Spreads/1.xml': spread(
    1,
    item('Rectangle', [-width + 40, 40, 340, 200], 'Self="r2"', pictureIn('kiln%20at%20night.jpg')) +
      text(2, -width) +
      ground(0, 'Sand') +
      text(3, 0),
  ),
  'Stories/glazing.xml': `<idPkg:Story ${packaging}><Story Self="glazing">${paragraph('Glazes of the house', 'Title')}${Array.from(
    { length: 14 },
    (_, index) => paragraph(`${index + 1}. ${sentence.repeat(3).trim()}`, 'Text'),
  ).join('')}</Story></idPkg:Story>`,
  'Stories/folio.xml': `<idPkg:Story ${packaging}><Story Self="folio"><ParagraphStyleRange AppliedParagraphStyle="ParagraphStyle/Text"><CharacterStyleRange><Content>Page <?ACE 18?></Content></CharacterStyleRange></ParagraphStyleRange></Story></idPkg:Story>`,
}

/** A book of four pages whose text runs through all of them. One of its two pictures lies elsewhere. */
export const glazeBook = (): Buffer<ArrayBuffer> =>
  Buffer.from(zipSync(Object.fromEntries(Object.entries(files).map(([name, content]) => [name, strToU8(content)]))))
