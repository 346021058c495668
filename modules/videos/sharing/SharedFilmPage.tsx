import { useQuery } from '@tanstack/react-query'
import { Download } from 'lucide-react'
import { callShared, logDownload } from '~/modules/create/services/visitors/sharedDesignData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { brandRules } from '~/shared/brand/brandRules'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { OpenShare } from '~/shared/sharing/openShare'
import { SharedBar } from '~/shared/sharing/SharedBar'
import { useRefusal } from '~/shared/sharing/useRefusal'
import { ErrorState } from '~/shared/ui/ErrorState'
import { IconButton } from '~/shared/ui/IconButton'
import { PlayedFilm } from './PlayedFilm'

type Props = {
  share: OpenShare
  /** The link was refused after it had opened. */
  onRefused: () => void
}

/** Addresses of files are good for four hours. */
const renewal = 2 * 3600_000

/** A film as visitors watch it, on any device. */
export function SharedFilmPage({ share, onRefused }: Props) {
  const { t } = useTranslation('sharing')
  const { design, access } = share
  const { name, thumbnail_url: poster } = design
  const film = useQuery({
    queryKey: ['shared-film', access],
    queryFn: () => callShared<{ film_url?: string | null }>('resolve-shared-design-assets', access),
    staleTime: renewal,
  })
  useRefusal(film.error, onRefused)
  const address = film.data?.film_url && resolveMediaSrc(film.data.film_url)
  const save = (href: string) => {
    // Some browsers write no MP4.
    const ending = /\.webm(\?|$)/.test(href) ? 'webm' : 'mp4'
    Object.assign(document.createElement('a'), { href, download: `${name}.${ending}` }).click()
    logDownload(access)
  }
  return (
    <div className="on-ink flex h-dvh flex-col overflow-hidden bg-frame text-foreground">
      {!share.isDiscoverable && <meta name="robots" content="noindex" />}
      {design.workspace.color && <style>{brandRules(design.workspace.color)}</style>}
      <SharedBar design={design}>
        {share.allowDownload && address && (
          <IconButton
            icon={Download}
            label={t('viewer.downloadFilm', 'Download the video')}
            onClick={() => save(address)}
          />
        )}
      </SharedBar>
      <main className="flex min-h-0 flex-1 items-center justify-center pb-[var(--page-inset-bottom)]">
        {film.isError ? (
          <ErrorState
            title={t('viewer.filmFailed', 'The video could not be loaded')}
            onRetry={() => void film.refetch()}
          />
        ) : (
          film.data && <PlayedFilm address={address || undefined} poster={poster} />
        )}
      </main>
    </div>
  )
}
