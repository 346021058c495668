import { useState } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import type { FeaturedCollection } from './homeConfig'
import { categoriesAbove, featuredShelves, type TemplateShelf } from './homeData'
import { ThumbnailCollage } from './ThumbnailCollage'

/** So many stand there at first, in two rows. */
const first = 6

const row =
  '-mx-4 flex snap-x scroll-px-4 gap-4 overflow-x-auto px-4 py-0.5 [scrollbar-width:none] md:mx-0 md:grid md:grid-cols-2 md:overflow-visible md:px-0 lg:grid-cols-3'
const place = 'w-68 shrink-0 snap-start md:w-auto'

const CollagesSkeleton = () => (
  <div aria-hidden className="animate-skeleton">
    <div className="mb-5 h-3 w-24 rounded-full bg-muted" />
    <div className={row}>
      {Array.from({ length: first }, (_, index) => (
        <div key={index} className={place}>
          <div className="h-31 rounded-lg bg-muted md:h-42" />
          <div className="mt-3 mb-1 h-2.5 w-2/5 rounded-full bg-muted" />
        </div>
      ))}
    </div>
  </div>
)

type Props = {
  /** Undefined while they are on their way. */
  shelves: TemplateShelf[] | undefined
  /** Those that come first, if somebody chose some. */
  featured: FeaturedCollection[]
}

/** The collections by what they hold. */
export function CollectionCollages({ shelves, featured }: Props) {
  const { t } = useTranslation('studio')
  const [showsAll, setShowsAll] = useState(false)
  if (!shelves) return <CollagesSkeleton />
  if (shelves.length === 0) return null
  const shown = showsAll ? shelves : featuredShelves(shelves, featured).slice(0, first)
  return (
    <section aria-label={t('templates.collections', 'Collections')}>
      <div className="mb-3 flex items-center gap-1.5">
        <h2 className="heading flex-1 text-lg">{t('templates.collections', 'Collections')}</h2>
        {categoriesAbove(shelves).map(({ name, href }) => (
          <Link
            key={href}
            to={href}
            className="flex h-7 items-center rounded-full bg-muted px-3 text-sm font-medium whitespace-nowrap text-muted-foreground hover:text-foreground max-md:hidden"
          >
            {name}
          </Link>
        ))}
      </div>
      <ul className={row}>
        {shown.map((shelf) => (
          <li key={shelf.href} className={place}>
            <Link to={shelf.href} className="block rounded-lg">
              <ThumbnailCollage pictures={shelf.pictures} />
              <span className="mt-2 flex items-baseline gap-1.5 text-sm font-medium">
                <span className="truncate">{shelf.name || t('templates.unsorted', 'In no collection')}</span>
                <span className="tnum text-xs font-normal text-subtle-foreground">{shelf.templates}</span>
              </span>
            </Link>
          </li>
        ))}
      </ul>
      {shelves.length > shown.length && (
        <div className="mt-4">
          <Button onClick={() => setShowsAll(true)}>
            {t('templates.allCollections', 'Show all {{count}} collections', { count: shelves.length })}
          </Button>
        </div>
      )}
    </section>
  )
}
