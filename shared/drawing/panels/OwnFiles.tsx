import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { AssetLibrary } from './AssetLibrary'
import { AssetSignInGate } from './AssetSignInGate'
import type { MediaKind, OtherSource } from './mediaSearch'

/** A person's own pictures or films, in their folders: the same ones in every editor. */
export function OwnFiles({ kind = 'pictures', others }: { kind?: MediaKind; others?: OtherSource[] }) {
  const { t } = useTranslation('editor')
  if (useUserId() === '') return <AssetSignInGate assetLabel={t('signInGate.ownFiles', 'your files')} />
  const hint = t('uploads.none', 'What you upload stays here for your next designs')
  return <AssetLibrary key={kind} source="personal" kind={kind} emptyHint={hint} others={others} />
}
