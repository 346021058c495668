import type { ElementKind, Operation } from '~/packages/core/templates/rules/permissionCatalogue'
import type { ElementType } from '~/shared/drawing/page/element'
import { elementKind } from './atomicPermission'

export type RuleGroup = 'content' | 'place' | 'style'

const content: Operation[] = ['editContent', 'crop']
const place: Operation[] = ['move', 'resize', 'rotate', 'duplicate', 'delete']
const style: Operation[] = [
  ...(['styleFill', 'styleStroke', 'styleOpacity', 'styleEffects', 'styleCornerRadius', 'styleHighlight'] as const),
  ...(['styleAlignment', 'styleSpacing', 'styleFontFamily', 'styleFontSize', 'styleTextStyle'] as const),
]

const drawn: Operation[] = ['styleOpacity', 'styleEffects']

/** What there is to do with each kind, besides changing its place. */
const operations: Record<ElementKind, Operation[]> = {
  text: ['editContent', 'styleStroke', ...drawn, 'styleFill', ...style.slice(5)],
  image: ['editContent', 'crop', 'styleStroke', ...drawn, 'styleCornerRadius'],
  logo: ['editContent', 'crop', ...drawn],
  icon: ['editContent', 'styleFill', ...drawn],
  video: ['editContent', 'crop', ...drawn, 'styleCornerRadius'],
  shape: ['editContent', 'styleFill', 'styleStroke', ...drawn, 'styleCornerRadius'],
  qrCode: ['editContent', 'styleFill', ...drawn],
  table: ['editContent', 'styleFill', ...drawn],
  chart: ['editContent', 'styleFill', ...drawn],
  group: ['styleFill', ...drawn],
}

/** What rules can say of elements of these kinds, as far as it can be done with each of them. */
export function commonOperations(kinds: (ElementKind | undefined)[]): Record<RuleGroup, Operation[]> {
  const isCommon = (operation: Operation) =>
    kinds.every((kind) => (kind ? operations[kind] : ['editContent', 'styleFill', ...drawn]).includes(operation))
  return { content: content.filter(isCommon), place, style: style.filter(isCommon) }
}

export type RulePreset = 'fullyEditable' | 'contentOnly' | 'positionOnly' | 'viewOnly' | 'templateField'

/** What each beginning allows; nothing else is allowed then. */
const presetOperations: Record<RulePreset, ReadonlySet<Operation>> = {
  fullyEditable: new Set([...content, ...place, ...style]),
  contentOnly: new Set(content),
  positionOnly: new Set(['move', 'resize', 'rotate']),
  viewOnly: new Set(),
  // Whoever fills it in can make room for what they write.
  templateField: new Set([...content, 'resize', 'styleFontSize']),
}

/** What an element begins with, for all that can be done with its kind. */
export const presetRules = (type: ElementType, preset: RulePreset): [operation: Operation, isAllowed: boolean][] =>
  Object.values(commonOperations([elementKind(type)]))
    .flat()
    .map((operation) => [operation, presetOperations[preset].has(operation)])
