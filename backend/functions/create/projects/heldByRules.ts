import { isDeepStrictEqual } from 'node:util'
import { type DecidedRules, decidingRule, ownRules } from '~/packages/core/templates/rules/decidingRule'
import { kindOf } from '~/packages/core/templates/rules/elementKinds'

type Element = {
  id: string
  type: string
  x?: number
  y?: number
  parentId?: string
  text?: string
  richText?: string
  contentRuns?: unknown
  imageStorageKey?: string
  videoStorageKey?: string
  svgContent?: string
  metadata?: { [member: string]: unknown }
}
type Page = { id: string; permissions?: DecidedRules; elements?: Element[] }
type Rules = {
  source_template_id?: string | null
  template_permission?: DecidedRules
  defaultElementPermissions?: DecidedRules
  element_permissions?: { [id: string]: DecidedRules | undefined }
}
export type Content = { pages?: Page[]; designMetadata?: Rules; metadata?: Rules }

export const rulesOf = ({ designMetadata, metadata }: Content): Rules => ({ ...designMetadata, ...metadata })
const isSame = (one: unknown, other: unknown) => isDeepStrictEqual(one ?? {}, other ?? {})

/** What older designs don't say yet is filled in when they are opened. */
const isOther = (one: unknown, other: unknown) => one !== undefined && other !== undefined && one !== other
const isAway = (one?: number, other?: number) => one !== undefined && other !== undefined && Math.abs(one - other) > 1

/** Editors round places, and lay out by themselves what lies in a container. */
const isMoved = (before: Element, after: Element) =>
  !before.parentId && !after.parentId && (isAway(before.x, after.x) || isAway(before.y, after.y))

const isRewritten = (before: Element, after: Element) =>
  (before.type === 'text' && !before.contentRuns && isOther(before.text, after.text)) ||
  (before.type === 'qrcode' && isOther(before.svgContent, after.svgContent)) ||
  isOther(before.imageStorageKey, after.imageStorageKey) ||
  isOther(before.videoStorageKey, after.videoStorageKey)

/**
 * Whether a design is still as its template wants it: with the same rules, and with all that they keep in its place. The
 * editor sees to finer things.
 */
export function isWithinRules(former: Content, next: Content): boolean {
  const [rules, left] = [rulesOf(former), rulesOf(next)]
  const { template_permission: templatePermissions, defaultElementPermissions: defaultPermissions } = rules
  const elementPermissions = rules.element_permissions
  if (!isSame(templatePermissions, left.template_permission)) return false
  if (!isSame(defaultPermissions, left.defaultElementPermissions)) return false
  const common = { templatePermissions, elementPermissions, defaultPermissions }
  const pages = new Map(next.pages?.map((page) => [page.id, page]))
  const elements = new Map(next.pages?.flatMap((page) => page.elements ?? []).map((element) => [element.id, element]))
  // Editors give an id to what has none, or that of another one.
  const seen = new Set<string>()
  return (former.pages ?? []).every((page) => {
    if (!page.id) return true
    const pagePermissions = page.permissions
    const found = pages.get(page.id)
    if (!found) return decidingRule({ ...common, atomicKey: 'design_deletePage' }).isAllowed
    if (!isSame(pagePermissions, found.permissions)) return false
    return (page.elements ?? []).every((element) => {
      if (!element.id || seen.has(element.id)) return true
      seen.add(element.id)
      const may = (operation: string) =>
        decidingRule({ ...common, element, pagePermissions, atomicKey: `${kindOf(element.type)}_${operation}` })
          .isAllowed
      const now = elements.get(element.id)
      if (!now) return may('delete')
      return (
        isSame(ownRules(element, elementPermissions), ownRules(now, left.element_permissions)) &&
        (!isRewritten(element, now) || may('editContent')) &&
        (!isMoved(element, now) || may('move') || may('resize'))
      )
    })
  })
}
