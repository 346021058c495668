import type { Operation } from './permissionCatalogue'

/** What a change writes into an element. */
export type WrittenFields = { [field: string]: unknown }

/** Many names, as a list. */
export const named = (names: string): string[] => names.split(/\s+/)

const fieldsOf: Partial<Record<Operation, string[]>> = {
  move: ['x', 'y', 'locked'],
  resize: ['width', 'height', 'autoLayout', 'childSizing', 'textResize', 'autoHeight', 'noWrap'],
  rotate: ['rotation', 'scaleX', 'scaleY', 'skewX', 'skewY', 'transformOrigin'],
  delete: ['visible'],
  crop: ['imageCrop', 'clipPath', 'clipPathImageOffset', 'maskShape', 'imageObjectFit', 'objectFit'],
  styleFill: ['fill', 'fillOpacity', 'fillRule', 'pattern'],
  styleStroke:
    named(`stroke strokeWidth strokeOpacity strokeAlignment strokeDashArray strokeDashOffset strokeCap strokeJoin
    textStroke`),
  styleOpacity: ['opacity', 'imageOpacity', 'opacityMask'],
  styleEffects: named('shadow shadows textShadow layerEffects softEdges blendMode cssFilter imageFilters adjustments'),
  styleCornerRadius:
    named(`borderRadius borderRadiusTopLeft borderRadiusTopRight borderRadiusBottomRight borderRadiusBottomLeft
    borderRadiusLinked`),
  styleHighlight: ['textBackgroundColor', 'highlightPadding', 'highlightRadius'],
  styleAlignment: ['textAlign', 'verticalAlign', 'textPath', 'textPathCurvature', 'textPathData'],
  styleSpacing: ['letterSpacing', 'wordSpacing', 'lineHeight', 'paragraphIndents', 'textBoxPadding'],
  styleFontFamily: ['fontFamily', 'workspaceFontId', 'fontStretch'],
  styleFontSize: ['fontSize'],
  styleTextStyle:
    named(`fontWeight fontStyle textDecoration underlineStyle strikethroughStyle textTransform fontVariantCaps
    paragraphStyleId brandKitId brandTypographyKey brandTypographySnapshot`),
}

const operationByField = new Map(
  Object.entries(fieldsOf).flatMap(([operation, fields]) =>
    fields.map((field): [string, Operation] => [field, operation as Operation]),
  ),
)

/** Names and places in the list of layers are nobody's loss. */
const free = new Set<string>([
  'name',
  'isNamed',
  'parentId',
  'children',
  'zIndex',
  'lockAspectRatio',
  'metadata',
  'valueIds',
])

/** A text keeps its look in its markup too, and is as high as its lines: these follow from what else is changed. */
const following = new Set<string>(['richText', 'content', 'height', 'fittedSize'])

/** What stays as it is, however large an element becomes. All else grows with its box. */
const lasting = new Set<string>(
  named(`text fill fontFamily fontWeight fontStyle textAlign opacity visible locked imageSrc imageStorageKey src
  videoSrc videoStorageKey youtubeVideoId`),
)

const former = { imageCrop: undefined, clipPathImageOffset: undefined }

/** What is done to an element by writing these fields. */
export function operationsOf(patch: WrittenFields): Operation[] {
  // Another picture begins without the cut of the one before it.
  const isUncut = (field: string) => field in former && 'imageSrc' in patch && patch[field] === undefined
  const fields = Object.keys(patch).filter((field) => !free.has(field) && !isUncut(field))
  const deciding = fields.filter((field) => !following.has(field))
  // Its corner may move, too.
  const isPlaced = deciding.every((field) => field === 'x' || field === 'y')
  const isResized = fields.includes('width') || (fields.includes('height') && isPlaced)
  const own = isResized ? deciding.filter((field) => lasting.has(field) && typeof patch[field] !== 'object') : deciding
  const operations = own.map((field) => operationByField.get(field) ?? 'editContent')
  if (isResized) return Array.from(new Set<Operation>(['resize', ...operations]))
  if (fields.length && !operations.length) return ['editContent']
  return Array.from(new Set(operations))
}
