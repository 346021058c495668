/*
 * Applies the rules of a template to a site that is open in the builder. The permissions are
 * turned into a resolver, and an effect uses it in three ways: `bind` sets what can be done with a
 * part, `hold` shortens a text during typing, and `compare` undoes a change that the rules refuse.
 * The returned object gives the panels the same resolver, along with `refuse` to test markup
 * before it is put in.
 */
import type { Component } from 'grapesjs'
import { createContext, useEffect, useMemo } from 'react'
import type { Editor } from 'grapesjs'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type SiteField, siteKind, type SitePage, sitePage } from '~/packages/core/templates/rules/siteParts'
import { type Withheld, withheld } from '~/packages/core/templates/rules/withheld'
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

type Translate = (key: string, english: string, values?: Record<string, string | number>) => string

const sayWithheld = (t: Translate, { words, name = '' }: Withheld) => {
  const said = t(words.key, words.english, words.values)
  // A name is cut to its first 40 characters, which keeps the message short when it holds a long
  // text.
  const what = name ? `${said} (${name.slice(0, 40)})` : said
  return t('sites:rules.refused', 'The template does not allow this: {{what}}', { what })
}

/** The page in view, with its fields as they are now. */
function openPage(builder: Editor): SitePage {
  const parts = builder.getWrapper()?.find('[data-ph]') ?? []
  const fields = parts.map((part): SiteField => {
    // A picture is described by its address and any other field by its text, read from the
    // rendered element; without one the text counts as empty.
    const key = placeholderKey(part)
    if (part.get('type') === 'image') return { key, picture: String(part.getAttributes().src ?? part.get('src') ?? '') }
    return { key, words: part.getEl()?.textContent ?? '' }
  })
  const page = builder.getWrapper()?.getEl()
  const id = String(builder.Pages.getSelected()?.getId() ?? '')
  return { id, fields, words: page?.textContent ?? '', markup: page?.innerHTML ?? '' }
}

const typeOf = (part: Component) => (part.get('type') === 'image' ? ('image' as const) : ('text' as const))

/** Parts that the template keeps can be chosen, and neither moved, deleted nor written in. */
function bind(part: Component, resolver: PermissionResolver): void {
  const key = placeholderKey(part)
  // A part without a key is left alone, unless the whole template is locked: then the rules hold
  // for it too.
  const rules = resolver.isLocked || key ? resolver.resolveElement({ id: key, type: typeOf(part) }) : undefined
  if (!rules) return
  const { canEdit, canDelete, canMove } = rules
  // `avoidStore` keeps these settings out of the undo history, where they would be steps that the
  // user never made.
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
  // The mark is written once only, so binding the page again does not change parts that have it.
  if (!canEdit && part.getAttributes()['data-ph-locked'] !== 'true')
    part.addAttributes({ 'data-ph-locked': 'true' }, { avoidStore: true } as object)
}

/**
 * The resolver stays the same object until the record or the flag changes. The effect below
 * depends on that: a new one on each render would take off and add its listeners every time.
 */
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
        // A locked template binds every part of the page, any other only the marked fields.
        for (const part of builder.getWrapper()?.find(resolver.isLocked ? '*' : '[data-ph]') ?? []) bind(part, resolver)
      })
    const hold = (part?: Component) => {
      const field = placeholderOf(part ?? builder.getEditing())
      // True means that letters were taken away, so the toast appears for a text that was too long
      // and not for each key pressed.
      if (!enforcePlaceholderRules(field, resolver)) return
      const count = resolver.maxLength(placeholderKey(field)) ?? 0
      showToast({
        id: 'template-length',
        kind: 'info',
        title: t('rules.length', 'The template allows {{count}} characters here', { count }),
      })
    }
    // Whatever else changes the page, such as a panel or what is pasted, comes by here.
    let known = openPage(builder)
    const compare = () => {
      const now = openPage(builder)
      // Going to another page also changes the content in view. It is then taken as the new
      // starting point and not judged as an edit.
      const isSame = known.id === now.id
      const [refused] = isSame
        ? withheld([known], [now], siteKind(permissions ?? {}, [known], [now], { isBeingWritten: true }))
        : []
      // `known` moves on only with an accepted change. After a refused one it keeps the last
      // accepted state, against which the next update is measured.
      if (!refused) return void (known = now)
      builder.UndoManager.undo()
      return showToast({ id: 'template-rules', kind: 'info', title: sayWithheld(t, refused) })
    }
    bindAll()
    builder.on('component:input', hold)
    builder.on('page:select', bindAll)
    builder.on('update', compare)
    // `off` needs the very functions given to `on`, so they are made once per run of the effect
    // and shared with this cleanup.
    return () => {
      builder.off('component:input', hold)
      builder.off('page:select', bindAll)
      builder.off('update', compare)
    }
  }, [builder, resolver, permissions, t])
  return {
    resolver,
    hasFailed: Boolean(error),
    readAgain: refetch,
    /** Whether a field has rules, which would be lost with its mark. */
    keeps: (key: string) => resolver.isLocked || Boolean(permissions?.elements?.[key]),
    /** What the template has against other markup in the place of a page or a part. */
    refuse(before: string, after: string): string | undefined {
      if (!resolver.hasRestrictions) return undefined
      // Both sides get the same id and are compared as one page. The answer is a sentence to show,
      // or `undefined` where nothing stands against the new markup.
      const [former, next] = [sitePage('', before), sitePage('', after)]
      const [refused] = withheld([former], [next], siteKind(permissions ?? {}, [former], [next], { isSamePage: true }))
      return refused && sayWithheld(t, refused)
    },
  }
}

export type TemplateRules = ReturnType<typeof useTemplateRules>

/** The rules of the open site, for its panels. */
export const TemplateRulesContext = createContext<TemplateRules | undefined>(undefined)
