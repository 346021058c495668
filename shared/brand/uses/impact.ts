import { queryOptions, useQuery } from '@tanstack/react-query'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'

export type ImpactDesign = FunctionAnswer<'brand-asset-impact'>['designs'][number]

/** What is looked for: an asset of the brand, its file, or a colour or typeface that has no id. */
export type Worn = {
  assetId?: string
  assetUrl?: string
  colors?: string[]
  fonts?: string[]
  /** Several assets of the brand, and folders with all that lies in them. */
  assetIds?: string[]
  folderIds?: string[]
  /** The same in the library. */
  fileIds?: string[]
  fileFolderIds?: string[]
}

export const isNamed = (worn: Worn): boolean =>
  Object.values(worn).some((value: string | string[] | undefined) => Boolean(value?.length))

/** The designs that wear it. Asked again for as long as some were saved too lately to be read yet. */
export const impactQuery = (workspaceId: string, worn: Worn) =>
  queryOptions({
    queryKey: ['brand-asset-impact', workspaceId, worn],
    queryFn: () => callFunction('brand-asset-impact', { workspaceId, ...worn }),
    enabled: workspaceId !== '' && isNamed(worn),
    staleTime: 30_000,
    refetchOnMount: 'always',
    refetchInterval: ({ state }) => (state.data?.truncated ? 4000 : false),
  })

/** The templates and designs that wear something of the brand. */
export function useBrandAssetImpact(worn: Worn) {
  const { data, isLoading, isFetching, isError, refetch } = useQuery(impactQuery(useWorkspaceId(), worn))
  const designs = data?.designs ?? []
  const templates = designs.filter(({ kind }) => kind === 'template')
  const projects = designs.filter(({ kind }) => kind !== 'template' && kind !== 'portal')
  const portals = designs.filter(({ kind }) => kind === 'portal')
  return {
    templates,
    projects,
    portals,
    total: designs.length,
    isLoading,
    isError,
    refetch,
    truncated: data?.truncated === true,
    /** Everything was looked through, and nothing wears it. */
    isUnworn: !isFetching && !isError && data?.truncated === false && designs.length === 0,
  }
}
