import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { JsonObject } from '~/packages/db/jsonObject'
import { brainFilesQuery, saveBrainFiles } from '~/modules/knowledge/services/profile/brainData'
import { withCompanyFacts } from '~/modules/knowledge/services/profile/companyFacts'
import {
  brainFileNames,
  brainFiles,
  type BrainProfile,
  parseBrainProfile,
  scoreBrainCompleteness,
} from '~/modules/knowledge/services/profile/brainFiles'

type Change = { changes: Partial<BrainProfile>; setup?: JsonObject }

/** What the AI knows of the business, how complete that is, and how to change it. */
export function useBrainProfile() {
  const { t } = useTranslation('profile')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const query = useQuery(brainFilesQuery(workspaceId))
  const contents = query.data?.fileContents ?? {}
  const { currentWorkspace } = useCurrentWorkspace()
  const withFacts = (profile: BrainProfile) =>
    withCompanyFacts(profile, currentWorkspace?.settings.company_details, currentWorkspace?.name)
  const written = parseBrainProfile(contents)
  const profile = withFacts(written)
  const save = useMutation({
    // One after the other: each begins with what the one before has written.
    scope: { id: 'brain-profile' },
    mutationFn: async ({ changes, setup }: Change) => {
      // Somebody else may have changed another field meanwhile.
      const { fileContents, ownBlocks } = await queryClient.fetchQuery({
        ...brainFilesQuery(workspaceId),
        staleTime: 0,
      })
      const next = { ...withFacts(parseBrainProfile(fileContents)), ...changes }
      const touched = brainFileNames.filter((file) => setup || brainFiles[file].some(({ field }) => field in changes))
      await saveBrainFiles(workspaceId, next, touched, ownBlocks, setup)
    },
    onSuccess: (_, { setup }) => {
      if (setup) void queryClient.invalidateQueries({ queryKey: ['workspaces'] })
      return queryClient.invalidateQueries({ queryKey: ['brain-completeness'] })
    },
    meta: { failureTitle: t('notSaved', 'The business profile could not be saved') },
  })
  return {
    query,
    profile,
    /** Whether the profile itself says what the company is called, not only the settings. */
    isNamed: written.company_name !== '',
    completeness: scoreBrainCompleteness(profile),
    save,
  }
}
