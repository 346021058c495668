import type { CanvasElement, ElementPatch } from '~/shared/drawing/page/element'
import type { Operation } from '~/shared/drawing/permissions/permissionCatalogue'

type Field = keyof CanvasElement

const fieldsOf: Partial<Record<Operation, Field[]>> = {
  move: ['x', 'y', 'locked'],
  resize: ['width', 'height', 'autoLayout', 'childSizing', 'textResize', 'autoHeight', 'noWrap'],
  rotate: ['rotation', 'scaleX', 'scaleY', 'skewX', 'skewY', 'transformOrigin'],
  delete: ['visible'],
  crop: ['imageCrop', 'clipPath', 'clipPathImageOffset', 'maskShape', 'imageObjectFit', 'objectFit'],
  styleFill: ['fill', 'fillOpacity', 'fillRule', 'pattern'],
  styleStroke: [
    ...(['stroke', 'strokeWidth', 'strokeOpacity', 'strokeAlignment', 'strokeDashArray'] as const),
    ...(['strokeDashOffset', 'strokeCap', 'strokeJoin', 'textStroke'] as const),
  ],
  styleOpacity: ['opacity', 'imageOpacity', 'opacityMask'],
  styleEffects: [
    ...(['shadow', 'shadows', 'textShadow', 'layerEffects', 'softEdges', 'blendMode', 'cssFilter'] as const),
    ...(['imageFilters', 'adjustments'] as const),
  ],
  styleCornerRadius: [
    ...(['borderRadius', 'borderRadiusTopLeft', 'borderRadiusTopRight', 'borderRadiusBottomRight'] as const),
    ...(['borderRadiusBottomLeft', 'borderRadiusLinked'] as const),
  ],
  styleHighlight: ['textBackgroundColor', 'highlightPadding', 'highlightRadius'],
  styleAlignment: ['textAlign', 'verticalAlign', 'textPath', 'textPathCurvature', 'textPathData'],
  styleSpacing: ['letterSpacing', 'wordSpacing', 'lineHeight', 'paragraphIndents', 'textBoxPadding'],
  styleFontFamily: ['fontFamily', 'workspaceFontId', 'fontStretch'],
  styleFontSize: ['fontSize'],
  styleTextStyle: [
    ...(['fontWeight', 'fontStyle', 'textDecoration', 'underlineStyle', 'strikethroughStyle'] as const),
    ...(['textTransform', 'fontVariantCaps', 'paragraphStyleId'] as const),
    ...(['brandKitId', 'brandTypographyKey', 'brandTypographySnapshot'] as const),
  ],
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
const following = new Set<string>(['richText', 'content', 'height'])

const former = { imageCrop: undefined, clipPathImageOffset: undefined }

/** What is done to an element by writing these fields. */
export function operationsOf(patch: ElementPatch): Operation[] {
  // Another picture begins without the cut of the one before it.
  const isUncut = (field: string) =>
    field in former && 'imageSrc' in patch && patch[field as keyof ElementPatch] === undefined
  const fields = Object.keys(patch).filter((field) => !free.has(field) && !isUncut(field))
  const deciding = fields.filter((field) => !following.has(field))
  // All that an element holds grows with its box, and its corner may move.
  const isPlaced = deciding.every((field) => field === 'x' || field === 'y')
  if (fields.includes('width') || (fields.includes('height') && isPlaced)) return ['resize']
  const operations = deciding.map((field) => operationByField.get(field) ?? 'editContent')
  if (fields.length && !operations.length) return ['editContent']
  return Array.from(new Set(operations))
}
