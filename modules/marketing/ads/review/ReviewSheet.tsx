/*
 * Lists ad changes that wait for a decision and lets ad editors confirm or dismiss each one. The
 * sheet loads the list while it is open and hands each change to a row, which holds its own two
 * mutations. Confirming goes through the shared hook, dismissing is called directly, and both
 * refresh the ad data afterwards. What a change would do is worked out separately from its
 * amounts, label and action.
 */
import { useMutation, useQuery } from '@tanstack/react-query'
import { ArrowRight, ListChecks } from 'lucide-react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { Person } from '~/shared/people/Person'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import { Tag } from '~/shared/ui/Tag'
import { adPlatformNames, adPlatformOf, changeInPercent, formatAdMoney } from '~/modules/marketing/ads/ads'
import { waitingActionsQuery, type WaitingAction } from '~/modules/marketing/ads/adsData'
import { useAdRefresh } from '~/modules/marketing/ads/useAdChanges'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useConfirmAdCampaignAction } from './useConfirmAdCampaignAction'

/** Changes that wait: budgets with their old and new amount, and what rules ask about first. */
export function ReviewSheet({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const { t } = useTranslation('ads')
  // Nothing is requested while the sheet is closed. `enabled` stands after the spread so that it
  // wins over a value the shared query might bring.
  const query = useQuery({ ...waitingActionsQuery(useWorkspaceId()), enabled: isOpen })
  return (
    <Sheet title={t('waitingChanges', 'Waiting changes')} isOpen={isOpen} onClose={onClose}>
      <QueryView
        query={query}
        errorTitle={t('waitingFailed', 'The changes could not be loaded')}
        empty={<EmptyState icon={ListChecks} title={t('noneWaiting', 'Nothing is waiting for you')} />}
      >
        {(changes) => (
          <ul className="divide-y px-5">
            {changes.map((change) => (
              <Waiting key={change.id} change={change} />
            ))}
          </ul>
        )}
      </QueryView>
    </Sheet>
  )
}

/**
 * Each row has its own mutations, so only the buttons of the change being handled show as loading.
 */
function Waiting({ change }: { change: WaitingAction }) {
  const { t } = useTranslation('ads')
  // Others can read the row, but both buttons are left out for them.
  const { isAdEditor } = useAdPermissions()
  const refresh = useAdRefresh()
  const confirm = useConfirmAdCampaignAction()
  // Refreshes after a failure too, so the list is brought up to date even when the change could
  // not be dismissed.
  const dismiss = useMutation({
    mutationFn: () => callFunction('ad-campaign-actions', { action: 'dismiss_action', actionId: change.id }),
    onSettled: refresh,
  })
  // With a `run`, the row names the rule behind the change. Otherwise it shows the person who
  // created it, and if neither is known nothing follows the network.
  const { campaign, run } = change
  // Called here and not inside the markup condition, because hooks must run in the same order on
  // each render. The red line appears only if this gives a text.
  const problem = useStoredRefusal(change.problem)
  return (
    <li className="py-4" aria-label={campaign.name}>
      <p className="text-sm font-medium">{campaign.name}</p>
      <p className="mt-0.5 flex items-center gap-1.5 text-xs text-muted-foreground">
        {adPlatformNames[adPlatformOf(campaign.platform)]}
        {' · '}
        {run
          ? t('byRule', 'By the rule “{{name}}”', { name: run.rule.name })
          : change.created_by && <Person id={change.created_by} />}
      </p>
      <Wanted change={change} />
      {problem && <p className="mt-2 text-xs text-red-text">{problem}</p>}
      {isAdEditor && (
        <div className="mt-3 flex gap-2">
          <Button
            size="sm"
            variant="primary"
            loading={confirm.isPending}
            onClick={() => confirm.mutateAsync(change.id)}
          >
            {t('confirm', 'Confirm')}
          </Button>
          <Button size="sm" variant="ghost" loading={dismiss.isPending} onClick={() => dismiss.mutateAsync()}>
            {t('dismiss', 'Dismiss')}
          </Button>
        </div>
      )}
    </li>
  )
}

/** What would happen. */
function Wanted({
  change: { action_type: action, old_amount, new_amount, label, campaign },
}: {
  change: WaitingAction
}) {
  const { t, i18n } = useTranslation('ads')
  const { currency } = campaign
  // Without both amounts this is not shown as a budget change. A label is looked at first, then
  // 'enable', and what remains reads as a pause. The comparison is with null, so an amount of 0
  // still counts as an amount.
  if (old_amount === null || new_amount === null) {
    return (
      <p className="mt-2 text-sm font-medium">
        {label
          ? t('wanted.label', 'Label it “{{label}}”', { label })
          : action === 'enable'
            ? t('rules.act.enable', 'Resume the campaign')
            : t('rules.act.pause', 'Pause the campaign')}
      </p>
    )
  }
  const percent = changeInPercent(old_amount, new_amount)
  // The percent style multiplies by 100, which is why the value is divided by 100 when formatted:
  // 20 becomes 0.2 and reads "+20%" in English. Rises get a plus sign, and a rounded zero gets no
  // sign.
  const share = new Intl.NumberFormat(i18n.language, {
    style: 'percent',
    signDisplay: 'exceptZero',
    maximumFractionDigits: 0,
  })
  // The arrow carries a label so that screen readers hear a word between the two amounts, and it
  // is mirrored for languages written from right to left. The tag is left out when there is no
  // percentage. It is orange for a rise and green otherwise.
  return (
    <p className="tnum mt-2 flex items-center gap-2 text-sm">
      <span className="text-muted-foreground">{formatAdMoney(old_amount, { currency })}</span>
      <ArrowRight size={14} className="text-subtle-foreground rtl:-scale-x-100" aria-label={t('becomes', 'becomes')} />
      <strong className="font-semibold">{formatAdMoney(new_amount, { currency })}</strong>
      {percent !== undefined && <Tag color={percent > 0 ? 'orange' : 'green'}>{share.format(percent / 100)}</Tag>}
    </p>
  )
}
