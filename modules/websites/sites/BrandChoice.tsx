/*
 * Offers the brand kits in a select and passes the picked id to the caller, but renders nothing
 * for fewer than two kits, and explains the missing contact details when the brand is not the
 * company's own.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Select } from '~/shared/ui/Select'
import type { useSiteBrand } from './useSiteBrand'

/** Shows where there is something to choose. */
export function BrandChoice({ kits, kit, choose, isOther }: ReturnType<typeof useSiteBrand>) {
  const { t } = useTranslation('sites')
  if (kits.length < 2) return null
  return (
    <Select
      label={t('new.brand', 'Brand')}
      value={kit}
      onChange={choose}
      options={kits.map(({ id, name }) => ({ value: id, label: name }))}
      help={
        isOther
          ? t('new.otherBrand', 'The address, phone and email of your company stay out of this website.')
          : undefined
      }
    />
  )
}
