/*
 * Turns a slide, with the layout and master it follows, into canvas elements and a background. The
 * shape tree is walked from the lowest element up, and each node goes to the reader for its kind;
 * groups lead back into the same walk with a scale of their own. What a placeholder leaves open,
 * such as its place, fill or anchor, is taken from its counterparts on the layout and then the
 * master. The context is handed down and copied, never changed, so a slide can be read repeatedly.
 * Pictures leave here as targets from the file in imageSrc, which the caller has to exchange for
 * addresses.
 */
import type { PageBackground } from '~/shared/drawing/page/designPage'
import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import { isCssGradient } from '~/shared/drawing/paint/cssGradients'
import { outlineOf } from '~/shared/drawing/elements/shape/ShapeDrawing'
import { withChart } from '~/shared/drawing/elements/chart/withChart'
import { attributeOf, childAt, childrenOf, numberOf } from './officePackage'
import { readChart } from './readChart'
import { readColor, readFill, type SlideTheme } from './slideColors'
import { readOutline } from './slideShapes'
import { type Measuring, readText, type TextStyles } from './slideText'

/** A slide, the layout it follows, or the master that the layout follows. */
export type Sheet = { path: string; root: Element; targets: Map<string, string> }

export type SlideContext = {
  theme: SlideTheme
  /** The slide first, then what it follows. */
  sheets: Sheet[]
  /** Styles of the master for titles, bodies and all else. */
  textStyles: Element | undefined
  /** Another part of the file. */
  part: (path: string) => Element | undefined
  /** Of the measure in which a group places its members. */
  scale?: { across: number; down: number }
} & Measuring

/** Lengths of the file to pixels. */
const pixels = (length: number | undefined) => Math.round(((length ?? 0) / 9525) * 100) / 100

/**
 * In pixels, with x and y at the upper left corner before any turning. The rotation is in degrees
 * around the centre, and a scale of -1 mirrors.
 */
type Place = {
  x: number
  y: number
  width: number
  height: number
  rotation?: number
  scaleX?: number
  scaleY?: number
}

/**
 * An offset of 952500 is 100 pixels, or 50 in a group that halves its members; a "rot" of 5400000
 * is 90 degrees. Without an offset or extent the result is undefined, which lets callers go on to
 * the place of a placeholder.
 */
function readPlace(
  transform: Element | undefined,
  { scale: { across, down } = { across: 1, down: 1 } }: Pick<SlideContext, 'scale'>,
): Place | undefined {
  const [offset, extent] = [childAt(transform, 'off'), childAt(transform, 'ext')]
  if (!transform || !offset || !extent) return undefined
  const isOn = (name: string) => ['1', 'true'].includes(transform.getAttribute(name) ?? '')
  return {
    x: pixels(numberOf(offset, 'x')) * across,
    y: pixels(numberOf(offset, 'y')) * down,
    // A level line has no height, but something without any is not drawn.
    width: pixels(numberOf(extent, 'cx')) * across || 1,
    height: pixels(numberOf(extent, 'cy')) * down || 1,
    ...(numberOf(transform, 'rot') && { rotation: (numberOf(transform, 'rot') ?? 0) / 60_000 }),
    ...(isOn('flipH') && { scaleX: -1 }),
    ...(isOn('flipV') && { scaleY: -1 }),
  }
}

/**
 * Shapes and pictures keep this mark in wrappers of different names. Connectors, frames and groups
 * are not looked into, so they never count as placeholders.
 */
const placeholderOf = (shape: Element) =>
  childAt(shape, 'nvSpPr', 'nvPr', 'ph') ?? childAt(shape, 'nvPicPr', 'nvPr', 'ph')
const shapesOf = ({ root }: Sheet) => childAt(root, 'cSld', 'spTree')
const isTitle = (type: string) => type === 'title' || type === 'ctrTitle'

/** The places of layout and master that a placeholder fills, the nearest first. */
function filledBy(shape: Element, { sheets }: SlideContext): Element[] {
  const placeholder = placeholderOf(shape)
  if (!placeholder) return []
  // A placeholder that names no type counts as a body, here and in kindOf, so that both sides
  // compare alike.
  const [index, type = 'body'] = [placeholder.getAttribute('idx'), placeholder.getAttribute('type') ?? undefined]
  return sheets.slice(1).flatMap((sheet) => {
    const places = childrenOf(shapesOf(sheet), 'sp')
    const kindOf = (place: Element) => placeholderOf(place)?.getAttribute('type') ?? 'body'
    // The index goes first because a layout can have several places of one type, which only their
    // index tells apart. The type decides when there is no index or no place has it.
    const byIndex = index && places.find((place) => placeholderOf(place)?.getAttribute('idx') === index)
    // Both kinds of title stand for each other: a "ctrTitle" on the slide finds a "title" on the
    // master.
    const isSame = (place: Element) =>
      !!placeholderOf(place) && (kindOf(place) === type || (isTitle(type) && isTitle(kindOf(place))))
    // At most one place per sheet. A sheet without a match adds nothing, so the first entry may
    // already be that of the master.
    return byIndex || places.find(isSame) || []
  })
}

/** The file with which something is filled. */
const pictureOf = (holder: Element | undefined, { targets }: Sheet): string | undefined =>
  targets.get(attributeOf(childAt(holder, 'blipFill', 'blip'), 'embed') ?? '')

/** How a picture lies in its frame: cut at its sides, or reaching beyond those of the frame. */
function fillingOf(holder: Element | undefined, { width, height }: Place): ElementPatch {
  const fill = childAt(holder, 'blipFill')
  // Sides are given in 100000ths of the whole. A negative one reaches outwards: -10000 on the left
  // alone gives left -0.1 and across 1.1.
  const insets = (...names: string[]) => {
    const rect = childAt(fill, ...names)
    const [left, right, top, bottom] = ['l', 'r', 't', 'b'].map((side) => (numberOf(rect, side) ?? 0) / 100_000)
    return { left: left!, top: top!, across: 1 - left! - right!, down: 1 - top! - bottom! }
  }
  const [cut, room] = [insets('srcRect'), insets('stretch', 'fillRect')]
  // The share of the picture that fits the frame. With a quarter cut off the left of a picture in
  // a frame 300 wide, the factor is 0.75: the picture is drawn 400 wide and starts at -100, so
  // that its hidden quarter lies outside.
  const [scaleFactorX, scaleFactorY] = [cut.across / room.across, cut.down / room.down]
  const imageCrop = {
    enabled: true,
    usePixelOffset: true,
    scaleFactorX,
    scaleFactorY,
    offsetXPx: (room.left - cut.left / scaleFactorX) * width,
    offsetYPx: (room.top - cut.top / scaleFactorY) * height,
  }
  const isWhole = [cut, room].every(({ left, top, across, down }) => !left && !top && across === 1 && down === 1)
  const opacity = (numberOf(childAt(fill, 'blip', 'alphaModFix'), 'amt') ?? 100_000) / 100_000
  // An uncut picture needs no crop. Cuts that meet or cross, such as 60% from the left and 50%
  // from the right, leave a factor of zero or less and are ignored.
  return {
    imageObjectFit: 'fill',
    ...(!isWhole && scaleFactorX > 0 && scaleFactorY > 0 && { imageCrop }),
    ...(opacity < 1 && { opacity }),
  }
}

function lineOf(shape: Element, theme: SlideTheme): ElementPatch {
  const line = childAt(shape, 'spPr', 'ln')
  const styled = childAt(shape, 'style', 'lnRef')
  // The line of the shape itself wins over that of its style, even when it is transparent. An
  // index of 0 in the style means no line.
  const stroke = readFill(line, theme) ?? (numberOf(styled, 'idx') ? readColor(styled, theme) : undefined)
  if (!stroke || stroke === 'transparent') return {}
  const strokeWidth = pixels(numberOf(line, 'w') ?? 9525)
  // Every pattern other than "solid" becomes the same dashes, in proportion to the line: 2 pixels
  // wide gives dashes of 8 and gaps of 6.
  const isDashed = ![undefined, null, 'solid'].includes(childAt(line, 'prstDash')?.getAttribute('val'))
  return { stroke, strokeWidth, ...(isDashed && { strokeDashArray: [strokeWidth * 4, strokeWidth * 3] }) }
}

/** The box of words that are written up or down a shape. */
function turnedField(place: Place, direction: string | null | undefined): Place {
  const turn = { vert: 90, vert270: 270 }[direction ?? '']
  if (!turn) return place
  const { x, y, width, height, rotation = 0 } = place
  // Swaps the sides around a fixed centre. A box of 200 by 100 at 0, 0 becomes 100 by 200 at 50,
  // -50; both have their centre at 100, 50, so the turn puts the new box exactly over the old one.
  const aside = (width - height) / 2
  return { x: x + aside, y: y - aside, width: height, height: width, rotation: (rotation + turn) % 360 }
}

/** Where the words of a shape lie within it; in a turned shape they turn with it. */
function placeText(text: CanvasElement, place: Place, body: Element | undefined, anchor: string): CanvasElement {
  const properties = childAt(body, 'bodyPr')
  // Where the file names no insets, these come to 9.6 pixels at the sides and 4.8 above and below.
  const [left, right, top, bottom] = [
    pixels(numberOf(properties, 'lIns') ?? 91_440),
    pixels(numberOf(properties, 'rIns') ?? 91_440),
    pixels(numberOf(properties, 'tIns') ?? 45_720),
    pixels(numberOf(properties, 'bIns') ?? 45_720),
  ]
  const height = text.height ?? 0
  // Negative when the text is higher than its room. Centred text then sticks out equally above and
  // below, and text at the bottom grows upwards.
  const free = place.height - top - bottom - height
  const y = place.y + top + (anchor === 'ctr' ? free / 2 : anchor === 'b' ? free : 0)
  // A line that is not broken may reach beyond its box: on both sides where it stands in the middle.
  const beyond = (text.width ?? 0) - Math.max(place.width - left - right, 10)
  // With 100 pixels of room, a centred line of 140 starts 20 further left and one aligned right 40
  // further left. A text narrower than its room gives a negative value and moves right instead.
  const back = text.textAlign === 'center' ? beyond / 2 : text.textAlign === 'right' ? beyond : 0
  const middle = { x: place.x + left - back + (text.width ?? 0) / 2, y: y + height / 2 }
  const centre = { x: place.x + place.width / 2, y: place.y + place.height / 2 }
  // The text turns around its own centre, not that of the shape, so its centre has to be carried
  // along the circle first. At 90 degrees, words 40 above the middle of the shape end up 40 to its
  // right.
  const angle = ((place.rotation ?? 0) / 180) * Math.PI
  const [dx, dy] = [middle.x - centre.x, middle.y - centre.y]
  return {
    ...text,
    x: Math.round(centre.x + dx * Math.cos(angle) - dy * Math.sin(angle) - (text.width ?? 0) / 2),
    y: Math.round(centre.y + dx * Math.sin(angle) + dy * Math.cos(angle) - height / 2),
    ...(place.rotation && { rotation: place.rotation }),
  }
}

/** Number, date, header and footer of a slide, and what fills no place. */
const notInBody = new Set(['other', 'sldNum', 'dt', 'hdr', 'ftr'])

function stylesFor(shape: Element, filled: Element[], { textStyles }: SlideContext): TextStyles {
  // A shape that is no placeholder is "other", while a placeholder without a type is a "body".
  // These take different styles of the master.
  const type = placeholderOf(shape)?.getAttribute('type') ?? (placeholderOf(shape) ? 'body' : 'other')
  const kind = isTitle(type) ? 'titleStyle' : notInBody.has(type) ? 'otherStyle' : 'bodyStyle'
  // The nearest come first: the places on layout and master, then the general style for this kind
  // of text.
  return [...filled.map((place) => childAt(place, 'txBody', 'lstStyle')), childAt(textStyles, kind)]
}

/**
 * Gives up to two elements, the shape and above it its words, or none when neither the shape nor a
 * place it fills says where it lies.
 */
function readShape(shape: Element, context: SlideContext, sheet: Sheet): CanvasElement[] {
  const { theme } = context
  const filled = filledBy(shape, context)
  // This order, from the slide to the master, decides all the searches below: the first one that
  // has a value wins.
  const from = [shape, ...filled]
  const properties = from.map((one) => childAt(one, 'spPr'))
  const place = properties.map((one) => readPlace(childAt(one, 'xfrm'), context)).find((found) => found)
  if (!place) return []
  const name = childAt(shape, 'nvSpPr', 'cNvPr')?.getAttribute('name') ?? undefined
  const outline = readOutline(
    properties.find((one) => childAt(one, 'prstGeom') || childAt(one, 'custGeom')),
    place,
  )
  const styled = childAt(shape, 'style', 'fillRef')
  const isLine = shape.localName === 'cxnSp' || childAt(shape, 'spPr', 'prstGeom')?.getAttribute('prst') === 'line'
  // "transparent" counts as found, so a shape without a fill does not take on that of its layout.
  const ownFill = properties.map((one) => readFill(one, theme)).find((found) => found)
  const fill = ownFill ?? (numberOf(styled, 'idx') ? readColor(styled, theme) : undefined)
  const line = lineOf(shape, theme)
  // Only the shape itself is asked, because the ids of pictures hold for one sheet: an id from the
  // layout could lead to another file among the targets of the slide.
  const picture = pictureOf(childAt(shape, 'spPr'), sheet)
  // A shape with nothing to see is left out, but its words are still read and placed.
  const isSeen = (!isLine && fill && fill !== 'transparent') || line.stroke || picture
  const drawn = {
    id: crypto.randomUUID(),
    name,
    ...place,
    ...outline,
    ...line,
    fill: isLine ? undefined : (fill ?? 'transparent'),
    ...(picture && { imageSrc: picture, ...fillingOf(childAt(shape, 'spPr'), place) }),
  }

  const body = childAt(shape, 'txBody')
  const bodyProperties = childAt(body, 'bodyPr')
  const insets = pixels((numberOf(bodyProperties, 'lIns') ?? 91_440) + (numberOf(bodyProperties, 'rIns') ?? 91_440))
  const fontColor = readColor(childAt(shape, 'style', 'fontRef'), theme)
  const field = turnedField(place, bodyProperties?.getAttribute('vert'))
  // Measured in the turned box, so words that run up or down a shape break at its height. At least
  // 10 pixels remain, however large the insets are.
  const room = Math.max(field.width - insets, 10)
  const text = readText(body, stylesFor(shape, filled, context), theme, room, fontColor, context)
  const anchor =
    from.map((one) => childAt(one, 'txBody', 'bodyPr')?.getAttribute('anchor')).find((found) => found) ?? 't'
  const words = text && placeText({ ...text, id: crypto.randomUUID() }, field, body, anchor)
  return [...(isSeen ? [drawn] : []), ...(words ? [words] : [])]
}

function readPicture(picture: Element, context: SlideContext, sheet: Sheet): CanvasElement[] {
  // A picture that fills a place often has no measures of its own and takes those of the layout or
  // master.
  const place =
    readPlace(childAt(picture, 'spPr', 'xfrm'), context) ??
    filledBy(picture, context)
      .map((one) => readPlace(childAt(one, 'spPr', 'xfrm'), context))
      .find((found) => found)
  const file = pictureOf(picture, sheet)
  if (!place || !file) return []
  const name = childAt(picture, 'nvPicPr', 'cNvPr')?.getAttribute('name') ?? undefined
  const outline = readOutline(childAt(picture, 'spPr'), place)
  // Any outline but a rectangle is cut out with a path; rounded corners of a rectangle are left to
  // the radius.
  const cut = outline.type === 'rectangle' ? undefined : outlineOf({ id: '', ...outline, ...place })
  return [
    {
      id: crypto.randomUUID(),
      type: 'image',
      name,
      alt: childAt(picture, 'nvPicPr', 'cNvPr')?.getAttribute('descr') ?? undefined,
      ...place,
      borderRadius: outline.borderRadius,
      ...(cut && { clipPath: { d: cut } }),
      imageSrc: file,
      ...fillingOf(picture, place),
    },
  ]
}

function readTable(frame: Element, context: SlideContext): CanvasElement[] {
  const place = readPlace(childAt(frame, 'xfrm'), context)
  const table = childAt(frame, 'graphic', 'graphicData', 'tbl')
  if (!place || !table) return []
  const rows = childrenOf(table, 'tr')
  // Percentages of the sum: widths of 2000 and 6000 become 25 and 75. A column or row without a
  // size counts as 1.
  const shares = (sizes: number[]) => sizes.map((size) => (100 * size) / sizes.reduce((sum, one) => sum + one, 0))
  const styles = [childAt(context.textStyles, 'otherStyle')]
  // Only words, colour and font are used from these texts, not their measures, so a fixed width
  // will do and heightOf is not passed on. The typefaces are still reported, to be loaded with the
  // others.
  const texts = rows.map((row) =>
    childrenOf(row, 'tc').map((cell) =>
      readText(childAt(cell, 'txBody'), styles, context.theme, 1000, undefined, { onTypeface: context.onTypeface }),
    ),
  )
  // The table has one font and size for all its cells, taken from the first cell with text.
  const first = texts.flat().find((text) => text)
  const cells = rows.map((row, index) =>
    childrenOf(row, 'tc').map((cell, column) => {
      const [text, backgroundColor] = [texts[index]?.[column], readFill(childAt(cell, 'tcPr'), context.theme)]
      return {
        text: text?.text ?? '',
        textColor: typeof text?.fill === 'string' ? text.fill : undefined,
        backgroundColor,
      }
    }),
  )
  const tableConfig = {
    cells,
    columnWidths: shares(childrenOf(childAt(table, 'tblGrid'), 'gridCol').map((column) => numberOf(column, 'w') ?? 1)),
    rowHeights: shares(rows.map((row) => numberOf(row, 'h') ?? 1)),
    headerRow: childAt(table, 'tblPr')?.getAttribute('firstRow') === '1',
  }
  const { fontFamily, fontSize } = first ?? {}
  return [{ id: crypto.randomUUID(), type: 'table', name: 'Table', ...place, fontFamily, fontSize, tableConfig }]
}

/** A table or a chart. */
function readFrame(frame: Element, context: SlideContext, { targets }: Sheet): CanvasElement[] {
  const reference = attributeOf(childAt(frame, 'graphic', 'graphicData', 'chart'), 'id')
  // Frames with other contents also go this way and come back empty, as they hold no table.
  if (!reference) return readTable(frame, context)
  const place = readPlace(childAt(frame, 'xfrm'), context)
  const config = readChart(context.part(targets.get(reference) ?? ''), context.theme)
  if (!place || !config) return []
  return [{ id: crypto.randomUUID(), type: 'chart', name: 'Chart', ...place, ...withChart(place, config) }]
}

/** A group has a measure of its own, in which its members are placed. Letters and lines in it keep their size. */
function readGroup(group: Element, context: SlideContext, sheet: Sheet): CanvasElement[] {
  const transform = childAt(group, 'grpSpPr', 'xfrm')
  const place = readPlace(transform, context)
  const [inner, corner] = [childAt(transform, 'chExt'), childAt(transform, 'chOff')]
  const [wide, high] = ['cx', 'cy'].map((side) => pixels(numberOf(inner, side)))
  // The place already contains the scale of the groups around it, so nested groups multiply
  // without further work. A group shown 200 wide that counts 400 inside gives 0.5. Where the inner
  // measure is missing or zero, the outer scale stays.
  const scale = {
    across: place && wide ? place.width / wide : (context.scale?.across ?? 1),
    down: place && high ? place.height / high : (context.scale?.down ?? 1),
  }
  const members = readShapes(group, { ...context, scale }, sheet)
  // Without a place of its own the group is dissolved and its members stand alone; one without
  // members disappears.
  if (!place || !members.length) return members
  // Members are placed from the corner of the inner measure. At a scale of 0.5 and a corner at
  // 100, a member at 160 lands at 80 - 50 = 30 within the group.
  const [left, top] = [pixels(numberOf(corner, 'x')) * scale.across, pixels(numberOf(corner, 'y')) * scale.down]
  const id = crypto.randomUUID()
  const name = childAt(group, 'nvGrpSpPr', 'cNvPr')?.getAttribute('name') ?? undefined
  // A member that has a parent belongs to an inner group and is already placed relative to it, so
  // moving it again would shift it twice.
  const placed = members.map((member) =>
    member.parentId ? member : { ...member, x: (member.x ?? 0) - left, y: (member.y ?? 0) - top, parentId: id },
  )
  const children = placed.filter(({ parentId }) => parentId === id).map((member) => member.id)
  return [{ id, type: 'group', name, ...place, children }, ...placed]
}

/** What lies in a slide or in a group, the lowest first. */
function readShapes(tree: Element | undefined, context: SlideContext, sheet: Sheet): CanvasElement[] {
  return Array.from(tree?.children ?? []).flatMap((shape) => {
    // The wrapper around these properties has another name for each kind of shape, so all children
    // are searched. Hiding a group hides its members too, as they are never reached.
    const [properties] = Array.from(shape.children).flatMap((child) => childrenOf(child, 'cNvPr'))
    if (['1', 'true'].includes(properties?.getAttribute('hidden') ?? '')) return []
    if (shape.localName === 'sp' || shape.localName === 'cxnSp') return readShape(shape, context, sheet)
    if (shape.localName === 'pic') return readPicture(shape, context, sheet)
    if (shape.localName === 'graphicFrame') return readFrame(shape, context, sheet)
    // What only newer programs draw stands there a second time, as a picture.
    if (shape.localName === 'AlternateContent') return readShapes(childAt(shape, 'Fallback'), context, sheet)
    // The tree also holds properties of the group itself, which are no shapes and end here.
    return shape.localName === 'grpSp' ? readGroup(shape, context, sheet) : []
  })
}

/** Places of layout and master are filled by slides; all else on them shows on every slide. */
function ornamentsOf(context: SlideContext): CanvasElement[] {
  const [slide, ...followed] = context.sheets
  const hides = (sheet: Sheet | undefined) => sheet?.root.getAttribute('showMasterSp') === '0'
  // A slide that hides them loses the ornaments of layout and master alike; a layout that does so
  // hides only those of the master.
  if (hides(slide)) return []
  const shown = hides(followed[0]) ? followed.slice(0, 1) : followed
  // Turned round so that the master comes first and lies beneath the layout.
  return shown.toReversed().flatMap((sheet) => {
    // Works on a copy because the parsed sheets are kept and used again. Removing places from the
    // original would leave filledBy nothing to find for the slide's own shapes and for later
    // slides.
    const tree = shapesOf(sheet)?.cloneNode(true)
    if (!(tree instanceof Element)) return []
    for (const shape of Array.from(tree.children)) if (placeholderOf(shape)) shape.remove()
    return readShapes(tree, context, sheet)
  })
}

function readBackground({ sheets, theme }: SlideContext): PageBackground {
  const id = crypto.randomUUID()
  // The first sheet with a background decides alone, so one on the slide covers those of layout
  // and master.
  for (const sheet of sheets) {
    const ground = childAt(sheet.root, 'cSld', 'bg')
    if (!ground) continue
    const properties = childAt(ground, 'bgPr')
    const file = pictureOf(properties, sheet)
    if (file) return { id, type: 'image', color: '#ffffff', imageSrc: file }
    // A background without a fill of its own can name a colour through its reference to the theme;
    // white is the last resort.
    const fill = readFill(properties, theme) ?? readColor(childAt(ground, 'bgRef'), theme) ?? '#ffffff'
    return isCssGradient(fill)
      ? { id, type: 'gradient', gradient: fill, color: '#ffffff' }
      : { id, type: 'color', color: fill }
  }
  return { id, type: 'color', color: '#ffffff' }
}

export const readSlide = (context: SlideContext) => {
  const [slide] = context.sheets
  const own = slide ? readShapes(shapesOf(slide), context, slide) : []
  // Only texts of the slide itself can name it, not ornaments. Without one the name stays
  // undefined and the caller chooses.
  const name = own.find(({ type }) => type === 'text')?.name
  // Ornaments come first, so that the contents of the slide lie above them.
  return { name, background: readBackground(context), elements: [...ornamentsOf(context), ...own] }
}
