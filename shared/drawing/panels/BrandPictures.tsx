import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { logosOfSettings } from '~/shared/brand/brandKits'
import { AssetLibrary } from './AssetLibrary'
import { AssetSignInGate } from './AssetSignInGate'
import type { MediaKind, OtherSource } from './mediaSearch'

/** The pictures or films of the brand, to be placed in whatever is open. */
export function BrandPictures({ kind = 'pictures', others }: { kind?: MediaKind; others?: OtherSource[] }) {
  const { t } = useTranslation('editor')
  const { currentWorkspace } = useCurrentWorkspace()
  const isSignedIn = useUserId() !== ''
  if (!isSignedIn) return <AssetSignInGate />
  const hint =
    kind === 'videos'
      ? t('brand.noVideos', 'Add videos to the brand, and they can be placed from here')
      : t('brand.noPictures', 'Add images to the brand, and they can be placed from here')
  // The settings give only addresses, so each logo bears the name of the workspace, and that is
  // the name a search in the library matches.
  const logos = logosOfSettings(currentWorkspace?.settings).map((url) => ({ url, name: currentWorkspace?.name ?? '' }))
  // The key mounts the library anew when the kind changes, so an open folder or a narrowing to
  // logos is not carried over to the videos.
  return <AssetLibrary key={kind} source="brand" kind={kind} emptyHint={hint} firstLogos={logos} others={others} />
}
