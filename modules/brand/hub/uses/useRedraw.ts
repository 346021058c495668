import { useQueryClient } from '@tanstack/react-query'
import { useWorkspaceBranding } from '~/packages/core/workspace/useWorkspaceBranding'
import { jsonText } from '~/packages/db/jsonObject'

/** Follows a change with pictures and published websites, while the person goes on. */
export function useRedraw() {
  const queryClient = useQueryClient()
  const { branding } = useWorkspaceBranding()
  const icon = jsonText(branding.favicon_url) || (branding.logo_url ?? '')
  return (jobId: string) =>
    void import('./redrawWhenChanged').then((file) => file.redrawWhenChanged(jobId, queryClient, icon))
}
