import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { UnusedProjectsBanner } from './UnusedProjectsBanner'

type Props = { count: number; onReview: () => void }

/** The line about unused projects, until the person has dismissed it, on whatever device. */
export function UnusedHint({ count, onReview }: Props) {
  const hint = `unused-projects:${useWorkspaceId()}`
  const queryClient = useQueryClient()
  const queryKey = ['dismissed-hints', useUserId()]
  const { data: dismissed } = useQuery({
    queryKey,
    queryFn: async ({ signal }): Promise<string[]> => {
      const known = backendClient.from('user_onboarding').select('completed_tours').abortSignal(signal)
      return (await known.maybeSingle().throwOnError()).data?.completed_tours ?? []
    },
    enabled: count > 0,
  })
  const dismiss = useMutation({
    mutationFn: async () => backendClient.rpc('complete_tour', { p_tour: hint }).throwOnError(),
    onMutate: () => queryClient.setQueryData<string[]>(queryKey, (known = []) => [...known, hint]),
  })
  if (!dismissed || dismissed.includes(hint)) return null
  return <UnusedProjectsBanner count={count} onReview={onReview} onDismiss={() => dismiss.mutate()} />
}
