import { comma } from '~/packages/core/languages/comma'
import { X } from 'lucide-react'
import { useMemo, useState } from 'react'
import { updateElements } from '~/modules/canvas/commands/changeElements'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { openChange } from '~/modules/canvas/editor/permissions/openChange'
import { fittedHeight } from '~/shared/drawing/elements/text/fittedHeight'
import { textPatch } from '~/modules/canvas/text/textPatch'
import { type TextStyleKey, textStyleKeys } from '~/packages/core/brand/brandKitEdits'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text } from '~/packages/core/text'
import { textStyleNames } from '~/shared/brand/typography'
import { useBrandKits } from '~/shared/brand/useBrandKits'
import { useObservable } from '~/shared/editor/observable'
import { ensureFontLoaded } from '~/shared/fonts/fontLoading'
import { useBrandFonts } from '~/shared/fonts/brandFonts'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { collectBrandTypographyUpdates, type TextUpdate } from './brandTypography'

const label = text('editor:history.textStyles', 'Update text styles')
const isKey = (key: string | undefined): key is TextStyleKey => textStyleKeys.some((one) => one === key)

/** Says that text styles of the brand have changed which texts of this design follow, and updates them when asked. */
export function TextStyleNews() {
  const { t } = useTranslation('editor')
  const { design, effectiveWorkspaceId } = useCanvasEditor()
  const { store } = design
  const pages = useObservable(store.pages)
  const { data: kits = [] } = useBrandKits()
  const { data: brand } = useBrandFonts(effectiveWorkspaceId)
  const [closed, setClosed] = useState('')
  const updates = useMemo(() => kits.flatMap((kit) => collectBrandTypographyUpdates(pages, kit)), [kits, pages])
  const keys = new Set(updates.map(({ id }) => store.find(id)?.brandTypographyKey).filter(isKey))
  const signature = JSON.stringify(updates)
  if (updates.length === 0 || signature === closed) return null

  async function update(): Promise<void> {
    const families = updates.flatMap(({ updates: { fontFamily } }) => fontFamily ?? [])
    await Promise.all(families.map((family) => ensureFontLoaded(family, brand?.files, [400, 700])))
    const byId = new Map(updates.map((one: TextUpdate) => [one.id, one.updates]))
    const actions = pages.flatMap(({ id: pageId, elements }) => {
      const ids = elements.filter(({ id }) => byId.has(id)).map(({ id }) => id)
      const change = updateElements(store, pageId, ids, (element) => {
        const patch = textPatch(element, byId.get(element.id) ?? {})
        const height = fittedHeight({ ...element, ...patch }, undefined)
        return height === undefined ? patch : { ...patch, height }
      })
      return ids.length > 0 ? change.actions : []
    })
    const { change, locked } = openChange(design, { label, actions })
    design.run(change)
    // What is locked would be offered again at once.
    if (locked > 0)
      setClosed(JSON.stringify(kits.flatMap((kit) => collectBrandTypographyUpdates(store.pages.get(), kit))))
  }
  const names = [...keys].map((key) => t(textStyleNames[key].key, textStyleNames[key].english))
  return (
    <output className="absolute inset-x-3 top-3 mx-auto flex w-fit items-center gap-3 max-md:top-14 rounded-lg bg-popover py-2 ps-4 pe-2 text-sm shadow-md">
      <span className="min-w-0">
        <span className="font-medium">
          {keys.size === 1
            ? t('styles.follow', {
                defaultValue_one: '{{count}} text follows this style',
                defaultValue_other: '{{count}} texts follow this style',
                count: updates.length,
              })
            : t('styles.followSeveral', {
                defaultValue_one: '{{count}} text follows these styles',
                defaultValue_other: '{{count}} texts follow these styles',
                count: updates.length,
              })}
        </span>
        <span className="block text-muted-foreground">
          {t('styles.changed', 'Changed in the brand: {{names}}', { names: names.join(comma()) })}
        </span>
      </span>
      <Button size="sm" variant="primary" loading={false} onClick={update}>
        {t('styles.update', 'Update')}
      </Button>
      <IconButton size="sm" icon={X} label={t('styles.later', 'Not now')} onClick={() => setClosed(signature)} />
    </output>
  )
}
