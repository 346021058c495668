import { ownRules } from '~/packages/core/templates/rules/decidingRule'
import { parseReplacementSource } from '~/packages/core/templates/rules/replacementSource'
import { textConstraintsToPermissions } from '~/packages/core/templates/rules/textRules'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { CanvasElement } from '~/shared/drawing/page/element'
import {
  type DesignPermissions,
  resolveDesignPermissions,
  type DesignRules,
} from '~/shared/drawing/permissions/designPermissions'
import { resolveLegacyBindingTags } from './olderPlaceholders'
import type { FieldPermissions, TemplateField } from './templateField'

const pictures: string[] = ['image', 'logo', 'clip-frame']

export const permissionsOf = (pages: DesignPage[], rules: DesignRules): DesignPermissions =>
  resolveDesignPermissions({ rules, projectType: 'design', viewOnly: false, openPage: () => pages[0] })

/** What may be filled into an element, with the answers that its editor gives. */
export function resolveElementPermissions(
  element: CanvasElement,
  page: DesignPage,
  { canOnElement, canUse, rulesOf }: DesignPermissions,
): FieldPermissions {
  const rules = rulesOf(element)
  const { sources, folders, list } = parseReplacementSource(rules?.source)
  const isPicture = pictures.includes(element.type)
  const isOpen = !isPicture || sources.includes('any')
  // What a template lists can always be chosen, whatever else it fixes.
  const hasChoice = isPicture && !isOpen && (list.length > 0 || folders.length > 0)
  const { charMax } = textConstraintsToPermissions(rules)
  return {
    editable: !element.locked && (hasChoice || canOnElement(element, 'editContent', page)),
    ...(charMax && charMax > 0 && { maxLength: charMax }),
    ...(folders.length > 0 && !folders.includes('all') && { allowedFolderIds: folders }),
    ...(list.length > 0 && { allowedAssetIds: list }),
    allowPersonalAssets: isOpen && canUse('personal'),
    allowWorkspaceAssets: isOpen ? canUse('workspace') : folders.length > 0,
    allowStockImages: isOpen && canUse('stock_image'),
    allowUploads: isOpen && canUse('upload'),
  }
}

/** The fields with what the rules of their template leave open, and with what stands in the template now. */
export function applyElementPermissions(
  fields: TemplateField[],
  pages: DesignPage[],
  rules: DesignRules,
): TemplateField[] {
  if (pages.length === 0) return fields
  const permissions = permissionsOf(pages, rules)
  const places = new Map(
    pages.flatMap((page) => page.elements.map((element) => [element.id, { element, page }] as const)),
  )
  const allowed = fields.map((field): TemplateField => {
    const place = places.get(field.elementIds[0] ?? '')
    if (!place) return field
    const { element, page } = place
    const own = field.permissions ?? resolveElementPermissions(element, page, permissions)
    if (field.type !== 'text') return { ...field, permissions: own }
    const words = textConstraintsToPermissions(ownRules(element, rules.element_permissions))
    const { specificTexts = [] } = words
    const isWhole = field._legacyOriginalText === undefined && !field._isInlineMergeTag
    return {
      ...field,
      permissions: own,
      words,
      defaultValue: isWhole ? (element.text ?? field.defaultValue) : field.defaultValue,
      ...(own.maxLength && { validation: { ...field.validation, maxLength: own.maxLength } }),
      ...(specificTexts.length > 0 && { options: specificTexts.map((value) => ({ label: value, value })) }),
    }
  })
  return resolveLegacyBindingTags(allowed, pages)
}

/** The fields that the rules of a template leave open, each with what may be written there. */
export const allowedFields = (fields: TemplateField[], pages: DesignPage[], rules: DesignRules): TemplateField[] =>
  applyElementPermissions(fields, pages, rules).filter(({ permissions }) => permissions?.editable !== false)
