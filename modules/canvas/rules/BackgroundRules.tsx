/*
 * Edits whether the background of the current page may be swapped and whether replacements are
 * limited to brand folders. The rules are read from the design's metadata under the id of the
 * background, with the template's own rule and lock as fallback. Every control goes through write,
 * which merges a patch into the rules of the current page and passes on the whole result with the
 * chosen scope. What is shown therefore comes from the current page, even when the scope is all
 * pages.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { InspectorSection } from '~/modules/canvas/editor/inspector/InspectorSection'
import { isSameValue } from '~/modules/canvas/together/differingFields'
import { foldersQuery } from '~/shared/brand/assets/brandAssets'
import { useAssetPlace } from '~/shared/brand/assets/useBrandAssets'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import { groundKey } from '~/packages/core/templates/rules/designParts'
import { parseReplacementSource } from '~/packages/core/templates/rules/replacementSource'
import { Button } from '~/shared/ui/Button'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { FolderPicker } from './FolderPicker'
import { RuleSwitch } from './RuleSwitch'

/** Whether those who use a template may choose other backgrounds, and from where: page by page or for all. */
export function BackgroundRules() {
  const { t } = useTranslation('rules')
  const { onBackgroundPermissionsChange } = useCanvasEditor()
  const { pages, currentPage, designMetadataLocal } = useCanvasEditorState()
  const { data: folders = [] } = useQuery(foldersQuery('brand', useAssetPlace()))
  // Starts at the single page, so a change concerns all pages only after that has been picked.
  // With one page the choice isn't shown and the scope stays "page".
  const [scope, setScope] = useState<'page' | 'all'>('page')
  const backgroundId = currentPage?.background?.id
  // Rules hang on the id of a background, so without one there is nothing to edit. This comes
  // after the hooks, which React needs to run in the same order on every render.
  if (!backgroundId) return null
  // A background without an entry yet counts as having no rules, not as an error.
  const rulesOf = (id = ''): PermissionMap => designMetadataLocal.element_permissions?.[id] ?? {}
  const rules = rulesOf(backgroundId)
  // Compares each page's background with the current one. Pages without a background are passed
  // over, so they never make the rules count as mixed.
  const isMixed = pages.some(({ background }) => background?.id && !isSameValue(rulesOf(background.id), rules))
  // The rule of this background comes before the one for the whole template.
  const own = rules[groundKey] ?? designMetadataLocal.template_permission?.[groundKey]
  // An explicit rule beats the lock: "allow" is open in a locked template and "deny" is closed in
  // an open one. With neither, the lock decides, so a locked template shows the switch as off.
  const isOpen = own === 'allow' || (own !== 'deny' && !designMetadataLocal.template_permission?.locked)
  const { sources, folders: chosen } = parseReplacementSource(rules.source)
  const isLimited = sources.includes('brand-assets')
  // An empty patch is useful too: write({}) under the scope "all" sends the rules of this page
  // unchanged, which is how the button for mixed rules evens them out.
  const write = (patch: PermissionMap) => {
    // A patch value of undefined means removal, so such keys are dropped here and don't travel on
    // as empty entries.
    const next = Object.entries({ ...rules, ...patch }).filter(([, value]) => value !== undefined)
    onBackgroundPermissionsChange(Object.fromEntries(next), scope)
  }
  // Passing undefined removes the source and with it the limit. ['a', 'b'] becomes library_folder
  // with { folderId: 'a' } and { folderId: 'b' }; turning the limit on begins with ['all'].
  const choose = (ids: string[] | undefined) =>
    write({ source: ids && { library_folder: ids.map((folderId) => ({ folderId })) } })
  return (
    <InspectorSection title={t('background.title', 'Backgrounds')}>
      {pages.length > 1 && (
        <SegmentedRadioGroup
          hideLabel
          size="sm"
          label={t('background.scope', 'For which pages')}
          value={scope}
          options={[
            { value: 'page', label: t('background.page', 'This page') },
            { value: 'all', label: t('background.all', 'All pages') },
          ]}
          onChange={setScope}
        />
      )}
      {scope === 'all' && isMixed && (
        <Button size="sm" onClick={() => write({})}>
          {t('background.sameForAll', 'Use the rules of this page for all')}
        </Button>
      )}
      <div>
        <RuleSwitch
          label={t('background.change', 'Choose another background')}
          value={isOpen}
          onReset={rules[groundKey] ? () => write({ [groundKey]: undefined }) : undefined}
          onChange={(isOn) => write({ [groundKey]: isOn ? 'allow' : 'deny' })}
          keys={[groundKey]}
        />
        {isOpen && (
          <RuleSwitch
            label={t('background.brandOnly', 'Only from the brand')}
            value={isLimited}
            onChange={(isOn) => choose(isOn ? ['all'] : undefined)}
          />
        )}
      </div>
      {isOpen && isLimited && (
        <FolderPicker
          hint={t(
            'templatePermissions.background.foldersHint',
            'Pick the brand folders consumers can choose backgrounds from.',
          )}
          folders={folders}
          items={chosen}
          onChange={choose}
        />
      )}
    </InspectorSection>
  )
}
