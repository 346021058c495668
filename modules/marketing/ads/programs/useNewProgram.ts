/*
 * Gives a mutation that creates a program from the workspace's currency and country, then
 * refreshes the list of programs and opens the new one at its brand step.
 */
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { countryOfWorkspace } from '~/packages/core/workspace/countryOfWorkspace'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'

/** Begins a program, and leads to its first step. */
export function useNewProgram() {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  const { currentWorkspace } = useCurrentWorkspace()
  // Used as long as the hook gives no currency, so that beginProgram receives one in any case.
  const workspaceCurrency = useWorkspaceCurrency() ?? 'USD'
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  return useMutation({
    mutationFn: async () => {
      // Loaded when a program is begun, not with the screen. A failure to load it fails the
      // mutation like a failed creation does.
      const { beginProgram } = await import('./beginProgram')
      return beginProgram({
        queryClient,
        workspaceId,
        workspaceCurrency,
        country: countryOfWorkspace(currentWorkspace),
      })
    },
    onSuccess: async (id) => {
      // Awaited before leaving, so the mutation stays pending and the next page opens once active
      // program lists have been fetched again.
      await queryClient.invalidateQueries({ queryKey: ['ad-campaign-programs'] })
      void navigate(`/marketing/ads/programs/${id}?step=brand`)
    },
    meta: { failureTitle: t('programNotBegun', 'The program could not be created') },
  })
}
