import { colon } from '~/packages/core/languages/colon'
import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { showToast } from '~/shared/ui/showToast'
import type { Signal } from './health'

type Analysed = { contact_id?: string | null; company_id?: string | null; everyone?: boolean; lookback_days?: number }

/** The reasons in words, and what the recommended steps are called. */
export function useHealthWords() {
  const { t } = useTranslation('health')
  const actions: Record<string, string> = {
    solve_tickets: t('action.tickets', 'Solve their tickets'),
    ask_about_payment: t('action.invoices', 'Ask about the payment'),
    make_new_offer: t('action.deals', 'Send a new quote'),
    call: t('action.talk', 'Call them'),
  }
  return {
    signal: ({ kind, count }: Signal): string => {
      if (kind === 'tickets')
        return t('signal.tickets', {
          defaultValue_one: '1 open ticket',
          defaultValue_other: '{{count}} open tickets',
          count,
        })
      if (kind === 'invoices')
        return t('signal.invoices', {
          defaultValue_one: '1 overdue invoice',
          defaultValue_other: '{{count}} overdue invoices',
          count,
        })
      if (kind === 'deals')
        return t('signal.deals', { defaultValue_one: '1 lost deal', defaultValue_other: '{{count}} lost deals', count })
      return t('signal.talk', {
        defaultValue_one: 'No contact noted for 1 day',
        defaultValue_other: 'No contact noted for {{count}} days',
        count,
      })
    },
    action: (name: string) => actions[name] ?? name,
  }
}

/** Looks at customers anew, and asks what to do for one of them. */
export function useCustomerHealth() {
  const { t } = useTranslation('health')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const words = useHealthWords()
  const refresh = (...names: string[]) =>
    Promise.all(names.map((name) => queryClient.invalidateQueries({ queryKey: [name] })))
  const analyse = useMutation({
    mutationFn: (customer: Analysed) => {
      if (!workspaceId) throw new Error(t('noWorkspace', 'No workspace selected'))
      return callFunction('intelligence-analyze', { workspace_id: workspaceId, lookback_days: 30, ...customer })
    },
    onSuccess: () =>
      refresh('customer-states', 'intelligence-stats', 'pending-actions', 'account-health', 'health-history'),
    meta: { failureTitle: t('analysisFailed', 'Analysis failed') },
  })
  const recommend = useMutation({
    mutationFn: (customer_state_id: string) => {
      if (!workspaceId) throw new Error(t('noWorkspace', 'No workspace selected'))
      return callFunction('intelligence-nba', { workspace_id: workspaceId, customer_state_id })
    },
    onSuccess: ({ should_act, action, content_summary, reason, signal }) => {
      void refresh('pending-actions', 'intelligence-stats')
      if (should_act && action !== 'do_nothing') {
        showToast({
          kind: 'info',
          title: t('recommended', 'Action recommended'),
          text: `${words.action(action)}${colon()}${signal ? words.signal(signal) : content_summary}`,
          duration: 15_000,
        })
      } else {
        const text = reason ?? t('healthyNow', 'Customer is healthy or in cooldown period')
        showToast({ title: t('noAction', 'No action needed'), text })
      }
    },
    meta: { failureTitle: t('nbaFailed', 'NBA generation failed') },
  })
  const done = (work: Promise<unknown>) =>
    work.then(
      () => undefined,
      () => undefined,
    )
  return {
    analyse: (customer: Analysed) => done(analyse.mutateAsync(customer)),
    recommend: (stateId: string) => done(recommend.mutateAsync(stateId)),
  }
}
