import { queryOptions } from '@tanstack/react-query'
import { readyWords } from '~/packages/core/templates/readyWords'
import { backendClient } from '~/packages/db/backendClient'
import { canvasTemplates } from '~/shared/drawing/templates/canvasTemplate'
import type { FeaturedCollection } from './homeConfig'

export const rowSize = 12

/** Whose templates are shown: those of the workspace where it has some, or those that everybody finds. */
export type TemplateSource = 'own' | 'shared'

export type TemplateRow = {
  order: 'use' | 'age'
  /** Undefined for those of the workspace, and the shared ones where it has none. */
  source?: TemplateSource
  /** The word by which templates know a collection. */
  collection?: string
  groups?: string[]
  /** The ids of the categories and collections from which they come; undefined for all. */
  places?: string[]
}

const freshFor = 300_000

/** The first templates in an order. */
export const templateRowQuery = (workspaceId: string, { order, source, collection, groups, places }: TemplateRow) => ({
  queryKey: ['templates', workspaceId, 'row', order, source ?? '', collection ?? '', groups ?? null, places ?? null],
  queryFn: async ({ signal }: { signal: AbortSignal }) => {
    const wish = {
      p_workspace_id: workspaceId,
      p_limit: rowSize,
      p_by_use: order === 'use',
      p_by_age: order === 'age',
      ...(source && { p_category: source === 'own' ? 'own' : 'catalogue' }),
      ...(collection && { p_category: collection }),
      ...(groups && { p_groups: groups }),
      ...(places && { p_places: places }),
    }
    const { data } = await backendClient.rpc('browse_templates', wish).abortSignal(signal).throwOnError()
    const all = await canvasTemplates(data)
    return all.some(({ isOwn }) => isOwn) ? all.filter(({ isOwn }) => isOwn) : all
  },
  staleTime: freshFor,
})

const fewSuggestions = 6

/** The templates that hold most of some words. */
export const suggestedTemplatesQuery = (workspaceId: string, words: string[], groups?: string[]) =>
  queryOptions({
    queryKey: ['templates', workspaceId, 'suggestions', words, groups],
    queryFn: async ({ signal }) => {
      const wish = { p_workspace_id: workspaceId, p_words: words, p_limit: fewSuggestions, p_groups: groups }
      const { data } = await backendClient.rpc('browse_templates', wish).abortSignal(signal).throwOnError()
      return canvasTemplates(data)
    },
    enabled: workspaceId !== '' && words.length > 0,
    staleTime: freshFor,
  })

const alike = 60

/** The id of the template that has exactly this name, whatever its letters' case. */
export const namedTemplateQuery = (workspaceId: string, name: string, groups?: string[]) =>
  queryOptions({
    queryKey: ['templates', workspaceId, 'named', name.toLowerCase(), groups],
    // Without a connection the wish goes on at once.
    networkMode: 'always',
    queryFn: async ({ signal }) => {
      const wish = { p_workspace_id: workspaceId, p_search: name, p_limit: alike, p_groups: groups }
      const { data } = await backendClient.rpc('browse_templates', wish).abortSignal(signal).throwOnError()
      const isMeant = (word: string | null) => word?.trim().toLowerCase() === name.toLowerCase()
      return data.find((row) => isMeant(row.name) || isMeant(row.title_en))?.id ?? null
    },
    staleTime: freshFor,
  })

/** Where templates stand together, with their first pictures. */
export type TemplateShelf = {
  isOwn: boolean
  /** Empty for templates that stand in no collection. */
  name: string
  /** By which its templates know it. */
  slug: string
  href: string
  /** The category above all others in which it stands. */
  category?: { name: string; href: string }
  /** The ids of its categories, and its own at the end. */
  places: string[]
  templates: number
  pictures: string[]
}

const addressOf = (path: string[]) => ['/create/templates', ...path.map(encodeURIComponent)].join('/')
const inCatalogue = (category: string, below = '') =>
  `/create/templates?${new URLSearchParams({ category, ...(below && { below }) }).toString()}`

export const templateShelvesQuery = (workspaceId: string, language: string, groups?: string[]) => ({
  queryKey: ['templates', workspaceId, 'shelves', language, groups ?? null],
  queryFn: async ({ signal }: { signal: AbortSignal }): Promise<TemplateShelf[]> => {
    const wish = { p_workspace_id: workspaceId, p_language: language.split('-')[0], p_groups: groups }
    const { data } = await backendClient.rpc('template_shelves', wish).abortSignal(signal).throwOnError()
    const say = await readyWords()
    return data.map(({ is_own: isOwn, path, root, root_name, slug, ...shelf }) => {
      const isPlaced = isOwn && path.length > 0
      return {
        ...shelf,
        name: isOwn ? shelf.name : say(shelf.name),
        slug,
        isOwn,
        href: isPlaced ? addressOf(path) : inCatalogue(root || slug, slug === root || !root ? '' : slug),
        ...(root && {
          category: {
            name: isOwn ? root_name : say(root_name),
            href: isPlaced ? addressOf(path.slice(0, 1)) : inCatalogue(root),
          },
        }),
      }
    })
  },
  staleTime: freshFor,
})

/** The collections that somebody chose, under the titles and with the pictures that they gave them; all where none of them is here. */
export function featuredShelves(shelves: TemplateShelf[], items: FeaturedCollection[]): TemplateShelf[] {
  const chosen = items.flatMap(({ collection_id: id, custom_title: title, custom_thumbnail: picture }) => {
    const shelf = shelves.find(({ places }) => places.at(-1) === id)
    return shelf ? [{ ...shelf, name: title ?? shelf.name, pictures: picture ? [picture] : shelf.pictures }] : []
  })
  return chosen.length > 0 ? chosen : shelves
}

/** The categories above all shelves, each once; none where there is nothing to choose. */
export function categoriesAbove(shelves: TemplateShelf[]): { name: string; href: string }[] {
  const found = new Map(shelves.flatMap(({ category }) => (category ? [[category.href, category]] : [])))
  return found.size > 1 ? [...found.values()] : []
}
