import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { PageSize, PresetSize } from '~/modules/create/services/sizes/pageSize'
import { SavedSizeTile } from './SavedSizeTile'
import { SizeFields } from '~/modules/create/services/sizes/SizeFields'
import { SizeTile } from '~/modules/create/services/sizes/SizeTile'
import { useCustomSizes } from '~/modules/create/services/sizes/useCustomSizes'

export type ChosenSize = {
  size: PageSize
  /** In which it is shown. */
  unit: PageSize['unit']
  /** The tile that was pressed. */
  key?: string
}

type Props = { presets: PresetSize[]; chosen: ChosenSize; onChange: (chosen: ChosenSize) => void }

/** How large the pages are: as the workspace has kept it, as is common, or as somebody types it. */
export function SizeChoice({ presets, chosen, onChange }: Props) {
  const { t } = useTranslation('projects')
  const userId = useUserId()
  const { isAdminOrOwner } = useModuleAccess()
  const { sizes, saveCustomSize, isSaving, removeSize } = useCustomSizes()
  const choose =
    (key: string, { width, height, unit }: PageSize) =>
    () =>
      onChange({ key, unit, size: { width, height, unit } })
  return (
    <section aria-label={t('size', 'Size')} className="grid gap-4">
      <ul className="grid grid-cols-2 gap-2 sm:grid-cols-3">
        {sizes.map((size) => (
          <SavedSizeTile
            key={size.id}
            size={size}
            isChosen={chosen.key === `saved-${size.id}`}
            onChoose={choose(`saved-${size.id}`, size)}
            onRemove={isAdminOrOwner || size.created_by === userId ? () => removeSize(size.id) : undefined}
          />
        ))}
        {presets.map((size) => (
          <SizeTile
            key={size.key}
            size={size}
            name={t(size.name.key, size.name.english)}
            isChosen={chosen.key === size.key}
            onChoose={choose(size.key, size)}
          />
        ))}
      </ul>
      <SizeFields
        size={chosen.size}
        unit={chosen.unit}
        onChange={(size) => onChange({ size, unit: size.unit })}
        onUnit={(unit) => onChange({ ...chosen, unit })}
        onSave={saveCustomSize}
        isSaving={isSaving}
      />
    </section>
  )
}
