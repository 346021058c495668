import { queryOptions } from '@tanstack/react-query'
import { overlayCategoryTreeNames, overlayCollectionNames } from '~/packages/core/templates/translatedNames'
import { backendClient } from '~/packages/db/backendClient'
import type { TemplateCategory } from './templatesData'

/** `name_en` is the first name of those that are shown under another one. */
type Place = { id: string; name: string; slug: string | null; name_en?: string }
type Category = Place & { parent_id: string | null }
type Collection = Place & { category_id: string | null; bundle_enabled?: boolean }

/** Categories with what stands below them, then the collections that stand in none. Templates name them by their first name. */
export function templateTree(
  categories: Category[],
  collections: Collection[],
  parentId: string | null = null,
): TemplateCategory[] {
  const known = new Set(categories.map(({ id }) => id))
  const isHere = (id: string | null) => (id !== null && known.has(id) ? id : null) === parentId
  return [
    ...categories
      .filter(({ parent_id }) => isHere(parent_id))
      .map(({ id, name, slug, name_en = name }) => {
        return { id, slug: name_en, name, address: slug ?? id, below: templateTree(categories, collections, id) }
      }),
    ...collections
      .filter(({ category_id }) => isHere(category_id))
      .map(({ id, name, slug, name_en = name, bundle_enabled: isBundle }) => {
        return { id, slug: name_en, name, address: slug ?? id, isCollection: true, isBundle, below: [] }
      }),
  ]
}

/**
 * Where a workspace keeps its own templates, without what is out of season or, in a preview, for other groups. What cannot be
 * read is left out.
 */
export const templateTaxonomyQuery = (workspaceId: string, language: string, groups?: string[]) =>
  queryOptions({
    queryKey: ['workspace-template-taxonomy', workspaceId, language, groups],
    enabled: workspaceId !== '',
    staleTime: 60_000,
    queryFn: async ({ signal }) => {
      const inOrder = { ascending: true }
      const [categories, collections, away] = await Promise.all([
        backendClient
          .from('workspace_template_categories')
          .select('id, name, slug, parent_id, project_type, sort_order')
          .eq('workspace_id', workspaceId)
          .or('project_type.is.null,project_type.in.(design,all)')
          .order('sort_order', inOrder)
          .order('name', inOrder)
          .abortSignal(signal),
        backendClient
          .from('workspace_template_collections')
          .select('id, name, slug, category_id, sort_order, bundle_enabled')
          .eq('workspace_id', workspaceId)
          .order('sort_order', inOrder)
          .order('name', inOrder)
          .abortSignal(signal),
        backendClient.rpc('template_collections_away', { p_groups: groups }).abortSignal(signal),
      ])
      const hidden = new Set(away.data?.map(({ id }) => id))
      const shown = (collections.data ?? []).filter(({ id }) => !hidden.has(id))
      const rows: Category[] = categories.data ?? []
      const inLanguage = await Promise.all([
        overlayCategoryTreeNames(backendClient, rows, language, { preserveOriginalIn: 'name_en' }),
        overlayCollectionNames(backendClient, shown, language),
      ])
      return templateTree(...inLanguage)
    },
  })

/** The way from the top to a category or a collection by its words in an address; undefined where there is none. */
export function placesAt(tree: TemplateCategory[], path: string): TemplateCategory[] | undefined {
  const places: TemplateCategory[] = []
  let here = tree
  for (const word of path.split('/').filter(Boolean)) {
    const next = here.find(({ address }) => address === word)
    if (!next) return undefined
    places.push(next)
    here = next.below
  }
  return places
}

/** The way from the top to what templates know by a name, or to the one that fits in another way. */
export function placesTo(
  tree: TemplateCategory[],
  fits: string | ((place: TemplateCategory, above?: TemplateCategory) => boolean),
  above?: TemplateCategory,
): TemplateCategory[] {
  for (const place of tree) {
    if (typeof fits === 'string' ? place.slug === fits : fits(place, above)) return [place]
    const below = placesTo(place.below, fits, place)
    if (below.length > 0) return [place, ...below]
  }
  return []
}

export const templateAddress = (places: TemplateCategory[]): string =>
  ['/create/templates', ...places.map(({ address }) => encodeURIComponent(address ?? ''))].join('/')

/** The category for a trade, such as "restaurants", which links from outside name: the one called so, or nearly so. */
export function placesForIndustry(tree: TemplateCategory[], industry: string): TemplateCategory[] {
  const label = industry.replaceAll('-', ' ').toLowerCase()
  const wordOf = ({ address, slug }: TemplateCategory) => address ?? slug
  const namesOf = ({ name, slug }: TemplateCategory) => [name.toLowerCase(), slug.toLowerCase()]
  const rules: ((place: TemplateCategory) => boolean)[] = [
    (place) => wordOf(place) === industry,
    (place) => wordOf(place).startsWith(`${industry}-`),
    (place) => namesOf(place).includes(label),
    (place) => namesOf(place).some((name) => name.includes(label) || label.includes(name)),
  ]
  for (const fits of rules) {
    const found = placesTo(tree, (place, above) => above !== undefined && fits(place))
    if (found.length > 0) return found
  }
  return []
}
