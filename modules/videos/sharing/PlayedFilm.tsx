import { Clapperboard } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { EmptyState } from '~/shared/ui/EmptyState'

/** A film as people outside watch it, or that nobody has exported it for them yet. */
export function PlayedFilm({ address, poster }: { address?: string; poster?: string | null }) {
  const { t } = useTranslation('sharing')
  if (!address)
    return (
      <EmptyState
        icon={Clapperboard}
        title={t('viewer.noFilm', 'The video is not ready yet')}
        text={t('viewer.noFilmText', 'Ask whoever sent you the link to export it.')}
      />
    )
  return (
    // Captions are part of the picture.
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    <video
      src={address}
      poster={poster ? resolveMediaSrc(poster) : undefined}
      controls
      playsInline
      preload="metadata"
      className="max-h-full max-w-full"
    />
  )
}
