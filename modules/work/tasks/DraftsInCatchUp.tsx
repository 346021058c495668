import { Bot, Check, RotateCw, X } from 'lucide-react'
import { use } from 'react'
import { useResolveDelegation, useRetryDelegation } from '~/modules/work/services/taskDelegations'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCatchUpRows, type CatchUp } from '~/shared/catchUp/catchUpData'
import { CatchUpOffers, useCatchUpOffer, type OfferedAction, type OfferedItem } from '~/shared/catchUp/catchUpOffers'

type Draft = CatchUp['drafts'][number]

/** Hands drafts by bots to Catch up: a click leads to the task, where they can be changed. */
export function DraftsInCatchUp() {
  const { t } = useTranslation('work')
  const { isDone } = use(CatchUpOffers)
  const drafts = useCatchUpRows('drafts')
  const canEdit = useModuleAccess().canAccess('projects', 'contribute')
  const { mutateAsync: resolve } = useResolveDelegation()
  const { mutateAsync: retry } = useRetryDelegation()

  const actionsOf = ({ id, status }: Draft): OfferedAction[] => {
    if (isDone || !canEdit) return []
    const discard = {
      icon: X,
      label: t('delegation.discard', 'Discard'),
      run: () => resolve({ id, action: 'discard' }),
    }
    return status === 'failed'
      ? [discard, { icon: RotateCw, label: t('delegation.retry', 'Try again'), run: () => retry(id) }]
      : [
          discard,
          {
            icon: Check,
            label: t('delegation.approve', 'Approve'),
            shortcut: 'E',
            run: () => resolve({ id, action: 'approve' }),
          },
        ]
  }
  const reasons: Record<string, string> = {
    failed: t('delegation.couldNot', 'No draft could be prepared'),
    needs_approval: t('delegation.waits', 'Has prepared a draft for you'),
    done: t('delegation.approved', 'Approved'),
    cancelled: t('delegation.discarded', 'Discarded'),
  }
  const itemOf = (draft: Draft): OfferedItem => ({
    id: draft.id,
    icon: Bot,
    tone: 'purple',
    sender: draft.bot,
    // Nobody approves what they have not seen.
    title: [draft.title, !isDone && draft.text].filter(Boolean).join(' · '),
    reason: reasons[draft.status] ?? '',
    priority: { score: 50, tier: 'important' },
    at: draft.updated_at,
    href: `/essentials/flow/dashboard?task=${draft.task_id}`,
    actions: actionsOf(draft),
  })
  useCatchUpOffer('drafts', drafts?.map(itemOf))
  return null
}
