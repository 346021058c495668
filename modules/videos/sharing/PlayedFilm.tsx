import { Clapperboard } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import { EmptyState } from '~/shared/ui/EmptyState'

/** Nobody has exported it for people outside yet. */
export function FilmNotReady() {
  const { t } = useTranslation('sharing')
  return (
    <EmptyState
      icon={Clapperboard}
      title={t('viewer.noFilm', 'The video is not ready yet')}
      text={t('viewer.noFilmText', 'Ask whoever sent you the link to export it.')}
    />
  )
}

/** A film within another site, which offers no file to take along. */
export function PlayedFilm({ address, poster }: { address?: string; poster?: string | null }) {
  if (!address) return <FilmNotReady />
  return (
    // Captions are part of the picture.
    // oxlint-disable-next-line jsx-a11y/media-has-caption
    <video
      src={address}
      poster={poster ? resolveMediaSrc(poster) : undefined}
      controls
      controlsList="nodownload"
      onContextMenu={(event) => event.preventDefault()}
      playsInline
      preload="metadata"
      className="size-full object-contain"
    />
  )
}
