import { useMutation } from '@tanstack/react-query'
import { usePlaceOfWork } from '~/modules/people/services/usePlaceOfWork'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { refusal } from '~/packages/db/backendError'
import { callFunction, type FunctionAnswer } from '~/packages/db/callFunction'
import type { LegalEntity } from '~/shared/companies/companies'
import { showToast } from '~/shared/ui/showToast'

/** What the law of a country grants at least. */
export type Award = FunctionAnswer<'leave-regulations'>['awards'][number]

type Asked = { company: LegalEntity | undefined; contractType?: string }

/** Finds the leave that the law of a company's country grants. Before there is a company that is the country of the workspace. */
export function useRegulations() {
  const { t } = useTranslation('hrSetup')
  const placeOf = usePlaceOfWork()
  return useMutation({
    mutationFn: async ({ company, contractType }: Asked): Promise<Award[]> => {
      const jurisdiction = company?.jurisdiction || placeOf(company).country
      if (!jurisdiction) {
        throw new Error(t('law.noCountry', 'Entity jurisdiction not set. Configure it in Settings → Entity.'))
      }
      const { awards, error } = await callFunction('leave-regulations', { jurisdiction, contract_type: contractType })
      if (error) throw refusal(error)
      if (awards.length === 0) throw new Error(t('law.none', 'No regulations returned'))
      return awards
    },
    onError: (error) =>
      showToast({ kind: 'error', title: error.message || t('law.failed', 'Failed to fetch leave regulations') }),
    meta: { tellsFailure: true },
  })
}
