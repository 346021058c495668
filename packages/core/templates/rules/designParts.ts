import { type Text, text } from '~/packages/core/text'
import { isObject } from '~/packages/db/isObject'
import { type DecidedRules, decidingRule, ownRules } from './decidingRule'
import { operationsOf, type WrittenFields } from './elementActs'
import { kindOf } from './elementKinds'
import { paintsInside } from './paintsInside'
import { designRules, type Operation, operationRules } from './permissionCatalogue'
import { parseReplacementSource, textsIn } from './replacementSource'
import { takesColors } from './takesColors'

export type RuledElement = { id: string; type: string; metadata?: { [member: string]: unknown } }
type Ground = { id?: string; ruledAs?: string }
export type RuledPage = { id: string; permissions?: { [key: string]: unknown }; background?: Ground }

/** What is asked about a design. Whoever made its template, and whoever only looks, gets other answers. */
export type DesignAnswers = {
  canOnElement: (element: RuledElement, operation: Operation, page?: RuledPage) => boolean
  /** `design_resize`, `background_editContent` and so on. */
  canOnPage: (key: string, page?: RuledPage) => boolean
  /** The rules of an element itself; nothing where it has none. */
  rulesOf: (element: RuledElement) => DecidedRules | undefined
  /** Whether pictures and films may come from anywhere at all. */
  takesFiles: boolean
  /** Whether something lies in folders of the brand, from which a template lets people choose. */
  isOfBrand?: (content: string, folders: string[]) => boolean
}

export type DesignRuleMaps = {
  template_permission?: DecidedRules
  defaultElementPermissions?: DecidedRules
  element_permissions?: { [id: string]: DecidedRules | undefined }
}

export const groundKey = 'background_editContent'

/** The ground of a page has rules under its own id. */
export const groundOf = ({ id, background: { id: own, ruledAs } = {} }: RuledPage) => ({
  id: own && own !== 'background' ? own : `${id}-background`,
  metadata: { ruledAs },
})

export const fileSources = ['asset_upload', 'asset_personal', 'asset_workspace', 'asset_stock_image'] as const

/** The answers for everybody who has no say in the template. */
export function answersFor(rules: DesignRuleMaps): DesignAnswers {
  const common = {
    templatePermissions: rules.template_permission,
    elementPermissions: rules.element_permissions,
    defaultPermissions: rules.defaultElementPermissions,
  }
  const isAllowed = (request: Parameters<typeof decidingRule>[0]) => decidingRule({ ...common, ...request }).isAllowed
  return {
    canOnElement: (element, operation, page) =>
      isAllowed({ element, atomicKey: `${kindOf(element.type)}_${operation}`, pagePermissions: page?.permissions }),
    canOnPage: (atomicKey, page) =>
      isAllowed({
        atomicKey,
        pagePermissions: page?.permissions,
        ...(page && atomicKey === groundKey && { element: groundOf(page) }),
      }),
    takesFiles: fileSources.some((source) => rules.template_permission?.[source] !== 'deny'),
    rulesOf: (element) => ownRules(element, rules.element_permissions) ?? rules.defaultElementPermissions,
  }
}

const textIn = (value: unknown) => (typeof value === 'string' && value ? value : undefined)

/** What an element shows, in the form in which rules list it: the address of a stored file ends. */
export function shownIn(element: WrittenFields): string | undefined {
  const { type, youtubeVideoId, videoStorageKey, videoSrc, imageStorageKey, imageSrc, src } = element
  if (type === 'text') return textIn(element.text)?.trim()
  if (type === 'video')
    return textIn(youtubeVideoId)
      ? `https://www.youtube.com/watch?v=${String(youtubeVideoId)}`
      : (textIn(videoStorageKey) ?? textIn(videoSrc))
  return textIn(imageStorageKey) ?? textIn(imageSrc) ?? textIn(src)
}

/** Whether a new element shows a picture or film that the design does not know, where none may come in. */
export function bringsFile(
  element: WrittenFields,
  { takesFiles }: Pick<DesignAnswers, 'takesFiles'>,
  shown: ReadonlySet<string>,
): boolean {
  const content = takesFiles || element.type === 'text' ? undefined : shownIn(element)
  return content !== undefined && !shown.has(content)
}

/**
 * Whether something else may come into an element by what its rules list: what is listed can always be chosen, and of pictures
 * and films nothing else. Undefined where they list nothing.
 */
export function isOffered(
  element: WrittenFields,
  rules: DecidedRules | undefined,
  isOfBrand?: DesignAnswers['isOfBrand'],
): boolean | undefined {
  const shown = shownIn(element)
  if (element.type === 'text') {
    const listed = isObject(rules?.dictionary) ? textsIn(rules.dictionary.list) : []
    const { folders, list } = parseReplacementSource(rules?.source)
    const isSaved = folders.length + list.length > 0 && shown !== undefined && isOfBrand?.(shown, folders)
    return isSaved || listed.some((one) => one.trim() === shown) || undefined
  }
  const { sources, list, folders } = parseReplacementSource(rules?.source)
  if (sources.includes('any')) return undefined
  if (shown === undefined) return false
  return list.includes(shown) || (folders.length > 0 && (isOfBrand?.(shown, folders) ?? false))
}

const shownFields = new Set([
  'text',
  'imageSrc',
  'imageStorageKey',
  'src',
  'videoSrc',
  'videoStorageKey',
  'youtubeVideoId',
])

/** The first operation that the rules refuse of what is written into an element. */
export function refusedOperation(
  element: RuledElement & WrittenFields,
  patch: WrittenFields,
  answers: DesignAnswers,
  page?: RuledPage,
): Operation | undefined {
  const rules = answers.rulesOf(element)
  if (element.type === 'text' && rules) {
    const colors = textsIn(rules.colors ?? rules['colors-library'])
    if (colors.length > 0 && !takesColors(patch, element, colors)) return 'styleFill'
  }
  const { animation, ...others } = patch
  if ('animation' in patch && animation !== element.animation && !answers.canOnPage('design_animate', page))
    return 'editContent'
  const next = { ...element, ...patch }
  const isOther = Object.keys(patch).some((field) => shownFields.has(field)) && shownIn(next) !== shownIn(element)
  const offered = isOther && rules ? isOffered(next, rules, answers.isOfBrand) : undefined
  const isFile = element.type !== 'text' && shownIn(next) !== undefined
  if (offered === false || (isOther && isFile && !offered && !answers.takesFiles)) return 'editContent'
  const operations = operationsOf(others)
  if (paintsInside(element, patch)) operations.push('styleFill')
  return operations.find(
    (operation) => !(offered && operation === 'editContent') && !answers.canOnElement(element, operation, page),
  )
}

const pageRules = {
  design_resize: ['width', 'height', 'isEndless'],
  [groundKey]: ['background'],
  design_animate: ['defaultAnimation', 'animateTogether', 'pageDuration'],
}
const keyOfField = new Map(
  Object.entries(pageRules).flatMap(([key, fields]) => fields.map((field) => [field, key] as const)),
)
/** Names, lines of the ruler and where a page came from are nobody's loss. */
const freeOnPages = new Set(['id', 'elements', 'name', 'guides', 'spreadPosition', 'figmaSourceInfo', 'origin'])

/** No rule names what else a page says, such as its header: only a lock refuses it. */
export const unnamedOnPage = 'page_editContent'

const stripsOfPage: Text = text('rules:strips', 'Header and footer')

/** What a rule calls that which is done to a page by writing these fields. */
const keysOfPage = (patch: WrittenFields): string[] => [
  ...new Set(
    Object.keys(patch).flatMap((field) => (freeOnPages.has(field) ? [] : (keyOfField.get(field) ?? unnamedOnPage))),
  ),
]

/** The first rule that refuses what is written into a page. */
export const refusedKey = (patch: WrittenFields, { canOnPage }: DesignAnswers, page?: RuledPage): string | undefined =>
  keysOfPage(patch).find((key) => !canOnPage(key, page))

const isDesignKey = (key: string): key is keyof typeof designRules => key in designRules

export const wordsOfKey = (key: string): Text => (isDesignKey(key) ? designRules[key].label : stripsOfPage)
export const wordsOfOperation = (operation: Operation): Text => operationRules[operation].label
