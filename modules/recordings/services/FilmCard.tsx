import { Clapperboard } from 'lucide-react'
import { useQuery } from '@tanstack/react-query'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { clockText } from '~/shared/recording/clockText'
import type { FilmLink } from './filmLink'

async function fetchPreview({ id, secret }: FilmLink) {
  const asked = id ? { p_id: id } : { p_link: secret }
  const { data } = await backendClient.rpc('preview_film', asked).throwOnError()
  return data[0] ?? null
}

/** What a link to a recording leads to, for whoever may watch it. */
export function FilmCard({ film }: { film: FilmLink }) {
  const { t } = useTranslation('social')
  const { data } = useQuery({
    queryKey: ['recording-preview', film.path],
    queryFn: () => fetchPreview(film),
    staleTime: 5 * 60_000,
    retry: false,
  })
  if (!data) return null
  const { title, author, duration_seconds, view_count } = data
  const details = [
    author,
    duration_seconds && clockText(duration_seconds * 1000),
    t('views', {
      count: view_count,
      defaultValue_one: '{{count}} view',
      defaultValue_other: '{{count}} views',
    }),
  ]
  const look = 'mt-1.5 flex max-w-90 items-center gap-3 rounded-md border bg-card px-3 py-2 text-sm hover:bg-muted'
  const inside = (
    <>
      <span className="flex size-8 shrink-0 items-center justify-center rounded-sm bg-muted text-muted-foreground">
        <Clapperboard size={16} aria-hidden />
      </span>
      <span className="min-w-0">
        <span className="block truncate font-medium">{title}</span>
        <span className="tnum block truncate text-xs text-muted-foreground">{details.filter(Boolean).join(' · ')}</span>
      </span>
    </>
  )
  if (film.id) {
    return (
      <Link to={film.path} className={look}>
        {inside}
      </Link>
    )
  }
  // People outside watch it in a document of its own.
  return (
    <a href={film.path} target="_blank" rel="noopener" className={look}>
      {inside}
    </a>
  )
}
