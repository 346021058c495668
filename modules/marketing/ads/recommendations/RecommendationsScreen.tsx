/*
 * Shows a workspace's recommendations by status and network, and lets editors fetch new ones or
 * decide on several at once. The two filters feed the query, whose rows go to Rows, where the
 * selection and the dismiss dialog live. Single decisions are made in each RecommendationRow; the
 * bar below the list sends the chosen ones together. Budget raises are asked about before a bulk
 * apply, just as for a single one.
 */
import { useQuery } from '@tanstack/react-query'
import { Check, Lightbulb, RefreshCw, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { SelectionBar } from '~/shared/ui/SelectionBar'
import { adPlatformNames } from '~/modules/marketing/ads/ads'
import { adAccountsQuery } from '~/modules/marketing/ads/adsData'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useAskAboutRaises } from '~/modules/marketing/ads/useAskAboutRaises'
import { DismissDialog } from './DismissDialog'
import { RecommendationRow } from './RecommendationRow'
import { recommendationsQuery, type AdRecommendation, type Decision } from './recommendationsData'
import { useDecideRecommendations, useFetchAdRecommendations, type RecommendationAct } from './useRecommendationActs'
import { budgetsOf, useRecommendationWords } from './useRecommendationWords'

/** What all networks suggest, to be applied or dismissed, and taken back. */
export function RecommendationsScreen() {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  const { isAdEditor } = useAdPermissions()
  const [status, setStatus] = useState<Decision>('open')
  const [network, setNetwork] = useState<AdPlatform | 'all'>('all')
  const { data: accounts = [] } = useQuery(adAccountsQuery(workspaceId))
  // Recommendations are narrowed by account, not by network, so the network is turned into the ids
  // of its accounts. With one Google and one Meta account, choosing Google gives one id. Undefined
  // means no narrowing, whereas an empty list matches no row at all.
  const accountIds =
    network === 'all' ? undefined : accounts.filter(({ platform }) => platform === network).map(({ id }) => id)
  // Status and account ids are part of the query's key, so each combination is cached on its own
  // and going back to a former tab can show its rows at once.
  const query = useQuery(recommendationsQuery(workspaceId, { status, accountIds }))
  const fetchNew = useFetchAdRecommendations()
  // Offered to editors with at least one connected account. It fetches for all accounts, whatever
  // network is chosen in the filter.
  const fetchButton = isAdEditor && accounts.length > 0 && (
    <Button variant="primary" icon={RefreshCw} loading={fetchNew.isPending} onClick={() => fetchNew.mutate(accounts)}>
      {t('recommended.fetch', 'Fetch new')}
    </Button>
  )
  // Rows takes the status as its key, so switching tabs mounts it anew and drops selection and
  // open dialog. Otherwise rows ticked under one status could stay ticked under another. Changing
  // the network leaves the key as it is.
  return (
    <AdsPage scrolls action={fetchButton}>
      <div className="mx-auto max-w-form">
        <div className="flex flex-wrap items-center justify-between gap-2 py-4">
          <SegmentedRadioGroup
            hideLabel
            label={t('recommended.which', 'Which recommendations')}
            value={status}
            onChange={setStatus}
            options={[
              { value: 'open', label: t('recommended.open', 'Open') },
              { value: 'applied', label: t('recommended.done', 'Applied') },
              { value: 'dismissed', label: t('recommended.gone', 'Dismissed') },
            ]}
          />
          <DropdownSelect
            label={t('i18n.platform', 'Platform')}
            value={network}
            onChange={setNetwork}
            options={[
              { value: 'all', label: t('recommended.all', 'All networks') },
              ...adPlatforms.map((value) => ({ value, label: adPlatformNames[value] })),
            ]}
          />
        </div>
        <QueryView
          query={query}
          errorTitle={t('recommended.failed', 'The recommendations could not be loaded')}
          empty={
            <EmptyState
              icon={Lightbulb}
              title={t('recommended.none', 'No recommendations here')}
              text={
                status === 'open'
                  ? t('recommended.use', 'Fetch what the networks suggest for your campaigns')
                  : undefined
              }
            />
          }
        >
          {(rows) => <Rows key={status} rows={rows} canChoose={isAdEditor && status === 'open'} />}
        </QueryView>
      </div>
    </AdsPage>
  )
}

/**
 * Lists the rows and holds what is ticked among them. With canChoose false there are no
 * checkboxes, so nothing can be selected and the bar does not appear.
 */
function Rows({ rows, canChoose }: { rows: AdRecommendation[]; canChoose: boolean }) {
  const { t } = useTranslation('ads')
  const { adRecommendationTitle } = useRecommendationWords()
  // Ids, not rows, so that a refetch with new row objects keeps the ticks.
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const [dismissing, setDismissing] = useState<AdRecommendation>()
  const decide = useDecideRecommendations()
  const askAboutRaises = useAskAboutRaises()
  // Ids whose rows have left the list stay in chosen but do not count here. With a, b and c ticked
  // and b gone, the bar shows 2, and those two are sent.
  const selected = rows.filter(({ id }) => chosen.has(id))
  // The ticks are cleared on success; after a failure they remain, so the same rows can be tried
  // again. A reason goes along with dismissals alone.
  const decideAll = (act: RecommendationAct, reason?: string) =>
    decide.mutate({ act, rows: selected, reason }, { onSuccess: () => setChosen(new Set()) })
  // The question and the decision use the same selected list from one render, so the budgets asked
  // about are those of the rows that are sent, even if the list changes while the question is
  // open.
  const applyAll = async () => {
    if (await askAboutRaises(budgetsOf(selected))) decideAll('apply_recommendation')
  }
  // Builds a new Set from the latest one, since React would not notice a change inside the old
  // one, and quick ticks in a row do not overwrite each other. From a and b, switching b off
  // leaves a; switching a on again adds no duplicate.
  const choose = (id: string, isOn: boolean) =>
    setChosen((before) => new Set(isOn ? [...before, id] : [...before].filter((one) => one !== id)))
  return (
    <>
      <ul className="divide-y border-y">
        {rows.map((row) => (
          <RecommendationRow
            key={row.id}
            row={row}
            onDismiss={() => setDismissing(row)}
            start={
              canChoose && (
                <span className="pt-0.5">
                  <Checkbox
                    hideLabel
                    label={adRecommendationTitle(row)}
                    value={chosen.has(row.id)}
                    onChange={(isOn) => choose(row.id, isOn)}
                  />
                </span>
              )
            }
          />
        ))}
      </ul>
      {selected.length > 0 && (
        <SelectionBar
          count={selected.length}
          actions={[
            {
              label: t('recommended.apply', 'Apply'),
              icon: Check,
              loading: decide.isPending,
              onSelect: () => void applyAll(),
            },
            {
              label: t('recommended.dismiss', 'Dismiss'),
              icon: X,
              loading: decide.isPending,
              // Skips the dialog and stores a fixed text as the reason. RecommendationRow
              // recognises exactly this text to translate it, so it must not be translated or
              // reworded here alone.
              onSelect: () => decideAll('dismiss_recommendation', 'Bulk dismissed'),
            },
          ]}
          onClear={() => setChosen(new Set())}
        />
      )}
      {dismissing && <DismissDialog row={dismissing} onClose={() => setDismissing(undefined)} />}
    </>
  )
}
