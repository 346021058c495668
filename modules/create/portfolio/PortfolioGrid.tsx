import { Image } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { resolveMediaSrc } from '~/shared/drawing/media/resolveMediaSrc'
import type { ShownProject } from './portfolio'

/** What somebody shows of their work. */
export function PortfolioGrid({ projects }: { projects: ShownProject[] }) {
  const { t } = useTranslation('sharing')
  if (projects.length === 0)
    return (
      <div className="flex flex-col items-center gap-3 py-16 text-muted-foreground">
        <Image size={48} strokeWidth={1} aria-hidden />
        <p>{t('portfolio.noProjects', 'No public projects yet')}</p>
      </div>
    )
  // A few stand in the middle, below the head.
  const isFew = projects.length < 4
  return (
    <ul
      className={
        isFew ? 'flex flex-wrap justify-center gap-6' : 'grid gap-6 sm:grid-cols-2 lg:grid-cols-3 xl:grid-cols-4'
      }
    >
      {projects.map(({ id, name, thumbnail_url: picture }) => (
        <li key={id} className={isFew ? 'w-full sm:w-72' : 'min-w-0'}>
          <div className="flex aspect-square items-center justify-center overflow-hidden rounded-lg bg-muted p-4">
            {picture ? (
              <img
                src={resolveMediaSrc(picture)}
                alt=""
                loading="lazy"
                decoding="async"
                className="max-h-full max-w-full shadow-sm"
              />
            ) : (
              <Image size={32} strokeWidth={1} className="text-subtle-foreground" aria-hidden />
            )}
          </div>
          <h2 className="mt-2 truncate text-sm font-medium">{name}</h2>
        </li>
      ))}
    </ul>
  )
}
