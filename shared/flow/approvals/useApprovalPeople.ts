import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { describeApprovalPerson, type ApprovalPeople } from './approvals'
import { readApprovalPeople } from './approvalsData'

const nobody: ApprovalPeople = new Map()

/** Describes the people around an approval by their ids. */
export function useApprovalPeople(ids: (string | null)[]) {
  const { t } = useTranslation('common')
  const userId = useUserId()
  const wanted = [...new Set(ids.filter((id) => id !== null && id !== ''))].toSorted() as string[]
  const { data: people = nobody, isPending } = useQuery({
    queryKey: ['resolve-user-names', wanted],
    queryFn: () => readApprovalPeople(wanted),
    enabled: wanted.length > 0,
    staleTime: 300_000,
  })
  return {
    isLoading: isPending && wanted.length > 0,
    people,
    describe: (id: string) => describeApprovalPerson(id, userId, people, t('approval.you', 'You')),
  }
}
