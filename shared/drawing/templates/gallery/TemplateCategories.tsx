import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type TemplateCategory, templateCategoriesQuery } from '~/shared/drawing/templates/templatesData'
import { classes } from '~/shared/ui/classes'
import { ErrorState } from '~/shared/ui/ErrorState'
import type { GalleryPlace } from './galleryPlace'

type Props = {
  place: GalleryPlace
  onChange: (next: Partial<GalleryPlace>) => void
  /** Categories and collections of the workspace, before those of the catalogue. */
  ofWorkspace?: TemplateCategory[]
  /** Those that stand first. */
  isMeant?: (slug: string) => boolean
}

const pill = 'touch-target relative h-7 shrink-0 rounded-full px-3 text-sm font-medium whitespace-nowrap'
const row = 'flex min-w-0 shrink-0 overflow-x-auto [scrollbar-width:none]'

/** The categories as pills, and below them those of the chosen one. Pressed again, a pill shows everything. */
export function TemplateCategories({ place, onChange, ofWorkspace = [], isMeant = () => false }: Props) {
  const { t, i18n } = useTranslation('templates')
  const { data: ofCatalogue = [], isError, refetch } = useQuery(templateCategoriesQuery(i18n.language))
  const own = new Set(ofWorkspace.map(({ slug }) => slug))
  // Where the catalogue is that of this workspace, they are the same.
  const all = [...ofWorkspace, ...ofCatalogue.filter(({ slug }) => !own.has(slug))]
  const categories = all.toSorted((one, other) => Number(isMeant(other.slug)) - Number(isMeant(one.slug)))
  const chosen = categories.find(({ slug }) => slug === place.category)
  const pills = [{ slug: 'own', name: t('fromWorkspace', 'From your workspace') }, ...categories]
  const below = chosen?.below ?? []
  return (
    <div className="shrink-0 border-b pb-2">
      <fieldset aria-label={t('category', 'Category')} className={`${row} gap-1.5 px-4 py-1 md:px-6`}>
        {pills.map(({ slug, name }) => (
          <button
            key={slug}
            type="button"
            aria-pressed={slug === place.category}
            onClick={() => onChange({ category: slug === place.category ? '' : slug, below: '' })}
            className={classes(
              pill,
              slug === place.category
                ? 'bg-foreground text-background'
                : 'bg-muted text-muted-foreground hover:text-foreground',
            )}
          >
            {name}
          </button>
        ))}
        {isError && (
          <ErrorState
            size="inline"
            title={t('noCategories', 'The categories could not be loaded')}
            onRetry={() => void refetch()}
          />
        )}
      </fieldset>
      {below.length > 0 && (
        <fieldset
          aria-label={t('below', 'Within {{category}}', { category: chosen?.name })}
          className={`${row} gap-0.5 px-1.5 pt-1.5 md:px-3.5`}
        >
          {[{ slug: '', name: t('all', 'All') }, ...below].map(({ slug, name }) => (
            <button
              key={slug}
              type="button"
              aria-pressed={slug === place.below}
              onClick={() => onChange({ below: slug })}
              className="touch-target relative h-7 shrink-0 rounded-md px-2.5 text-sm whitespace-nowrap text-muted-foreground hover:text-foreground aria-pressed:bg-hover aria-pressed:font-medium aria-pressed:text-foreground"
            >
              {name}
            </button>
          ))}
        </fieldset>
      )}
    </div>
  )
}
