import { queryOptions, useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { usePlaceOfWork } from '~/modules/people/services/usePlaceOfWork'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refusal } from '~/packages/db/backendError'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import type { LegalEntity } from '~/shared/companies/companies'
import { showToast } from '~/shared/ui/showToast'

/** What the law of a country grants at least. */
export type Award = FunctionAnswer<'leave-regulations'>['awards'][number]

const regulationsQuery = (jurisdiction: string, contractType?: string) =>
  queryOptions({
    queryKey: ['leave-regulations', jurisdiction, contractType],
    queryFn: () => callFunction('leave-regulations', { jurisdiction, contract_type: contractType }),
    staleTime: Infinity,
  })

/**
 * Finds the leave that the law of a company's country grants. Before there is a company that is the country of the workspace.
 * `isHeld` is false where we know nothing of it.
 */
export function useRegulations(company: LegalEntity | undefined, contractType?: string) {
  const { t } = useTranslation('hrSetup')
  const placeOf = usePlaceOfWork()
  const queryClient = useQueryClient()
  const jurisdiction = company?.jurisdiction || placeOf(company).country || ''
  const query = regulationsQuery(jurisdiction, contractType)
  const { data, isLoading } = useQuery({ ...query, enabled: jurisdiction !== '' })
  const find = useMutation({
    mutationFn: async (): Promise<Award[]> => {
      if (!jurisdiction) {
        throw new Error(t('law.noCountry', 'Entity jurisdiction not set. Configure it in Settings → Entity.'))
      }
      const { awards, error } = await queryClient.fetchQuery(query)
      if (error) throw refusal(error)
      if (awards.length === 0) throw new Error(t('law.none', 'No regulations returned'))
      return awards
    },
    onError: (error) =>
      showToast({ kind: 'error', title: reasonOf(error) || t('law.failed', 'Failed to fetch leave regulations') }),
    meta: { tellsFailure: true },
  })
  return { isHeld: !isLoading && data?.awards.length !== 0, find }
}
