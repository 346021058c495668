import { type PermissionMap, resolveAtomicPermission } from './atomicPermission'
import type { ElementKind } from './permissionCatalogue'
import { parseReplacementSource } from './replacementSource'
import { type TextConstraints, textConstraintsToPermissions } from './textRules'

/** The rules of a template whose pages consist of components, as websites and mails do. */
export type ComponentRules = {
  locked?: boolean
  template_permission?: PermissionMap
  defaultElementPermissions?: PermissionMap
  /** By the id of a component. */
  elements?: Record<string, PermissionMap | undefined>
}

const kinds: Record<string, ElementKind | undefined> = { image: 'image', img: 'image', video: 'video', table: 'table' }

/** What may be done with one component, and what it may hold. */
export function evaluateTemplatePermission(id: string, type: string | undefined, rules: ComponentRules) {
  const { template_permission: template = {}, defaultElementPermissions, elements, locked } = rules
  const templatePermissions = locked ? { ...template, locked } : template
  const kind = kinds[type ?? ''] ?? 'text'
  const own = elements?.[id]
  const may = (atomicKey: string) =>
    resolveAtomicPermission({
      element: { id },
      atomicKey,
      templatePermissions,
      elementPermissions: elements,
      defaultPermissions: defaultElementPermissions,
      projectType: 'restricted_design',
    })
  const text = textConstraintsToPermissions(kind === 'text' ? own : undefined)
  const { sources, folders, list } = parseReplacementSource(own?.source)
  const isFree = sources.includes('any')
  return {
    canEdit: may(`${kind}_editContent`),
    canDelete: may(`${kind}_delete`),
    canMove: may(`${kind}_move`),
    maxLength: text.charMax,
    textContent: text.contentType === 'any-text' ? undefined : text,
    imageSources: {
      personal: isFree && may('asset_personal'),
      workspace: (isFree || sources.includes('brand-assets')) && may('asset_workspace'),
      stock: isFree && may('asset_stock_image'),
      upload: isFree && may('asset_upload'),
    },
    allowedFolderIds: folders,
    allowedAssetIds: list,
  }
}

/** A text as its rule lets it stand: no longer than allowed, and one of the listed texts where there are any. */
export function applyPlaceholderTextRule(written: string, rule: TextConstraints | undefined): string {
  if (!rule) return written
  const { specificTexts: texts = [], charMax } = rule
  if (rule.contentType === 'specific-text' && texts.length > 0) {
    return texts.find((text) => text.toLowerCase() === written.trim().toLowerCase()) ?? texts[0] ?? written
  }
  return charMax === undefined ? written : Array.from(written).slice(0, charMax).join('')
}
