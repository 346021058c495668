import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { logosOfSettings } from '~/shared/brand/brandKits'
import { AssetLibrary } from './AssetLibrary'

/** The pictures of the brand, to be placed in whatever is open. */
export function BrandPictures({ target }: { target?: string }) {
  const { t } = useTranslation('editor')
  const { currentWorkspace } = useCurrentWorkspace()
  const hint = t('brand.noPictures', 'Add pictures to the brand, and they can be placed from here')
  const logos = logosOfSettings(currentWorkspace?.settings).map((url) => ({ url, name: currentWorkspace?.name ?? '' }))
  return <AssetLibrary source="brand" target={target} emptyHint={hint} firstLogos={logos} />
}
