import type { Component } from 'grapesjs'
import { useEffect, useMemo } from 'react'
import type { Editor } from 'grapesjs'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import {
  enforcePlaceholderRules,
  permissionResolver,
  placeholderKey,
  placeholderOf,
  type PermissionResolver,
  type WebsiteTemplatePermissions,
} from './websitePermissions'
import { useWebsiteTemplatePermissions } from './websitePermissionsData'

const typeOf = (part: Component) => (part.get('type') === 'image' ? ('image' as const) : ('text' as const))

/** Parts that the template keeps can be chosen, and neither moved, deleted nor written in. */
function bind(part: Component, resolver: PermissionResolver): void {
  const key = placeholderKey(part)
  const rules = resolver.isLocked || key ? resolver.resolveElement({ id: key, type: typeOf(part) }) : undefined
  if (!rules) return
  const { canEdit, canDelete, canMove } = rules
  part.set(
    {
      removable: canDelete,
      draggable: canMove,
      copyable: canEdit,
      ...(!canEdit && { resizable: false }),
      ...(part.is('text') && { editable: canEdit }),
    },
    { avoidStore: true },
  )
  if (!canEdit && part.getAttributes()['data-ph-locked'] !== 'true')
    part.addAttributes({ 'data-ph-locked': 'true' }, { avoidStore: true } as object)
}

export const useTemplatePermissionResolver = (
  record: WebsiteTemplatePermissions | null,
  { workflowEnabled = false }: { workflowEnabled?: boolean } = {},
): PermissionResolver => useMemo(() => permissionResolver(record, workflowEnabled), [record, workflowEnabled])

/** Holds an open site to the rules of the template that it was made from. */
export function useTemplateRules(template: string | null | undefined, builder: Editor | undefined) {
  const { t } = useTranslation('sites')
  const { permissions, error, refetch } = useWebsiteTemplatePermissions(template)
  const resolver = useTemplatePermissionResolver(permissions)
  useEffect(() => {
    if (!builder || !resolver.hasRestrictions) return undefined
    const bindAll = () =>
      builder.UndoManager.skip(() => {
        for (const part of builder.getWrapper()?.find(resolver.isLocked ? '*' : '[data-ph]') ?? []) bind(part, resolver)
      })
    const hold = (part?: Component) => {
      const field = placeholderOf(part ?? builder.getEditing())
      if (!enforcePlaceholderRules(field, resolver)) return
      const count = resolver.maxLength(placeholderKey(field)) ?? 0
      showToast({
        id: 'template-length',
        kind: 'info',
        title: t('rules.length', 'The template allows {{count}} letters here', { count }),
      })
    }
    bindAll()
    builder.on('component:input', hold)
    builder.on('page:select', bindAll)
    return () => {
      builder.off('component:input', hold)
      builder.off('page:select', bindAll)
    }
  }, [builder, resolver, t])
  return { resolver, hasFailed: Boolean(error), readAgain: refetch }
}

export type TemplateRules = ReturnType<typeof useTemplateRules>
