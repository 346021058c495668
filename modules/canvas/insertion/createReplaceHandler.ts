import type { CanvasElement, ElementPatch, ElementType } from '~/shared/drawing/page/element'

/** What an element keeps, whatever comes in its place. */
const own = new Set('id x y width height rotation scale locked parentId zIndex selected shapePermissions'.split(' '))

const ofDrawing: ElementPatch = {
  shape: undefined,
  svgPathData: undefined,
  svgViewBox: undefined,
  svgContent: undefined,
  svgIsFullDocument: undefined,
  svgDefs: undefined,
  pathNodes: undefined,
  isClosed: undefined,
  clipFrameConfig: undefined,
}

const ofPicture: ElementPatch = {
  src: undefined,
  imageSrc: undefined,
  imageStorageKey: undefined,
  imageCrop: undefined,
  clipPath: undefined,
  clipPathImageOffset: undefined,
  brandAssetId: undefined,
  brandAssetClass: undefined,
}

/**
 * Takes new graphics like whoever adds them, and puts them in the place of an element. A frame keeps the picture that was
 * there, and a shape the colour, unless the new graphics say that they have their own.
 */
export const createReplaceHandler =
  (element: CanvasElement, update: (id: string, fields: ElementPatch) => void) =>
  (type: ElementType, fields?: ElementPatch): void => {
    if (!fields) return
    const given = Object.entries(fields).filter(([field]) => !own.has(field))
    const isFrame = type === 'clip-frame'
    const hasPicture = !!(element.imageSrc || element.src)
    const hasOwnColors = 'fill' in fields && fields.fill === undefined
    const isPainted = !isFrame && !hasPicture && !hasOwnColors && !!element.fill && element.fill !== 'transparent'
    update(element.id, {
      ...ofDrawing,
      ...(!isFrame && ofPicture),
      ...Object.fromEntries(given),
      ...(isPainted && { fill: element.fill }),
      ...(isFrame && hasPicture && { clipFrameConfig: { ...fields.clipFrameConfig, hasImage: true } }),
      type,
    })
  }
