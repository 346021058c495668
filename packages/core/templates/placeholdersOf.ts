import type { TemplatePlaceholders } from '~/packages/core/storefront/shop'
import { isObject } from '~/packages/db/isObject'
import type { DesignRuleMaps } from './rules/designParts'
import { ownRules } from './rules/decidingRule'

/** What of an element says whether and how it is filled. */
export type FillableElement = {
  id: string
  type: string
  name?: string
  text?: string
  imageSrc?: string
  fill?: unknown
  content?: unknown
  mergeTag?: string
  mergeField?: string
  mergeExclude?: unknown
  companyField?: string
  locked?: boolean
  legacyPlaceholders?: unknown
  metadata?: unknown
}

const kinds: { [type: string]: string | undefined } = {
  text: 'text',
  sticky: 'text',
  qrcode: 'text',
  image: 'image',
  'clip-frame': 'image',
  logo: 'logo',
  video: 'video',
}

/** Which property takes a file or words. */
const sources: { [kind: string]: string | undefined } = { text: 'text', video: 'videoSrc' }

const kindOf = ({ type, mergeField }: FillableElement): string =>
  kinds[type] ?? (mergeField === 'imageSrc' ? 'image' : 'color')

/**
 * Whether the author of a template has opened its words or picture by a rule of its own, and so means it to be filled in. Of
 * a text with tags only those are.
 */
function isOpened({ id, type, text, metadata }: FillableElement, rules: DesignRuleMaps): boolean {
  if (!kinds[type] || text?.includes('{{')) return false
  const element = { id, metadata: isObject(metadata) ? metadata : undefined }
  const own = Object.entries(ownRules(element, rules.element_permissions) ?? {})
  return own.some(([key, rule]) => /(^|_)editContent$/.test(key) && rule === 'allow')
}

const runsIn = (runs: unknown) =>
  Array.isArray(runs)
    ? runs.flatMap((run: unknown, index) =>
        typeof run === 'object' && run && 'text' in run && typeof run.text === 'string'
          ? [{ index, text: run.text }]
          : [],
      )
    : []

/**
 * What can be filled in on each page: elements that carry a tag, stand for a field, hold pieces of text that do, or are open
 * by a rule of their own.
 */
export function placeholdersOf(
  pages: { name: string; elements: FillableElement[] }[],
  withRestricted: boolean,
  rules: DesignRuleMaps = {},
): TemplatePlaceholders['pages'] {
  return pages.map(({ name: pageName, elements }, pageIndex) => ({
    pageIndex,
    pageName,
    placeholders: elements.flatMap((one) => {
      const { id, name, text, imageSrc, fill, content, mergeTag, mergeField, companyField, legacyPlaceholders } = one
      const hasPieces = Array.isArray(legacyPlaceholders) && legacyPlaceholders.length > 0
      const isField = Boolean(mergeTag || mergeField || hasPieces)
      // What follows the company fills itself, and is nobody's to say.
      const isMeant = isField || (!companyField && isOpened(one, rules))
      if (!isMeant || one.mergeExclude === true) return []
      if (one.locked && !withRestricted) return []
      const type = kindOf(one)
      const color = typeof fill === 'string' ? fill : ''
      const present = type === 'text' ? text : type === 'color' ? color : imageSrc
      return [
        {
          elementId: id,
          elementName: name ?? '',
          tag: mergeTag ?? '',
          field: mergeField ?? companyField ?? (isField ? '' : (sources[type] ?? 'imageSrc')),
          type,
          contentPreview: present ?? '',
          ...(type === 'text' && { styledSegments: runsIn(content) }),
        },
      ]
    }),
  }))
}
