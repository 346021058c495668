import { useQueries, useQueryClient } from '@tanstack/react-query'
import { useSearchParams } from 'react-router'
import { useLastKnown } from '~/packages/core/offline/useLastKnown'
import { usePreviewGroupIds } from '~/packages/core/people/useUserGroups'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { placesInScope, useMicroAppTemplateScope } from '~/packages/core/templates/useMicroAppTemplateScope'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { CanvasTemplate } from '~/shared/drawing/templates/canvasTemplate'
import { defaultHome, type TemplateHomeConfig } from './homeConfig'
import { publicHomeQuery } from './homeConfigData'
import {
  rowSize,
  type TemplateRow,
  templateRowQuery,
  type TemplateShelf,
  templateShelvesQuery,
  type TemplateSource,
} from './homeData'

/** How the page is arranged. A phone application that hosts it may leave collections out. */
function useHomeConfig(isShown: boolean) {
  const workspaceId = useWorkspaceId()
  const scope = useMicroAppTemplateScope()
  const isClosed = scope?.templates_disabled ?? false
  const { data, isFetching } = useLastKnown({
    ...publicHomeQuery(workspaceId),
    enabled: isShown && workspaceId !== '',
  })
  const config = data ?? defaultHome
  const off = { enabled: false }
  const shown: TemplateHomeConfig = isClosed
    ? {
        ...config,
        featured_collections: { ...config.featured_collections, ...off },
        collection_carousels: { ...config.collection_carousels, ...off },
      }
    : config
  return { config: shown, isKnown: scope !== undefined && (data !== undefined || !isFetching) }
}

/** What the phone application offers that hosts the page; all of it in a browser. */
function useShelvesInScope(shelves: TemplateShelf[] | undefined): TemplateShelf[] | undefined {
  const ids = placesInScope(useMicroAppTemplateScope())
  const inScope = shelves?.filter(({ places }) => places.some((id) => ids.includes(id)))
  return inScope?.length ? inScope : shelves
}

type AskedRow = Omit<TemplateRow, 'groups' | 'places'>

/** For whom rows are read, and where. */
function useRowLimits(): Pick<TemplateRow, 'groups' | 'places'> {
  const places = placesInScope(useMicroAppTemplateScope())
  return { groups: usePreviewGroupIds(), places: places.length > 0 ? places : undefined }
}

export function useTemplateRow(row: AskedRow, isWanted = true) {
  const workspaceId = useWorkspaceId()
  const isScopeKnown = useMicroAppTemplateScope() !== undefined
  const query = templateRowQuery(workspaceId, { ...row, ...useRowLimits() })
  return useLastKnown({ ...query, enabled: isWanted && isScopeKnown && workspaceId !== '' })
}

/** The row of the page in which a template stands. Only where it was opened by a link are rows read for that. */
function useRowAround(opened: string, rows: AskedRow[]) {
  const workspaceId = useWorkspaceId()
  const limits = useRowLimits()
  const known = useQueryClient()
  const queries = rows.map((row) => templateRowQuery(workspaceId, { ...row, ...limits }))
  const isKnown = queries.some(({ queryKey }) =>
    known.getQueryData<CanvasTemplate[]>(queryKey)?.some(({ id }) => id === opened),
  )
  const enabled = opened !== '' && workspaceId !== '' && !isKnown
  const answers = useQueries({ queries: queries.map((query) => ({ ...query, enabled })) })
  return answers.find(({ data }) => data?.some(({ id }) => id === opened))?.data
}

/** The collections that are shown one by one, each in a row of its templates. */
export function shelvesInRows(shelves: TemplateShelf[] | undefined, { collection_carousels }: TemplateHomeConfig) {
  if (!collection_carousels.enabled) return []
  return collection_carousels.carousels.flatMap(
    ({ collection_id: id }) => shelves?.find(({ places }) => places.at(-1) === id) ?? [],
  )
}

/** Beside few templates of one's own. */
export const sharedRow: AskedRow = { order: 'use', source: 'shared' }
/** With so many of its own a workspace needs no others. */
const enough = 6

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
  const newest = useTemplateRow({ order: 'age', source: asked }, isShown)
  const isSameRow = newest.data?.every(({ id }, at) => id === used.data?.[at]?.id)
  const { config, isKnown } = useHomeConfig(isShown)
  const ofSource = all?.filter(({ isOwn }) => isOwn === (source === 'own'))
  const count = ofSource?.reduce((sum, { templates }) => sum + templates, 0)
  const isUsed = used.data?.some(({ id }) => id === opened)
  const others = useRowAround(isShown && used.data && !isUsed ? opened : '', [
    { order: 'age', source: asked },
    ...(source === 'own' ? [sharedRow] : []),
    ...shelvesInRows(ofSource, config).map(({ slug }) => ({ order: 'use' as const, collection: slug })),
  ])
  const isLoading = shelves.isFetching || used.isFetching
  return {
    source,
    asked,
    hasBoth,
    choose: (next: TemplateSource) => setSearch(next === 'shared' ? { of: next } : {}, { replace: true }),
    config,
    /** Where the page is arranged. */
    arranged: `/create/templates/arrange${asked ? `?of=${asked}` : ''}`,
    // Nothing changes its place: blocks are filled once their order is known.
    shelves: isKnown ? ofSource : undefined,
    nameOf: (category: string) => all?.find(({ slug }) => slug === category)?.name,
    used: isKnown ? used.data : undefined,
    /** Where the workspace has few of its own, shared ones stand beside them. */
    showsShared: source === 'own' && hasBoth && (count ?? 0) < enough,
    /** The most used ones are the newest, too: a second row would say nothing new. */
    isOneRow: isSameRow || (count !== undefined && count <= rowSize),
    /** The collections could not be read, whatever else was. */
    lacksShelves: !shelves.isFetching && !shelves.data && workspaceId !== '',
    readShelves: () => void shelves.refetch(),
    /** The row in which the open template stands. */
    around: (isUsed ? used.data : others) ?? [],
    hasFailed: !isLoading && !shelves.data && !used.data && workspaceId !== '',
    isLoading,
    retry: () => void Promise.all([shelves.refetch(), used.refetch()]),
  }
}

export type TemplatesHomeState = ReturnType<typeof useTemplatesHome>
