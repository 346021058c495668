import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalZone } from '~/packages/core/portals/portal'
import { zonesOf } from '~/packages/core/portals/portal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { deleteRow } from '~/shared/records/changeRow'
import { useCaller } from '~/shared/records/useCaller'
import { openedPortal, type OpenedPortal, type StoredPortal } from './portals'

export const portalsQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['portals', 'list', workspaceId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('portals')
        .select('id, name, slug, portal_type, status, audience_mode, settings, updated_at, published_at')
        .eq('workspace_id', workspaceId)
        .order('updated_at', { ascending: false })
        .abortSignal(signal)
        .throwOnError()
      return data
    },
    enabled: workspaceId !== '',
  })
export type ListedPortal = Awaited<ReturnType<NonNullable<ReturnType<typeof portalsQuery>['queryFn']>>>[number]

export const portalQuery = (id: string) =>
  queryOptions({
    queryKey: ['portals', 'one', id],
    queryFn: async ({ signal }): Promise<OpenedPortal | null> => {
      const [{ data: portal }, { data: zones }] = await Promise.all([
        backendClient.from('portals').select().eq('id', id).abortSignal(signal).maybeSingle().throwOnError(),
        backendClient.rpc('read_portal_zones', { p_id: id }).abortSignal(signal).throwOnError(),
      ])
      return portal && openedPortal(portal, zonesOf(zones))
    },
    enabled: id !== '',
  })

/** How often a portal was visited and used. */
export const usePortalAnalytics = (portalId: string) =>
  useQuery({
    queryKey: ['portal-analytics', portalId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .rpc('portal_statistics', { p_portal_id: portalId })
        .abortSignal(signal)
        .single()
        .throwOnError()
      return data
    },
    refetchInterval: 15_000,
    enabled: portalId !== '',
  })

export type NewPortal = Pick<StoredPortal, 'name' | 'slug' | 'audience_mode' | 'brand_kit_id'> &
  Partial<Pick<StoredPortal, 'portal_type' | 'logo_url' | 'logo_url_dark' | 'favicon_url' | 'settings'>> & {
    zones: PortalZone[]
  }

export function usePortalChanges() {
  const { t } = useTranslation('portals')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const caller = useCaller()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['portals', 'list', workspaceId] })
  const createPortal = useMutation({
    mutationFn: async ({ id, zones, ...values }: NewPortal & { id: string }) => {
      const place = { p_workspace_id: caller().workspaceId, p_id: id }
      await backendClient.rpc('create_portal', { ...place, p_values: values, p_zones: zones }).throwOnError()
      return id
    },
    onSuccess: refresh,
    meta: { failureTitle: t('portal.notCreated', 'The portal could not be created') },
  })
  const deletePortal = useMutation({
    mutationFn: (id: string) => deleteRow('portals', id),
    onSettled: refresh,
    meta: { failureTitle: t('portal.notDeleted', 'The portal could not be deleted') },
  })
  const deleteShop = useMutation({
    mutationFn: (id: string) => deleteRow('sales_portals', id),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['sales-portals'] }),
    meta: { failureTitle: t('portal.shopNotDeleted', 'The shop could not be deleted') },
  })
  return { createPortal, deletePortal, deleteShop }
}
