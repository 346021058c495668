import { useQuery } from '@tanstack/react-query'
import { Fragment } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type TemplateCategory, templateCategoriesQuery } from '~/shared/drawing/templates/templatesData'
import { placesTo } from '~/shared/drawing/templates/templateTaxonomy'
import { classes } from '~/shared/ui/classes'
import { ErrorState } from '~/shared/ui/ErrorState'
import { useFindsShared } from '~/shared/drawing/templates/useSharedTemplates'
import { FacetChips } from './FacetChips'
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
  const { data, isError, refetch } = useQuery(templateCategoriesQuery(i18n.language))
  const ofCatalogue = (useFindsShared() && data) || []
  const own = new Set(ofWorkspace.map(({ slug }) => slug))
  // Where the catalogue is that of this workspace, they are the same.
  const all = [...ofWorkspace, ...ofCatalogue.filter(({ slug }) => !own.has(slug))]
  const categories = all.toSorted((one, other) => Number(isMeant(other.slug)) - Number(isMeant(one.slug)))
  const top = categories.find(({ slug }) => slug === place.category)
  const chosen = top ? [top, ...(place.below ? placesTo(top.below, place.below) : [])] : []
  const pills = [{ id: 'own', slug: 'own', name: t('fromWorkspace', 'From your workspace') }, ...categories]
  const firstOfCatalogue = ofWorkspace.length > 0 ? ofCatalogue.find(({ slug }) => !own.has(slug))?.id : undefined
  const last = chosen.at(-1)
  return (
    <div className="shrink-0 border-b pb-2">
      <fieldset aria-label={t('category', 'Category')} className={`${row} gap-1.5 px-4 py-1 md:px-6`}>
        {pills.map(({ id, slug, name }) => (
          <Fragment key={id}>
            {id === firstOfCatalogue && <span className="mx-1 my-1 w-px shrink-0 bg-border" />}
            <button
              type="button"
              aria-pressed={slug === place.category}
              onClick={() => onChange({ category: slug === place.category ? '' : slug, below: '', values: '' })}
              className={classes(
                pill,
                slug === place.category
                  ? 'bg-foreground text-background'
                  : 'bg-muted text-muted-foreground hover:text-foreground',
              )}
            >
              {name}
            </button>
          </Fragment>
        ))}
        {isError && (
          <ErrorState
            size="inline"
            title={t('noCategories', 'The categories could not be loaded')}
            onRetry={() => void refetch()}
          />
        )}
      </fieldset>
      {chosen
        .filter(({ below }) => below.length > 0)
        .map((category, depth) => (
          <fieldset
            key={category.id}
            aria-label={t('below', 'Within {{category}}', { category: category.name })}
            className={`${row} gap-0.5 px-1.5 pt-1.5 md:px-3.5`}
          >
            {[{ slug: depth > 0 ? category.slug : '', name: t('all', 'All') }, ...category.below].map(
              ({ slug, name }) => (
                <button
                  key={slug}
                  type="button"
                  aria-pressed={slug === (chosen[depth + 1]?.slug ?? (depth > 0 ? category.slug : ''))}
                  onClick={() => onChange({ below: slug, values: '' })}
                  className="touch-target relative h-7 shrink-0 rounded-md px-2.5 text-sm whitespace-nowrap text-muted-foreground hover:text-foreground aria-pressed:bg-hover aria-pressed:font-medium aria-pressed:text-foreground"
                >
                  {name}
                </button>
              ),
            )}
          </fieldset>
        ))}
      {last?.isCollection && (
        <FacetChips
          collectionId={last.id}
          values={place.values ?? ''}
          onChange={(values) => onChange({ values, opened: '' })}
        />
      )}
    </div>
  )
}
