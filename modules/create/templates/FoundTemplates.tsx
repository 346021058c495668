import { Suspense } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFeatureFlags } from '~/packages/core/rights/useFeatureFlags'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import type { GalleryPlace } from '~/shared/drawing/templates/gallery/galleryPlace'
import { TemplateList, type useTemplates } from '~/shared/drawing/templates/gallery/TemplateList'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'
import { bundleAmong } from './bundles/templateBundle'
import type { ComposedWish } from './compositions/composeByRule'
import { useFillChosen } from './fill/useFillChosen'

const FoundCompositions = lazyPart(() =>
  import('./compositions/FoundCompositions').then((file) => file.FoundCompositions),
)
const BundleRow = lazyPart(() => import('./bundles/BundleRow').then((file) => file.BundleRow))

type Props = {
  /** What was understood of the search, for whom designs can be made. */
  wish: ComposedWish | undefined
  found: ReturnType<typeof useTemplates>
  place: GalleryPlace
  places: { own: TemplateCategory[]; catalogue: TemplateCategory[] }
  onChange: (next: Partial<GalleryPlace>) => void
  onUse?: (template: CanvasTemplate) => void
}

/** The templates that fit, below the designs that were made for the same wish, and what of them begins together. */
export function FoundTemplates({ wish, found, place, places, onChange, onUse }: Props) {
  const { t } = useTranslation('studio')
  const { isFeatureEnabled } = useFeatureFlags()
  const mayMakeFolders = useModuleAccess().canAccess('assets', 'contribute')
  const isAsked = onUse && (wish || !place.search)
  const hasBundles = isAsked && mayMakeFolders && isFeatureEnabled('ecosystem_bundles_enabled')
  const bundle = hasBundles ? bundleAmong(found.templates, places) : undefined
  const { frameCard, bar } = useFillChosen([place.category, place.below, place.search].join('\n'), found.templates)
  return (
    <>
      <div className="scroll-region">
        <Suspense>
          {wish && <FoundCompositions wish={wish} opened={place.opened} onOpen={(opened) => onChange({ opened })} />}
          {bundle && <BundleRow key={bundle.templates.map(({ id }) => id).join()} bundle={bundle} />}
        </Suspense>
        {wish && (
          <h2 className="mt-6 px-4 text-lg font-semibold md:px-6">
            {t('compositions.templates', 'Templates that fit')}
          </h2>
        )}
        <TemplateList
          found={found}
          place={place}
          onChange={onChange}
          onUse={onUse}
          frameCard={onUse && frameCard}
          isInside
        />
      </div>
      {bar}
    </>
  )
}
