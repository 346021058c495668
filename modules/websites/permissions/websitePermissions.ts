import type { Component } from 'grapesjs'
import type { ElementType } from '~/shared/drawing/page/element'
import { elementKey, type PermissionMap, resolveAtomicPermission } from '~/shared/drawing/permissions/atomicPermission'
import { evaluateTemplateGate, type HandingOut } from '~/shared/drawing/permissions/templateGate'
import { textConstraintsToPermissions, type TextConstraints } from '~/packages/core/templates/rules/textRules'

/** What a template says about the sites that are made from it. */
export type WebsiteTemplatePermissions = {
  /** Its rules could not be read: until they can, nothing of it may be changed. */
  _locked?: boolean
  template_permission?: PermissionMap
  defaultElementPermissions?: PermissionMap
  /** By the key of a placeholder, or the id of a part. */
  elements?: Record<string, PermissionMap | undefined>
}

export type PartRules = {
  canEdit: boolean
  canDelete: boolean
  canMove: boolean
  maxLength?: number
  textContent?: TextConstraints
  imageSources: Record<'personal' | 'workspace' | 'stock' | 'upload', boolean>
}

const isSet = (rules: object | undefined) => Object.keys(rules ?? {}).length > 0

const handedOut = ['download', 'share', 'export'] as const
type Gates = Record<(typeof handedOut)[number], boolean>

/** What the rules of a template mean for a site, a part and its words. */
export function permissionResolver(record: WebsiteTemplatePermissions | null, workflowEnabled = false) {
  const isLocked = record?._locked === true
  const { template_permission: template, defaultElementPermissions: usual, elements } = record ?? {}
  const hasRestrictions = isLocked || Boolean(template) || Boolean(usual) || isSet(elements)
  const gates = handedOut.map(
    (action) => [action, evaluateTemplateGate(template, action as HandingOut, workflowEnabled)] as const,
  )
  const read = (pick: (gate: { gate: boolean; requiresApproval: boolean }) => boolean) =>
    Object.fromEntries(gates.map(([action, gate]) => [action, !isLocked && pick(gate)])) as Gates

  function resolveElement({ id, type = 'text' }: { id: string; type?: ElementType }): PartRules {
    const own = elements?.[id]
    const may = (operation: 'editContent' | 'delete' | 'move') =>
      !isLocked &&
      resolveAtomicPermission({
        element: { id },
        atomicKey: elementKey(type, operation),
        templatePermissions: template,
        elementPermissions: elements,
        defaultPermissions: usual,
        projectType: 'restricted_design',
      })
    const words = own ? textConstraintsToPermissions(own) : undefined
    const comesFrom = (source: string) =>
      !isLocked && own?.[`asset_${source}`] !== 'deny' && template?.[`asset_${source}`] !== 'deny'
    return {
      canEdit: may('editContent'),
      canDelete: may('delete'),
      canMove: may('move'),
      maxLength: words?.charMax,
      ...(words && !['any-text', 'limited-characters'].includes(words.contentType) && { textContent: words }),
      imageSources: {
        personal: comesFrom('personal'),
        workspace: comesFrom('workspace'),
        stock: comesFrom('stock_image'),
        upload: comesFrom('upload'),
      },
    }
  }
  const resolve = (id: string) => resolveElement({ id })
  return {
    hasRestrictions,
    isLocked,
    templateGates: read(({ gate }) => gate),
    templateApprovals: read(({ requiresApproval }) => requiresApproval),
    resolve,
    resolveElement,
    canEdit: (id: string) => resolve(id).canEdit,
    canDelete: (id: string) => resolve(id).canDelete,
    canMove: (id: string) => resolve(id).canMove,
    maxLength: (id: string) => resolve(id).maxLength,
    textContent: (id: string) => resolve(id).textContent,
    imageSources: (id: string) => resolve(id).imageSources,
  }
}

export type PermissionResolver = ReturnType<typeof permissionResolver>

/** Whether a chosen part stays as it is. */
export function isKept(part: Component | undefined, resolver: PermissionResolver): boolean {
  const field = placeholderOf(part)
  if (!part || !resolver.hasRestrictions || (!field && !resolver.isLocked)) return false
  const type = field?.get('type') === 'image' ? 'image' : 'text'
  return !resolver.resolveElement({ id: placeholderKey(field), type }).canEdit
}

/** The part itself where it is a field, else the nearest one around it. */
export function placeholderOf(part: Component | undefined): Component | undefined {
  const isField = (one: Component) => Boolean(one.getAttributes()['data-ph'])
  return part && (isField(part) ? part : part.closest('[data-ph]'))
}

export const placeholderKey = (part: Component | undefined): string => String(part?.getAttributes()['data-ph'] ?? '')

/** Takes letters away from the end until so many are left, whatever look they have. */
export function shorten(element: HTMLElement, most: number): boolean {
  let excess = (element.textContent ?? '').length - most
  if (excess <= 0) return false
  const walker = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  const nodes: Text[] = []
  while (walker.nextNode()) nodes.push(walker.currentNode as Text)
  for (const node of nodes.toReversed()) {
    if (excess <= 0) break
    const taken = Math.min(excess, node.data.length)
    // A space at the end would be lost with the next letter.
    node.data = node.data.slice(0, node.data.length - taken).replace(/ $/, '\u00A0')
    excess -= taken
  }
  return true
}

function caretToEnd(element: HTMLElement): void {
  const page = element.ownerDocument
  const range = page.createRange()
  range.selectNodeContents(element)
  range.collapse(false)
  const selection = page.defaultView?.getSelection()
  selection?.removeAllRanges()
  selection?.addRange(range)
}

/** Holds a text to what the template allows there, while somebody types. Answers whether it took anything away. */
export function enforcePlaceholderRules(part: Component | undefined, resolver: PermissionResolver): boolean {
  try {
    if (!resolver.hasRestrictions) return false
    const field = placeholderOf(part)
    const [key, element] = [placeholderKey(field), field?.getEl()]
    if (!key || !element) return false
    const most = resolver.maxLength(key)
    if (!most || most <= 0 || !shorten(element, most)) return false
    caretToEnd(element)
    return true
  } catch {
    return false
  }
}
