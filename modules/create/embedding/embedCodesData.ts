import { queryOptions, useMutation, useQueryClient } from '@tanstack/react-query'
import { logSharing } from '~/modules/create/services/logEditorAuditEvent'
import { embeddedEditors, kindsOnlyRead } from '~/modules/create/services/embed/embeddedEditors'
import { readWaitingFiles } from '~/modules/create/services/projects/readWaitingFiles'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { callFunction } from '~/packages/db/callFunction'
import { changeRow } from '~/shared/records/changeRow'
import { literal } from '~/shared/records/filters'
import type { Option } from '~/shared/ui/options'
import { typedSites } from './embedCodes'

/** Projects that can stand on other websites, and may be shared. */
const offered = () =>
  backendClient
    .from('studio_projects')
    .select('id, name')
    .in('kind', Object.keys(embeddedEditors))
    .is('trashed_at', null)
    .eq('is_sharing_denied', false)
    .eq('is_template', false)

const asOptions = (rows: { id: string | null; name: string | null }[]): Option[] =>
  rows.flatMap(({ id, name }) => (id ? { value: id, label: name ?? '' } : []))

export async function findProjects(workspaceId: string, words: string, signal: AbortSignal): Promise<Option[]> {
  const { data } = await offered()
    .eq('workspace_id', workspaceId)
    .ilike('name', `%${literal(words)}%`)
    .order('updated_at', { ascending: false })
    .limit(12)
    .abortSignal(signal)
    .throwOnError()
  return asOptions(data)
}

/** The project that a link to this page names. */
export const namedProjectQuery = (id: string) =>
  queryOptions({
    queryKey: ['embedded-project', id],
    queryFn: async () => asOptions((await offered().eq('id', id).throwOnError()).data)[0] ?? null,
    enabled: id !== '',
  })

/** Whether other websites only show a project, also where they may change others. */
export const isOnlyReadQuery = (id: string) =>
  queryOptions({
    queryKey: ['embedded-only-read', id],
    queryFn: async () => {
      const { data } = await backendClient
        .from('studio_projects')
        .select('kind')
        .eq('id', id)
        .maybeSingle()
        .throwOnError()
      return kindsOnlyRead.includes(data?.kind ?? '')
    },
    enabled: id !== '',
  })

/** The codes that still open something, the newest first. */
export const embedCodesQuery = (workspaceId: string) =>
  queryOptions({
    queryKey: ['embed-codes', workspaceId],
    queryFn: async ({ signal }) => {
      const { data: codes } = await backendClient
        .from('embed_access_tokens')
        .select('id, project_id, role, allowed_origins, expires_at, created_at')
        .eq('workspace_id', workspaceId)
        .or(`expires_at.is.null,expires_at.gt.${new Date().toISOString()}`)
        .order('created_at', { ascending: false })
        .limit(200)
        .abortSignal(signal)
        .throwOnError()
      const ids = [...new Set(codes.map(({ project_id }) => project_id))]
      const { data: projects } = await backendClient
        .from('studio_projects')
        .select('id, name')
        .in('id', ids)
        .abortSignal(signal)
        .throwOnError()
      const names = new Map(projects.map(({ id, name }) => [id, name]))
      return codes.map((code) => ({ ...code, name: names.get(code.project_id) ?? '' }))
    },
    enabled: workspaceId !== '',
  })

export type NewCode = { project: Option; role: 'viewer' | 'editor'; hours: number | null; sites: string }

export function useEmbedCodes() {
  const { t } = useTranslation('embedding')
  const queryClient = useQueryClient()
  const onSettled = () => queryClient.invalidateQueries({ queryKey: ['embed-codes'] })
  return {
    create: useMutation({
      mutationFn: async ({ project, role, hours, sites }: NewCode) => {
        await readWaitingFiles([project.value])
        return callFunction('create-access-token', {
          project_id: project.value,
          role,
          hours,
          allowed_origins: typedSites(sites),
        })
      },
      onSuccess: ({ id }, { project }) => logSharing('share_link', id, { id: project.value, name: project.label }),
      onSettled,
      meta: { failureTitle: t('failedToGenerateToken', 'Failed to generate token') },
    }),
    end: useMutation({
      // Long ago, as the clock of this computer may be ahead.
      mutationFn: (id: string) => changeRow('embed_access_tokens', id, { expires_at: new Date(0).toISOString() }),
      onSettled,
      meta: { failureTitle: t('notEnded', 'The code could not be ended') },
    }),
  }
}
