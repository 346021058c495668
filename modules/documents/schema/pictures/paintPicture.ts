import { shapeColor } from '~/shared/drawing/elements/shape/shapePaths'
import type { PictureAttributes } from './pictureMarkup'
import { applyShapeFill, applyShapeOutline, paintIcon } from './vectorPictures'

/** How a picture looks before anybody changes it. */
export const plainLook = {
  rotation: 0,
  fillColor: null,
  borderStyle: 'solid',
  borderWidth: 0,
  borderColor: '#000000',
  shadow: false,
}

const plainIcon = { iconColor: '#333333', iconStrokeWidth: 2, iconFill: null }

/** The line around a picture, or those that an icon is drawn with. */
export const outlineOf = (picture: PictureAttributes) =>
  picture.iconName
    ? { color: picture.iconColor, width: picture.iconStrokeWidth, style: picture.borderStyle }
    : { color: picture.borderColor, width: picture.borderWidth, style: picture.borderStyle }

export const fillOf = ({ iconName, iconFill, fillColor }: PictureAttributes) => (iconName ? iconFill : fillColor)

type Look = { outline?: Partial<ReturnType<typeof outlineOf>>; fill?: string | null }

/** Shapes and icons carry their look in their drawing, too. */
function drawn(picture: PictureAttributes): string {
  const [outline, fill] = [outlineOf(picture), fillOf(picture) ?? 'none']
  if (picture.iconName) return paintIcon(picture.src, { ...outline, fill })
  return picture.isShape ? applyShapeOutline(applyShapeFill(picture.src, fill), outline) : picture.src
}

/** What changes with another line or another ground. */
export function paintPicture(picture: PictureAttributes, { outline = {}, fill }: Look): Partial<PictureAttributes> {
  const { color, width, style } = { ...outlineOf(picture), ...outline }
  const changes: Partial<PictureAttributes> = {
    borderStyle: style,
    ...(picture.iconName ? { iconColor: color, iconStrokeWidth: width } : { borderColor: color, borderWidth: width }),
    ...(fill !== undefined && (picture.iconName ? { iconFill: fill } : { fillColor: fill })),
  }
  return { ...changes, src: drawn({ ...picture, ...changes }) }
}

/** What changes when a picture looks as it did at first. A shape without fill and outline would not be seen. */
export function resetPicture(picture: PictureAttributes): Partial<PictureAttributes> {
  const isShape = picture.isShape && !picture.iconName
  const changes = { ...plainLook, ...(picture.iconName && plainIcon), ...(isShape && { fillColor: shapeColor }) }
  return { ...changes, src: drawn({ ...picture, ...changes }) }
}
