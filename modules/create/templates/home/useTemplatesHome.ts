import { useSearchParams } from 'react-router'
import { useLastKnown } from '~/packages/core/offline/useLastKnown'
import { usePreviewGroupIds } from '~/packages/core/people/useUserGroups'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useMicroAppTemplateScope } from '~/packages/core/templates/useMicroAppTemplateScope'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import {
  type TemplateRow,
  templateRowQuery,
  type TemplateShelf,
  templateShelvesQuery,
  type TemplateSource,
} from './homeData'

/** What the phone application offers that hosts the page; all of it in a browser. */
function useShelvesInScope(shelves: TemplateShelf[] | undefined): TemplateShelf[] | undefined {
  const scope = useMicroAppTemplateScope()
  const { category_ids: categories } = scope?.scope ?? {}
  const ids = Array.isArray(categories) && categories.length > 0 ? categories : (scope?.collection_id_allowlist ?? [])
  const inScope = shelves?.filter(({ places }) => places.some((id) => ids.includes(id)))
  return inScope?.length ? inScope : shelves
}

export function useTemplateRow(row: Omit<TemplateRow, 'groups'>, isWanted = true) {
  const workspaceId = useWorkspaceId()
  const query = templateRowQuery(workspaceId, { ...row, groups: usePreviewGroupIds() })
  return useLastKnown({ ...query, enabled: isWanted && workspaceId !== '' })
}

/** The first view of the templates: of the workspace, or, in its place, of those that everybody finds. */
export function useTemplatesHome(isShown: boolean, opened: string) {
  const { i18n } = useTranslation('studio')
  const [search, setSearch] = useSearchParams()
  const workspaceId = useWorkspaceId()
  const shelvesQuery = templateShelvesQuery(workspaceId, i18n.language, usePreviewGroupIds())
  const shelves = useLastKnown({ ...shelvesQuery, enabled: isShown && workspaceId !== '' })
  const all = useShelvesInScope(shelves.data)
  const hasOwn = all?.some(({ isOwn }) => isOwn) ?? false
  const hasBoth = hasOwn && (all?.some(({ isOwn }) => !isOwn) ?? false)
  const asked: TemplateSource | undefined = search.get('of') === 'shared' ? 'shared' : undefined
  const source: TemplateSource = asked ?? (hasOwn ? 'own' : 'shared')
  const used = useTemplateRow({ order: 'use', source: asked }, isShown)
  const isUsed = used.data?.some(({ id }) => id === opened) ?? true
  const newest = useTemplateRow({ order: 'age', source: asked }, isShown && opened !== '' && !isUsed)
  const isLoading = shelves.isFetching || used.isFetching
  return {
    source,
    asked,
    hasBoth,
    choose: (next: TemplateSource) => setSearch(next === 'shared' ? { of: next } : {}, { replace: true }),
    shelves: all?.filter(({ isOwn }) => isOwn === (source === 'own')),
    nameOf: (category: string) => all?.find(({ slug }) => slug === category)?.name,
    used: used.data,
    /** The row in which the open template stands. */
    around: (isUsed ? used.data : newest.data) ?? [],
    hasFailed: !isLoading && !shelves.data && !used.data && workspaceId !== '',
    isLoading,
    retry: () => void Promise.all([shelves.refetch(), used.refetch()]),
  }
}

export type TemplatesHomeState = ReturnType<typeof useTemplatesHome>
