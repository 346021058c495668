import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { accountsQuery } from '~/modules/finance/services/accountsQuery'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { firstTillQuery, rulesQuery, updateRule } from './reconcileData'

/** Names rules from before the books counted the tills: what they file as sales may be there already. A rule that somebody has saved since is meant so. */
export function TillRules() {
  const { t } = useTranslation('bank')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { data: [first] = [] } = useQuery(firstTillQuery(workspaceId))
  const { data: rules = [] } = useQuery({ ...rulesQuery(workspaceId), enabled: first !== undefined })
  const { data: accounts = [] } = useQuery(accountsQuery(workspaceId))
  const onItsWay = accounts.find(({ role }) => role === 'till_money')
  const sales = new Set(accounts.flatMap(({ id, account_type }) => (account_type === 'revenue' ? id : [])))
  const found = rules.filter(
    (rule) => first && rule.is_active && rule.updated_at < first.created_at && sales.has(rule.target_account_id ?? ''),
  )
  const save = useMutation({
    mutationFn: ({ id, target_account_id }: { id: string; target_account_id: string | null }) =>
      updateRule(id, { target_account_id }),
    onSuccess: () => queryClient.invalidateQueries({ queryKey: ['reconciliation-rules'] }),
    meta: { failureTitle: t('rules.notSaved', 'The rule could not be saved') },
  })
  if (!onItsWay || found.length === 0) return null
  return (
    <section className="border-b bg-amber-soft px-4 py-3 text-sm text-amber-text md:px-6">
      <p>
        {t(
          'rules.tills',
          'Sales in your shop enter the books by themselves. If these rules file their money as sales again, it counts twice:',
        )}
      </p>
      <ul>
        {found.map((rule) => (
          <li key={rule.id} className="mt-2 flex flex-wrap items-center gap-2">
            <span className="min-w-0 flex-1 font-medium">{rule.name}</span>
            <Button
              size="sm"
              loading={save.isPending}
              onClick={() => save.mutate({ id: rule.id, target_account_id: onItsWay.id })}
            >
              {t('rules.toTills', 'File it under “{{account}}”', { account: onItsWay.name })}
            </Button>
            <Button size="sm" variant="ghost" loading={save.isPending} onClick={() => save.mutate(rule)}>
              {t('rules.keep', 'These are other sales')}
            </Button>
          </li>
        ))}
      </ul>
    </section>
  )
}
