import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { type GalleryPlace, galleryStart } from '~/shared/drawing/templates/gallery/galleryPlace'
import { useWorkspaceTemplateCollections } from '~/shared/drawing/templates/templateCollections'
import type { TemplateCategory } from '~/shared/drawing/templates/templatesData'
import { placesAt, placesForIndustry, placesTo, templateTree } from '~/shared/drawing/templates/templateTaxonomy'
import { workspaceCategoriesQuery } from './manageData'

/** In the place of an id: what stands in no collection. */
export const unsorted = 'unsorted'
const base = '/create/templates/manage'

export const managedAddress = (places: TemplateCategory[]): string =>
  [base, ...places.map(({ address = '' }) => encodeURIComponent(address))].join('/')

/** The categories and collections of the workspace, and which of them the address opens. */
export function useManagedPlaces() {
  const workspaceId = useWorkspaceId()
  const navigate = useNavigate()
  const { '*': path = '' } = useParams()
  const [search, setSearch] = useSearchParams()
  const categories = useQuery(workspaceCategoriesQuery(workspaceId))
  const collections = useWorkspaceTemplateCollections(workspaceId)
  const tree = templateTree(categories.data ?? [], collections.data ?? [])
  const isUnsorted = search.has(unsorted)
  const places = isUnsorted ? [] : (placesAt(tree, path) ?? [])
  const place = places.at(-1)
  const asked = (name: 'search' | 'values' | 'opened') => search.get(name) ?? ''
  const shown: GalleryPlace = {
    ...galleryStart,
    search: asked('search'),
    values: asked('values'),
    opened: asked('opened'),
    category: isUnsorted ? unsorted : 'own',
    below: place?.slug ?? '',
  }
  const addressOf = (id: string) =>
    id === unsorted ? `${base}?${unsorted}` : managedAddress(placesTo(tree, (one) => one.id === id))

  const isThere = (id: string) => id === unsorted || placesTo(tree, (one) => one.id === id).length > 0
  const [newId, setNewId] = useState<string>()
  const readyId = newId && isThere(newId) ? newId : undefined
  const openNew = useEffectEvent((id: string) => void navigate(addressOf(id)))
  useEffect(() => {
    if (readyId) openNew(readyId)
  }, [readyId])

  /** Where somebody begins who has not chosen yet: the category for the trade that a link names, the first one, or all that is in none. */
  const industry = search.get('industry')
  const start = () => {
    const found = industry ? placesForIndustry(tree, industry) : []
    const way = found.length > 0 ? found : tree.slice(0, 1)
    const others = new URLSearchParams(search)
    others.delete('industry')
    if (way.length === 0) others.set(unsorted, '')
    return { pathname: managedAddress(way), search: others.toString() }
  }

  return {
    workspaceId,
    categories,
    collections,
    tree,
    places,
    place,
    collection: collections.data?.find(({ id }) => id === place?.id),
    isUnsorted,
    /** Nothing is open: the address names no place, or one that is gone. */
    isAtTop: !isUnsorted && !place,
    isReading: categories.isPending || collections.isPending,
    shown,
    addressOf,
    start,
    /** What was made just now opens once it is in the tree. */
    open: (id: string) => (id === '' || isThere(id) ? void navigate(addressOf(id)) : setNewId(id)),
    change: (next: Partial<GalleryPlace>) =>
      setSearch(
        (before) => {
          const after = new URLSearchParams(before)
          for (const name of ['search', 'values', 'opened'] as const) {
            if (next[name]) after.set(name, next[name])
            else if (next[name] === '') after.delete(name)
          }
          return after
        },
        { replace: true },
      ),
  }
}

export type ManagedPlaces = ReturnType<typeof useManagedPlaces>
