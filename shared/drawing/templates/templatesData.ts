import { infiniteQueryOptions, queryOptions } from '@tanstack/react-query'
import { languageOfTag } from '~/packages/core/languages/formats'
import { type TextFile, textFiles } from '~/packages/core/languages/textFiles'
import { readyWords } from '~/packages/core/templates/readyWords'
import { translations } from '~/packages/core/translations'
import { backendClient } from '~/packages/db/backendClient'
import { jsonObject } from '~/packages/db/jsonObject'
import { canvasTemplates } from './canvasTemplate'

export const templatePageSize = 60
/** Who keeps them in order chooses hundreds at once. */
const managedPageSize = 200

export type TemplateFilter = {
  /** A category of the catalogue; "own" for what the workspace has made, "mine" and "catalogue"; nothing for all. */
  category: string
  /** One below it. */
  below: string
  search: string
  /** Those that people add most come first. */
  byUse?: boolean
  /** In place of a search: what they may hold, as `wordsToFind` writes it. Those that hold most come first. */
  words?: string[]
  /** What begins from them, if no designs. */
  kind?: 'document'
  /** Chosen values of the filters of a collection, by their ids with commas between them. */
  values?: string
  /** Also what others have not published yet. */
  drafts?: boolean
  /** As members of these groups see them. */
  groups?: string[]
}

const mostNames = 30

/** What everybody has is stored in English: whoever types its name in another language finds it, too. */
async function searchFor(search: string): Promise<{ p_search: string; p_words?: string[] }> {
  const language = languageOfTag(translations.language)
  const typed = search
    .toLocaleLowerCase()
    .replaceAll(/[^\p{L}\p{M}\p{N}]+/gu, ' ')
    .trim()
  if (!typed || language === 'en') return { p_search: search }
  const texts = await textFiles.read(language, 'ready').catch((): TextFile => ({}))
  const names = Object.entries(texts).flatMap(([key, said]) =>
    key.length < 40 && said.toLocaleLowerCase().includes(typed) ? `${key.replaceAll('_', ' ')} ` : [],
  )
  return names.length > 0
    ? { p_search: '', p_words: [[typed, ...names.slice(0, mostNames)].join('|')] }
    : { p_search: search }
}

/** Templates page by page: those of the workspace, then the catalogue. */
export const templatesQuery = (
  workspaceId: string,
  { category, below, search, byUse = false, kind, values, drafts, groups, words }: TemplateFilter,
) =>
  infiniteQueryOptions({
    queryKey: [
      'templates',
      workspaceId,
      { category, below, search, byUse, kind, values, drafts, groups, words },
      languageOfTag(translations.language),
    ],
    queryFn: async ({ pageParam, signal }) => {
      const wanted = {
        p_workspace_id: workspaceId,
        p_category: category || undefined,
        p_subcategory: below || undefined,
        ...(words ? { p_search: search } : await searchFor(search)),
        p_limit: drafts ? managedPageSize : templatePageSize,
        p_offset: pageParam,
        p_by_use: byUse,
        p_kind: kind,
        ...(values && { p_values: values.split(',') }),
        ...(drafts && { p_drafts: true }),
        ...(groups && { p_groups: groups }),
        ...(words && { p_words: words }),
      }
      const { data } = await backendClient.rpc('browse_templates', wanted).abortSignal(signal).throwOnError()
      return canvasTemplates(data)
    },
    initialPageParam: 0,
    getNextPageParam: (last, _pages, offset) => {
      const size = drafts ? managedPageSize : templatePageSize
      return last.length === size ? offset + size : undefined
    },
    staleTime: 300_000,
  })

/** The categories that templates of a kind have, those of most first. */
export const usedCategoriesQuery = (workspaceId: string, p_kind: string) =>
  queryOptions({
    queryKey: ['templates', workspaceId, 'categories', p_kind],
    queryFn: async ({ signal }) => {
      const wanted = { p_workspace_id: workspaceId, p_kind }
      const { data } = await backendClient.rpc('used_template_categories', wanted).abortSignal(signal).throwOnError()
      return data.map(({ category }) => category)
    },
    enabled: workspaceId !== '',
    staleTime: 300_000,
  })

export type TemplateCategory = {
  id: string
  /** By which templates say that they stand there. */
  slug: string
  name: string
  below: TemplateCategory[]
  /** By which addresses know it, where it is one of the workspace. */
  address?: string
  /** It holds templates, and may have filters of its own. */
  isCollection?: boolean
  /** Its templates belong together: people begin one of each size at once. */
  isBundle?: boolean
}

type Row = {
  id: string
  slug: string
  name: string
  parent_id: string | null
  translations: Parameters<typeof jsonObject>[0]
  is_bundle: boolean
}

/** In the words of whoever arranged them, else in those of the platform. */
function treeOf(rows: Row[], language: string, parentId: string | null = null): TemplateCategory[] {
  return rows
    .filter(({ parent_id }) => parent_id === parentId)
    .map(({ id, slug, name, translations: names, is_bundle: isBundle }) => {
      const translated = jsonObject(names)[language]
      const shown = typeof translated === 'string' ? translated : name
      return { id, slug, name: shown, isBundle, below: treeOf(rows, language, id) }
    })
}

/** The categories of the catalogue with those below them, in the person's language. */
export const templateCategoriesQuery = (language: string) =>
  queryOptions({
    queryKey: ['template-categories', languageOfTag(language)],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient.rpc('catalogue_categories').abortSignal(signal).throwOnError()
      const say = await readyWords()
      return data.map((row) => ({ ...row, name: say(row.name) }))
    },
    select: (rows: Row[]) => treeOf(rows, language.split('-')[0] ?? ''),
    staleTime: 600_000,
  })
