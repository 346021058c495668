import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import type { ProjectKind } from '~/shared/editor/projects/projectKinds'
import { backendClient } from '~/packages/db/backendClient'

const tables = {
  design: 'workspace_design_projects',
  presentation: 'workspace_design_projects',
  whiteboard: 'workspace_design_projects',
  document: 'workspace_document_projects',
  sheet: 'spreadsheets',
  website: 'workspace_website_projects',
  newsletter: 'workspace_newsletter_projects',
  photo: 'workspace_photo_projects',
  video: 'video_projects',
} as const satisfies Record<ProjectKind, string>

export const publishStatusKey = 'publish-status'

/** Whether others have a project already, and all that was saved since. */
export function usePublishStatus(projectId: string | undefined, kind: ProjectKind | undefined) {
  const queryClient = useQueryClient()
  const queryKey = [publishStatusKey, projectId, kind]
  const { data, isLoading } = useQuery({
    queryKey,
    queryFn: async ({ signal }) => {
      const { data: row } = await backendClient
        .from(tables[kind ?? 'design'])
        .select('status, has_unpublished_changes')
        .eq('id', projectId ?? '')
        .abortSignal(signal)
        .maybeSingle()
        .throwOnError()
      return row
    },
    enabled: !!projectId && !!kind,
    staleTime: 30_000,
  })
  useEffect(() => {
    const refresh = () => void queryClient.invalidateQueries({ queryKey: [publishStatusKey, projectId] })
    window.addEventListener('zorvex:design-saved', refresh)
    return () => window.removeEventListener('zorvex:design-saved', refresh)
  }, [projectId, queryClient])
  return {
    isPublished: data?.status === 'published',
    hasUnpublishedChanges: data?.has_unpublished_changes === true,
    status: data?.status ?? null,
    isLoading,
  }
}
