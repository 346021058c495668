import { Video } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DeviceFilmPlayer, StoredFilmPlayer } from '~/modules/create/shortVideos/film/FilmPlayer'
import type { PostFilm as Film } from '~/modules/create/shortVideos/film/useFilm'
import { Button } from '~/shared/ui/Button'

type Props = { film: Film; onRecord: () => void }

/** What was filmed for a post, also where the browser was closed before somebody kept it. */
export function PostFilm({ film, onRecord }: Props) {
  const { t } = useTranslation('glinto')
  const label = t('preview.film', 'Video of this post')
  if (!film.hasTake && !film.film && !film.src) return null
  return (
    <section aria-label={label} className="grid justify-items-start gap-4 border-t pt-5">
      {film.hasTake && (
        <p className="flex flex-wrap items-center gap-3 text-base">
          {t('recorder.found', 'Your last take is still here. You have not kept it yet.')}
          <Button onClick={onRecord}>{t('recorder.look', 'Look at it')}</Button>
        </p>
      )}
      {film.film ? (
        <DeviceFilmPlayer film={film.film} label={label} size="small" />
      ) : (
        film.src && <StoredFilmPlayer src={film.src} poster={film.poster} label={label} size="small" />
      )}
      {film.hasFilm && !film.hasTake && (
        <Button size="sm" icon={Video} onClick={onRecord}>
          {t('recorder.newTake', 'Record again')}
        </Button>
      )}
    </section>
  )
}
