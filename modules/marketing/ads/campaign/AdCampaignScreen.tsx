/*
 * Shows one campaign on a page of its own: state and actions at the top, details at the side, and
 * tabs for results, ads, budget and, for search campaigns at a network, keywords and search terms.
 * The campaign is read once at the top and handed down, so the parts below show the same record
 * and change it through the mutation hooks. Whether it has an id at a network decides much of what
 * is offered: a draft is edited as a whole in the dialog, a running one property by property. The
 * open tab is kept in the address.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CirclePause, Copy, ExternalLink, Pencil, Play, RefreshCw, Trash2 } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { countryOptions } from '~/packages/core/countries'
import { lazyWithRetry } from '~/packages/core/boot/lazyWithRetry'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { oldestAdAge } from '~/packages/core/marketing/adAges'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { RecordPage } from '~/shared/records/RecordPage'
import { DayProperty, TextProperty } from '~/shared/records/properties'
import { RecordView } from '~/shared/records/RecordView'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { Skeleton } from '~/shared/ui/Skeleton'
import { Tabs } from '~/shared/ui/Tabs'
import { TagInput } from '~/shared/ui/TagInput'
import { useToday } from '~/shared/ui/useToday'
import {
  adList,
  adManagerAddress,
  adPlatformNames,
  adPlatformOf,
  canCopyAd,
  formatAdMoney,
  writeCountries,
} from '~/modules/marketing/ads/ads'
import { adCampaignQuery, adsPageQuery, type AdCampaign } from '~/modules/marketing/ads/adsData'
import { AdState } from '~/modules/marketing/ads/AdState'
import {
  useAdActs,
  useAdsInChange,
  useChangeAdCountries,
  useChangeAdDays,
  useCheckAd,
  useDeleteAdCampaign,
  useDuplicateAdCampaign,
  useLabelAd,
  useRenameAd,
} from '~/modules/marketing/ads/useAdChanges'
import { CampaignAdvice } from '~/modules/marketing/ads/optimizer/CampaignAdvice'
import { CampaignRecommendations } from '~/modules/marketing/ads/recommendations/CampaignRecommendations'
import { PanelErrorBoundary } from '~/modules/marketing/ads/PanelErrorBoundary'
import { useGenders } from '~/modules/marketing/ads/targeting/GenderField'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { adFormOf } from './adForm'
import { AdBudget } from './AdBudget'
import { AdCampaignDialog } from './AdCampaignDialog'
import { AdPreviews } from './AdPreviews'
import { AdResults } from './AdResults'

/**
 * These three tabs are loaded when first shown, since only search campaigns at a network have
 * them. The named export is picked from the module by hand. While one loads, the Suspense around
 * the tabs shows a placeholder.
 */
const KeywordsTab = lazyWithRetry(() =>
  import('~/modules/marketing/ads/keywords/KeywordsTab').then((file) => file.KeywordsTab),
)
const SearchAds = lazyWithRetry(() =>
  import('~/modules/marketing/ads/searchAds/SearchAds').then((file) => file.SearchAds),
)
const SearchTerms = lazyWithRetry(() =>
  import('~/modules/marketing/ads/keywords/SearchTerms').then((file) => file.SearchTerms),
)

/**
 * Reads the campaign named in the address and leaves loading, failure and absence to RecordView.
 * The key on OpenAd makes it start anew for another campaign, so an open dialog or a half-typed
 * budget does not carry over from the one before.
 */
export function AdCampaignScreen() {
  const { t } = useTranslation('ads')
  // An address without an id gives an empty text, so the query gets a string in any case.
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(adCampaignQuery(useWorkspaceId(), id))}
      failed={t('oneFailed', 'This campaign could not be loaded')}
      missing={t('missing', 'This campaign no longer exists, or you do not have access')}
      list={adList}
    >
      {(campaign) => <OpenAd key={campaign.id} campaign={campaign} />}
    </RecordView>
  )
}

/**
 * Lays out the page for a campaign that is certain to exist. The budget tab is keyed by the stored
 * amount, so after a change its field begins with the new one. The error boundary is keyed by the
 * tab: an error in one tab is gone when another is opened, and does not take the page with it.
 */
function OpenAd({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const queryClient = useQueryClient()
  const [params, setParams] = useSearchParams()
  const { isAdEditor } = useAdPermissions()
  const menu = useMenu(campaign)
  const [isEditing, setEditing] = useState(false)
  // An id at the network exists once the campaign has been created there; without one it lives
  // only here.
  const isDraft = !campaign.external_campaign_id
  // A search campaign that is still a draft has no keywords or search terms to show, so it gets
  // the three common tabs and the ordinary previews of its ads.
  const answersSearches = campaign.channel === 'search' && !isDraft
  const tabs = [
    { value: 'results', label: t('results', 'Results') },
    { value: 'ads', label: t('adsOf', 'Ads') },
    { value: 'budget', label: t('budget', 'Budget') },
    ...(answersSearches
      ? [
          { value: 'keywords', label: t('keywords.title', 'Keywords') },
          { value: 'terms', label: t('terms.title', 'Search terms') },
        ]
      : []),
  ]
  // The address is believed only if it names a tab that this campaign has: 'keywords' on a draft
  // falls back to 'ads', and on a search campaign at its network it opens the keywords. With no
  // tab in the address, a draft opens with its ads and others with their results. Switching
  // replaces the history entry, so going back leaves the campaign instead of walking through its
  // tabs.
  const tab = tabs.find(({ value }) => value === params.get('tab'))?.value ?? (isDraft ? 'ads' : 'results')
  return (
    <RecordPage
      kind="ad"
      id={campaign.id}
      title={campaign.name}
      badge={<AdState ad={campaign} hasProblem={false} />}
      list={adList}
      readPage={(state) => queryClient.fetchQuery(adsPageQuery(campaign.workspace_id, state, 'last30'))}
      actions={
        isAdEditor && (
          <>
            {isDraft && (
              <Button icon={Pencil} onClick={() => setEditing(true)}>
                {t('edit', 'Edit')}
              </Button>
            )}
            <StartOrPause campaign={campaign} />
          </>
        )
      }
      menu={menu}
      details={<Details campaign={campaign} />}
    >
      <Trouble campaign={campaign} />
      <Tabs
        label={t('campaign', 'Campaign')}
        tabs={tabs}
        value={tab}
        onChange={(value) => setParams({ tab: value }, { replace: true })}
      />
      <div className="pt-5">
        {tab === 'results' && (
          <>
            <PanelErrorBoundary name={t('advice.title', 'Advice')}>
              <CampaignAdvice campaign={campaign} />
            </PanelErrorBoundary>
            <PanelErrorBoundary name={t('results', 'Results')}>
              <AdResults campaign={campaign} />
            </PanelErrorBoundary>
          </>
        )}
        <PanelErrorBoundary key={tab} name={tabs.find(({ value }) => value === tab)?.label}>
          {tab === 'ads' && !answersSearches && <AdPreviews campaign={campaign} />}
          {tab === 'budget' && <AdBudget key={campaign.budget_amount} campaign={campaign} />}
          <Suspense fallback={<Skeleton />}>
            {tab === 'ads' && answersSearches && <SearchAds campaign={campaign} />}
            {tab === 'keywords' && <KeywordsTab campaign={campaign} />}
            {tab === 'terms' && <SearchTerms campaign={campaign} />}
          </Suspense>
        </PanelErrorBoundary>
      </div>
      {isEditing && <AdCampaignDialog campaign={campaign} onClose={() => setEditing(false)} />}
    </RecordPage>
  )
}

/**
 * Offers one button: pause for an active campaign, activate for those in another state, drafts
 * among them.
 */
function StartOrPause({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const acts = useAdActs()
  // Looked up by id among the campaigns in change, not taken from this button's own mutation.
  const isBusy = useAdsInChange().has(campaign.id)
  // While the last change is unconfirmed it is unclear which of the two would be right, so neither
  // is offered and Trouble lets the person ask the network first. A removed campaign can be
  // neither started nor paused.
  if (campaign.is_uncertain || campaign.status === 'removed') return null
  return campaign.status === 'active' ? (
    <Button
      variant="primary"
      icon={CirclePause}
      loading={isBusy}
      onClick={() => acts.mutateAsync({ action: 'pause', campaigns: [campaign] })}
    >
      {t('pause', 'Pause')}
    </Button>
  ) : (
    <Button
      variant="primary"
      icon={Play}
      loading={isBusy}
      onClick={() => acts.mutateAsync({ action: 'enable', campaigns: [campaign] })}
    >
      {t('activate', 'Activate')}
    </Button>
  )
}

/**
 * Builds the menu from what the person may do. An entry that is not allowed becomes false in the
 * list, and the line goes with the delete entry, so it does not stand at the end alone.
 */
function useMenu(campaign: AdCampaign): MenuEntry[] | undefined {
  const { t } = useTranslation('ads')
  const navigate = useNavigate()
  const { isAdEditor, canDeleteCampaigns } = useAdPermissions()
  const duplicate = useDuplicateAdCampaign()
  const remove = useDeleteAdCampaign()
  const platform = adPlatformOf(campaign.platform)
  // Comes after the hooks, which have to run in the same order on each render, also when the
  // permission changes.
  if (!isAdEditor) return undefined
  return [
    canCopyAd(campaign) && {
      label: t('duplicate', 'Duplicate'),
      icon: Copy,
      onSelect: () => duplicate.mutate(campaign),
    },
    canDeleteCampaigns && 'line',
    canDeleteCampaigns && {
      label: t('delete', 'Delete'),
      icon: Trash2,
      danger: true,
      // The page is left only if the campaign is really gone; otherwise the person stays on it.
      // The list replaces the history entry, so going back does not lead to a campaign that no
      // longer exists.
      onSelect: () =>
        void remove({ ...campaign, platform }).then((isGone) => isGone && navigate(adList.href, { replace: true })),
    },
  ]
}

/** Why the last change did not happen, and what is left to do about it. */
function Trouble({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const check = useCheckAd()
  const platform = adPlatformOf(campaign.platform)
  const { is_uncertain, left_behind_id, account } = campaign
  // The stored refusal is turned into text by a hook, so this has to stay above the early return.
  const problem = useStoredRefusal(campaign.problem)
  // Any one of the three is enough to show the box. The button to ask the network needs an
  // unconfirmed change, the link needs something left behind and a known account, so a plain
  // refusal shows its text alone.
  if (!problem && !is_uncertain && !left_behind_id) return null
  return (
    <output className="mb-5 block rounded-lg bg-red-soft px-4 py-3 text-sm text-red-text">
      <p>{problem ?? t('unknown', 'The network has not confirmed the last change.')}</p>
      <div className="mt-2 flex flex-wrap gap-2 empty:hidden">
        {is_uncertain && (
          <Button
            size="sm"
            icon={RefreshCw}
            loading={check.isPending}
            onClick={() => check.mutateAsync({ id: campaign.id, platform })}
          >
            {t('check', 'Ask {{network}} for the status', { network: adPlatformNames[platform] })}
          </Button>
        )}
        {left_behind_id && account && (
          <a
            href={adManagerAddress(platform, account.account_id, left_behind_id)}
            target="_blank"
            rel="noreferrer"
            className="inline-flex items-center gap-1.5 font-medium underline"
          >
            {t('openLeft', 'Open what is left at {{network}}', { network: adPlatformNames[platform] })}
            <ExternalLink size={14} aria-hidden />
          </a>
        )}
      </div>
    </output>
  )
}

/** From when to when it runs. A draft is changed as a whole; at the network each day by itself, and what is fixed there says why. */
function DaysOfAd({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  const { id, start_date: start, end_date: end, external_campaign_id: external, budget_type, status } = campaign
  const platform = adPlatformOf(campaign.platform)
  const change = useChangeAdDays({ id, platform })
  // Decides both whether the days can be edited and whether the notes on what is fixed appear.
  // Without it the rows only show their values.
  const canChange = isAdEditor && external !== null && status !== 'removed'
  const today = useToday()
  // No start day means it began when it was activated, so it counts as started. So does a start
  // today: the day can be moved only while it is tomorrow or later.
  const hasStarted = !start || start <= today
  const network = adPlatformNames[platform]
  // Gives false, which React does not draw, when the person could not change the campaign anyway.
  // The reason would be of no use to them.
  const fixed = (reason: string) => canChange && <span className="block text-xs text-subtle-foreground">{reason}</span>
  // The goal is shown only when the campaign has ads here. The note that the budget type is fixed
  // appears for google alone. A start that can still be moved may not be emptied. The end may be
  // emptied for a daily budget but not for a total one, the same rule that the dialog applies.
  return (
    <>
      {campaign.creatives.length > 0 && (
        <Property
          label={t('objective', 'Goal')}
          value={campaign.objective}
          show={(objective) => (
            <>
              {objective === 'traffic'
                ? t('objectives.traffic', 'Visits to a page')
                : t('objectives.awareness', 'Visibility')}
              {fixed(t('fixedThere', 'Fixed: {{network}} doesn’t allow changes later', { network }))}
            </>
          )}
        />
      )}
      {external && (
        <Property
          label={t('i18n.budgetType', 'Budget Type')}
          value={budget_type}
          show={(type) => (
            <>
              {type === 'daily' ? t('budgetTypes.daily', 'Per day') : t('budgetTypes.lifetime', 'In total')}
              {platform === 'google' &&
                fixed(t('fixedThere', 'Fixed: {{network}} doesn’t allow changes later', { network }))}
            </>
          )}
        />
      )}
      {canChange && !hasStarted ? (
        <DayProperty
          label={t('starts', 'Starts')}
          value={start}
          save={(start_date) => change({ start_date })}
          check={(day) => (day ? undefined : t('startNeeded', 'Choose a day'))}
        />
      ) : (
        <Property
          label={t('starts', 'Starts')}
          value={start}
          show={(day) =>
            day && (
              <>
                <Day value={day} />
                {fixed(t('hasStarted', 'Fixed: it has started'))}
              </>
            )
          }
        />
      )}
      <DayProperty
        label={t('ends', 'Ends')}
        value={end}
        save={canChange ? (end_date) => change({ end_date }) : undefined}
        check={(day) =>
          day || budget_type === 'daily' ? undefined : t('endNeeded', 'A total budget needs an end date')
        }
      />
    </>
  )
}

/** Where its ads are shown. What was chosen at the network itself can be finer than countries, and is changed there. */
function CountriesOfAd({ campaign }: { campaign: AdCampaign }) {
  const { t, i18n } = useTranslation('ads')
  const { isAdEditor } = useAdPermissions()
  const { id, external_campaign_id: external, status } = campaign
  const platform = adPlatformOf(campaign.platform)
  const change = useChangeAdCountries({ id, platform })
  // Read through adFormOf, like the values in the dialog, so both understand the stored targeting
  // in the same way.
  const { locations } = adFormOf(campaign).targeting
  // At least one country is needed for editing. At a network, an empty list stands for a choice
  // made there, and the row says so; for a draft without countries the row has nothing to show.
  // Saving an empty choice is refused by the check below.
  const canChange = isAdEditor && external !== null && status !== 'removed' && locations.length > 0
  return (
    <Property
      label={t('countries', 'Countries')}
      value={locations}
      show={(codes) =>
        codes.length > 0
          ? writeCountries(codes, i18n.language)
          : external && t('chosenThere', 'Chosen at {{network}}', { network: adPlatformNames[platform] })
      }
      onSave={canChange ? (countries) => saveOutcome(change({ countries })) : undefined}
      check={(codes) => (codes.length > 0 ? undefined : t('countryNeeded', 'Choose a country'))}
      edit={(field) => <MultiSelect {...field} options={countryOptions(i18n.language)} />}
    />
  )
}

/** For whom its ads are, as it was made here. */
function PeopleOfAd({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const genders = useGenders()
  const { isAdEditor } = useAdPermissions()
  // The same reading of the targeting as in the dialog; chosen is a list, of which the first entry
  // is used below.
  const { genders: chosen, age_min, age_max, interests } = adFormOf(campaign).targeting
  // Without ads made here there is no audience made here to tell of. The return has to stay below
  // the hooks.
  if (campaign.creatives.length === 0) return null
  // The highest age stands for that age and older, so it gets a plus. With 25 as the lower end, an
  // upper end of 40 gives 25–40, and one equal to oldestAdAge ends in a plus.
  const ages = `${age_min}–${age_max === oldestAdAge ? `${age_max}+` : age_max}`
  // Gender, ages and interests are joined into one line. With no gender chosen the wording for
  // 'all' is used, and without interests the line ends after the ages. Editors are told where to
  // change it once the campaign is at a network, as this row has no editor.
  return (
    <Property
      label={t('audience', 'Audience')}
      value={[genders[chosen[0] ?? 'all'], ages, ...interests].join(' · ')}
      show={(people) => (
        <>
          {people}
          {isAdEditor && campaign.external_campaign_id && (
            <span className="block text-xs text-subtle-foreground">
              {t('changedThere', 'Changed at {{network}}', {
                network: adPlatformNames[adPlatformOf(campaign.platform)],
              })}
            </span>
          )}
        </>
      )}
    />
  )
}

/**
 * For properties whose value is already the text to show.
 */
const asText = (text: string | null) => text

/**
 * Draws the side of the page: the budget, the properties and the link to the network. Functions
 * that save are handed over only for editors, so for others the name and the labels are just
 * shown. An account without a name is shown by its id, and a missing account leaves the row
 * without a value.
 */
function Details({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation('ads')
  const platform = adPlatformOf(campaign.platform)
  const { account, budget_amount, currency, budget_type, external_campaign_id: external } = campaign
  const { isAdEditor } = useAdPermissions()
  // Renaming is told the platform as well as the id, unlike labelling, which takes the id alone.
  const rename = useRenameAd({ id: campaign.id, platform })
  const label = useLabelAd(campaign.id)
  // An empty name is refused before it is saved. The link needs both an id at the network and the
  // account, as its address is built from the two. The recommendations have a boundary of their
  // own, so an error there leaves the properties above in place.
  return (
    <>
      <p className="mb-3 flex flex-wrap items-baseline gap-2">
        <strong className="heading tnum text-2xl">{formatAdMoney(budget_amount, { currency })}</strong>
        <span className="text-sm text-muted-foreground">
          {budget_type === 'daily' ? t('dailyBudget', 'Daily budget') : t('wholeBudget', 'Budget in total')}
        </span>
      </p>
      <PropertyList>
        <TextProperty
          label={t('labels.name', 'Name')}
          value={campaign.name}
          save={isAdEditor ? rename : undefined}
          check={(name) => (name ? undefined : t('nameless', 'Give the campaign a name'))}
        />
        <Property isKey label={t('i18n.platform', 'Platform')} value={adPlatformNames[platform]} show={asText} />
        <Property
          isKey
          label={t('i18n.account', 'Account')}
          value={account?.account_name ?? account?.account_id ?? null}
          show={asText}
        />
        <DaysOfAd campaign={campaign} />
        <CountriesOfAd campaign={campaign} />
        <PeopleOfAd campaign={campaign} />
        <Property
          label={t('labelsOf', 'Labels')}
          value={campaign.labels}
          show={(labels) => labels.join(comma())}
          onSave={isAdEditor ? (labels) => saveOutcome(label(labels)) : undefined}
          edit={(field) => <TagInput {...field} />}
        />
      </PropertyList>
      {external && account && (
        <a
          href={adManagerAddress(platform, account.account_id, external)}
          target="_blank"
          rel="noreferrer"
          className="mt-3 inline-flex items-center gap-1.5 text-sm font-medium text-primary-text"
        >
          {t('openThere', 'Open at {{network}}', { network: adPlatformNames[platform] })}
          <ExternalLink size={14} aria-hidden />
        </a>
      )}
      <PanelErrorBoundary name={t('recommended.title', 'Recommendations')}>
        <CampaignRecommendations campaign={campaign} />
      </PanelErrorBoundary>
    </>
  )
}
