import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { PortalZone } from '~/packages/core/portals/portal'
import { zonesOf } from '~/packages/core/portals/portal'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { deleteRow } from '~/shared/records/changeRow'
import { useCaller } from '~/shared/records/useCaller'
import { useSettled } from './useSettled'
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

const shortest = 2

/** Whether nobody has an address yet, asked while it is being typed; null as long as that is not known. */
export function usePortalSlugAvailability(slug: string, excludeId?: string) {
  const typed = slug.trim()
  const wanted = useSettled(typed)
  const isLongEnough = typed.length >= shortest
  const { data, isFetching } = useQuery({
    queryKey: ['portal-slug-check', wanted, excludeId ?? null],
    queryFn: async ({ signal }) => {
      const wish = { p_slug: wanted, p_exclude_id: excludeId }
      return (await backendClient.rpc('check_portal_slug_available', wish).abortSignal(signal).throwOnError()).data
    },
    enabled: wanted.length >= shortest,
    staleTime: 10_000,
  })
  const isKnown = isLongEnough && wanted === typed
  return { isAvailable: isKnown ? (data ?? null) : null, isChecking: isLongEnough && (isFetching || !isKnown) }
}

/** Mails personal links to a portal, and gives back the addresses that were refused, each with the reason. */
export async function invitePeople(portalId: string, emails: string[]): Promise<{ email: string; reason: string }[]> {
  const answers = await Promise.allSettled(
    emails.map((email) => callFunction('portal-send-invitation', { portalId, email })),
  )
  return answers.flatMap((answer, index) => {
    if (answer.status === 'fulfilled') return []
    const reason = answer.reason instanceof Error ? answer.reason.message : ''
    return [{ email: emails[index]!, reason }]
  })
}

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
  return { createPortal, deletePortal }
}

export const invitationsQuery = (portalId: string) =>
  queryOptions({
    queryKey: ['portal-invitations', portalId],
    queryFn: async ({ signal }) => {
      const { data } = await backendClient
        .from('portal_invitations')
        .select('id, email, sent_at, opened_at')
        .eq('portal_id', portalId)
        .order('created_at')
        .abortSignal(signal)
        .throwOnError()
      return data
    },
  })
