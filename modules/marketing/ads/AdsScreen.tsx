/*
 * Shows the campaigns as a table with figures, filters and bulk actions, and opens the dialogs
 * that change them. One list state and one period feed the figures, the filters and the page
 * query, so all of them describe the same selection. Changes go through mutations, from the menu
 * of a row, from the button in its compact form or from the bar for selected rows. Budgets and
 * splitting first keep the selected rows in state, which opens their dialog. Waiting actions are
 * looked through in the review sheet.
 */
import { useQuery } from '@tanstack/react-query'
import { CirclePause, Copy, FileDown, ListChecks, Megaphone, Play, Scale, Sparkles, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { ListBar } from '~/shared/records/ListBar'
import { readListState } from '~/shared/records/recordList'
import { RecordTable } from '~/shared/records/RecordTable'
import { useRecordList } from '~/shared/records/useRecordList'
import type { Screen } from '~/shared/nav/feature'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { adColumns } from './adColumns'
import { AdFigures } from './AdFigures'
import { AdFilters } from './AdFilters'
import { adAddress, adList, adPlatformNames, adPlatformOf, canCopyAd, formatAdMoney, type AdPeriod } from './ads'
import { adLabelsQuery, adsPageQuery, waitingActionsQuery, type ListedAd } from './adsData'
import { AdsPage } from './AdsPage'
import { AdState } from './AdState'
import { AdCampaignDialog } from './campaign/AdCampaignDialog'
import { SplitBudgetDialog } from './optimizer/SplitBudgetDialog'
import { useHasAdOptimizer } from './optimizer/useAdOptimizer'
import { NewAdsMenu } from './NewAdsMenu'
import { PanelErrorBoundary } from './PanelErrorBoundary'
import { useAdCsv } from './useAdCsv'
import { useAdActs, useDeleteAdCampaign, useDuplicateAdCampaign } from './useAdChanges'
import { useAdPermissions } from './useAdPermissions'
import { BudgetsDialog } from './review/BudgetsDialog'
import { ReviewSheet } from './review/ReviewSheet'

/**
 * The key under which the chosen period is kept. Another key would make the screen begin with the
 * default period again.
 */
const periodKey = 'zorvex:ad_period'

/** What can be done with one campaign. */
function useAdMenu() {
  // These hooks run once for the whole table. The function returned further down is then called
  // per campaign, so it must not call hooks itself.
  const { t } = useTranslation('ads')
  const { isAdEditor, canDeleteCampaigns } = useAdPermissions()
  const acts = useAdActs()
  const duplicate = useDuplicateAdCampaign()
  const remove = useDeleteAdCampaign()
  // Entries that don't apply stay in the list as false. A paused campaign that can be copied, seen
  // by an editor who may not delete, gives false, Activate, Duplicate, false, false. Others than
  // editors get an empty list.
  return (ad: ListedAd): MenuEntry[] =>
    isAdEditor
      ? [
          ad.status === 'active' && {
            label: t('pause', 'Pause'),
            icon: CirclePause,
            // The mutation takes a list of campaigns, so a single one is wrapped. The bulk actions
            // send the same shape with all selected rows.
            onSelect: () => acts.mutate({ action: 'pause', campaigns: [ad] }),
          },
          (ad.status === 'paused' || ad.status === 'draft') && {
            label: t('activate', 'Activate'),
            icon: Play,
            // The action is called enable although the label says Activate. Drafts and paused
            // campaigns take the same way.
            onSelect: () => acts.mutate({ action: 'enable', campaigns: [ad] }),
          },
          canCopyAd(ad) && {
            label: t('duplicate', 'Duplicate'),
            icon: Copy,
            onSelect: () => duplicate.mutate(ad),
          },
          canDeleteCampaigns && 'line',
          canDeleteCampaigns && {
            label: t('delete', 'Delete'),
            icon: Trash2,
            danger: true,
            // The platform is passed through adPlatformOf before the campaign is handed over, as
            // the rest of the screen does before it looks up a platform name.
            onSelect: () => void remove({ ...ad, platform: adPlatformOf(ad.platform) }),
          },
        ]
      : []
}

/** All campaigns at all networks, with what they cost and brought in. */
export function AdsScreen() {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  // Holds the list state and whether the dialog for a new campaign is open. Figures, list bar,
  // filters and table all get it from here, so a second control would let them drift apart.
  const control = useRecordList(adList)
  // Kept between visits and last30 until somebody chooses otherwise. The prefetch at the end of
  // the file counts on this same default.
  const [period, setPeriod] = usePersistedState<AdPeriod>(periodKey, 'last30')
  // List state and period are both part of the query, so changing either one asks for other rows.
  const page = useQuery(adsPageQuery(workspaceId, control.state, period))
  // Empty while loading and after a failure, which keeps the review button hidden until there is
  // something to count.
  const { data: waiting = [] } = useQuery(waitingActionsQuery(workspaceId))
  // With no labels the list bar leaves out its label filter, since there would be nothing to
  // choose. Platform and account are left out there in any case.
  const { data: labels = [] } = useQuery(adLabelsQuery(workspaceId))
  // Decides over everything that changes campaigns: the new button, the row menus, the bulk
  // changes and the dialog for a new campaign. Export stays open to everybody who sees the list.
  const { isAdEditor } = useAdPermissions()
  const acts = useAdActs()
  const menuOf = useAdMenu()
  const exportCsv = useAdCsv()
  // Undefined means the dialog is closed. The rows are kept together with the function that clears
  // their selection, so the dialog can clear it once its work is done, while merely closing it
  // leaves the selection alone.
  const [budgetsOf, setBudgetsOf] = useState<{ rows: ListedAd[]; clear: () => void }>()
  // Splitting also needs at least two selected rows, since one campaign has nothing to share its
  // budget with. With the optimizer, 1 row offers Budgets alone and 2 rows offer Budgets and Split
  // budget.
  const hasOptimizer = useHasAdOptimizer()
  // Works as the state for budgets does, but is cleared when the split is applied.
  const [splitting, setSplitting] = useState<{ rows: ListedAd[]; clear: () => void }>()
  // Opened by the button that counts the waiting actions and by the budgets dialog, so the sheet
  // is drawn here beside both and not inside either.
  const [isReviewing, setReviewing] = useState(false)
  // False for those who may not edit. The same element serves as the action of the page and as the
  // button of the empty list.
  const newAds = isAdEditor && <NewAdsMenu onCampaign={() => control.openNew()} />
  return (
    <AdsPage action={newAds}>
      <PanelErrorBoundary name={t('results', 'Results')}>
        <AdFigures state={control.state} period={period} />
      </PanelErrorBoundary>
      <ListBar
        control={control}
        searchLabel={t('search', 'Search ads')}
        without={['platform', 'account_id', ...(labels.length === 0 ? ['labels'] : [])]}
        options={{ labels: labels.map((value) => ({ value, label: value })) }}
        end={
          <>
            {waiting.length > 0 && (
              <Button size="sm" icon={ListChecks} onClick={() => setReviewing(true)}>
                {t('dealComposer.step.review', 'Review')} <span className="tnum">{waiting.length}</span>
              </Button>
            )}
            <AdFilters control={control} period={period} onPeriod={setPeriod} />
          </>
        }
      />
      <RecordTable
        control={control}
        query={page}
        columns={adColumns}
        label={t('campaigns', 'Campaigns')}
        nameOf={({ name }) => name}
        menuOf={isAdEditor ? menuOf : undefined}
        actionsFor={(rows, clear) => [
          ...(isAdEditor
            ? [
                {
                  label: t('pause', 'Pause'),
                  icon: CirclePause,
                  // The selection is cleared on success alone. After a failure the rows stay
                  // selected, so the same action can be tried again.
                  onSelect: () => acts.mutate({ action: 'pause', campaigns: rows }, { onSuccess: clear }),
                },
                {
                  label: t('activate', 'Activate'),
                  icon: Play,
                  onSelect: () => acts.mutate({ action: 'enable', campaigns: rows }, { onSuccess: clear }),
                },
                { label: t('budgets', 'Budgets'), icon: Scale, onSelect: () => setBudgetsOf({ rows, clear }) },
                ...(hasOptimizer && rows.length > 1
                  ? [
                      {
                        label: t('split.title', 'Split budget'),
                        icon: Sparkles,
                        onSelect: () => setSplitting({ rows, clear }),
                      },
                    ]
                  : []),
              ]
            : []),
          { label: t('csv', 'Export'), icon: FileDown, onSelect: () => void exportCsv(page.data?.data ?? [], rows) },
        ]}
        listRow={(ad) => ({
          href: adAddress(ad.id),
          title: ad.name,
          end: <span className="tnum">{formatAdMoney(ad.spend, { currency: ad.currency })}</span>,
          detail: [adPlatformNames[adPlatformOf(ad.platform)], ...ad.labels].join(' · '),
          badge: <AdState ad={ad} hasProblem={false} />,
          menu: isAdEditor && (ad.status === 'active' || ad.status === 'paused') && (
            <IconButton
              icon={ad.status === 'active' ? CirclePause : Play}
              label={
                ad.status === 'active'
                  ? t('pauseOne', 'Pause {{name}}', { name: ad.name })
                  : t('activateOne', 'Activate {{name}}', { name: ad.name })
              }
              onClick={() => acts.mutate({ action: ad.status === 'active' ? 'pause' : 'enable', campaigns: [ad] })}
            />
          ),
        })}
        empty={
          <EmptyState
            icon={Megaphone}
            title={t('none', 'No ads yet')}
            text={t('use', 'Connect an account to see its campaigns here, or create the first one')}
            actions={newAds}
          />
        }
        noMatch={t('noMatch', 'No ads match')}
        failed={t('failed', 'Ads could not be loaded')}
      />
      {control.newWith !== undefined && isAdEditor && <AdCampaignDialog onClose={control.closeNew} />}
      {budgetsOf && (
        <BudgetsDialog
          campaigns={budgetsOf.rows}
          onCreated={budgetsOf.clear}
          onReview={() => setReviewing(true)}
          onClose={() => setBudgetsOf(undefined)}
        />
      )}
      {splitting && (
        <SplitBudgetDialog
          campaigns={splitting.rows}
          onApplied={splitting.clear}
          onClose={() => setSplitting(undefined)}
        />
      )}
      <ReviewSheet isOpen={isReviewing} onClose={() => setReviewing(false)} />
    </AdsPage>
  )
}

// Starts reading the first page of campaigns before the screen itself is drawn. The screen finds
// this answer in the cache only if its list state and period are the same, so the period here has
// to equal the default above. For somebody who keeps another period, the screen asks again with
// that one. Nothing waits for the result, and prefetchQuery does not throw when the read fails.
AdsScreen.readFirst = ((queryClient, workspaceId, address) => {
  void queryClient.prefetchQuery(adsPageQuery(workspaceId, readListState(adList, address), 'last30'))
}) satisfies Screen['readFirst']
