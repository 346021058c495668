import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type GalleryPlace, galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { useTemplateTaxonomy } from '~/shared/drawing/templates/gallery/useTemplateTaxonomy'
import { templateCategoriesQuery } from '~/shared/drawing/templates/templatesData'
import { placesAt, placesForIndustry, placesTo, templateAddress } from '~/shared/drawing/templates/templateTaxonomy'
import { useMicroAppCategoryScope } from './useMicroAppCategoryScope'

const inPath = ['category', 'below'] as const
const names = Object.keys(galleryStart) as (keyof GalleryPlace)[]

/**
 * What the address opens, so that a link leads to the same templates. Categories and collections of the workspace stand in its
 * path, by their own words; all else in its query.
 */
export function useGalleryAddress() {
  const { i18n } = useTranslation('templates')
  const navigate = useNavigate()
  const { '*': path = '' } = useParams()
  const [search] = useSearchParams()
  const goal = /^goals\/([^/]+)/.exec(path)?.[1]
  const isStart = path === '' && !['category', 'below', 'search', 'values', 'industry'].some((name) => search.get(name))
  const isList = !isStart && goal === undefined
  const taxonomy = useTemplateTaxonomy(isList)
  const catalogue = useQuery({ ...templateCategoriesQuery(i18n.language), enabled: isList })
  const ofWorkspace = useMicroAppCategoryScope(taxonomy.data ?? [])
  const opened = placesAt(ofWorkspace, path)
  const asked = Object.fromEntries(names.map((name) => [name, search.get(name) ?? ''])) as GalleryPlace
  const place: GalleryPlace = opened?.length
    ? { ...asked, category: opened[0]?.slug ?? '', below: opened.length > 1 ? (opened.at(-1)?.slug ?? '') : '' }
    : asked

  const change = (next: Partial<GalleryPlace>) => {
    const after = { ...place, ...next }
    const top = ofWorkspace.find(({ slug }) => slug === after.category)
    const chain = top ? [top, ...(after.below ? placesTo(top.below, after.below) : [])] : []
    const query = new URLSearchParams(search)
    query.delete('industry')
    // What was understood holds for the words that said it.
    if (next.search !== undefined) for (const name of ['format', 'for']) query.delete(name)
    for (const name of names) {
      const value = chain.length > 0 && inPath.some((one) => one === name) ? '' : after[name]
      if (value) query.set(name, value)
      else query.delete(name)
    }
    // The way back leads to the first view as it was left.
    void navigate({ pathname: templateAddress(chain), search: query.toString() }, { replace: isList || !!place.opened })
  }

  // Links from outside know a trade, not our categories.
  const industry = search.get('industry')
  const isKnown = !taxonomy.isPending && !catalogue.isPending
  const openIndustry = useEffectEvent((wanted: string) => {
    const all = place.category ? [] : [...ofWorkspace, ...(catalogue.data ?? [])]
    const [top, ...below] = placesForIndustry(all, wanted)
    change(top ? { category: top.slug, below: below.at(-1)?.slug ?? '' } : {})
  })
  useEffect(() => {
    if (industry !== null && isKnown) openIndustry(industry)
  }, [industry, isKnown])

  return {
    /** Nothing is chosen yet: templates show by what they are for. */
    isStart,
    /** The goal whose questions are open. */
    goal,
    place,
    change,
    /** The categories of the workspace, and those of the catalogue. */
    places: { own: ofWorkspace, catalogue: catalogue.data ?? [] },
    /** The path waits to be understood, or leads to what is not there for this person. */
    isOpening: !isList || (path !== '' && taxonomy.isPending) || industry !== null,
    isMissing: isList && path !== '' && !taxonomy.isPending && opened === undefined,
    /** The id of the open collection, in which new templates land. */
    collection: opened?.findLast(({ isCollection }) => isCollection)?.id,
    /** The same place where templates are kept in order. */
    managed: `/create/templates/manage${path && isList ? `/${path}` : ''}`,
  }
}
