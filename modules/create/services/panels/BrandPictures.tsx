import { useTranslation } from 'react-i18next'
import { AssetLibrary } from './AssetLibrary'

/** The pictures of the brand, to be placed in whatever is open. */
export function BrandPictures({ target }: { target?: string }) {
  const { t } = useTranslation('editor')
  const hint = t('brand.noPictures', 'Add pictures to the brand, and they can be placed from here')
  return <AssetLibrary source="brand" target={target} emptyHint={hint} />
}
