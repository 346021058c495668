/*
 * Shows the log of changes to ads, narrowed to one platform if the reader picks one. Each entry
 * becomes a sentence about who did what, followed where possible by the values before and after,
 * then the time, the rule behind it and the platform. The sentence is chosen by the action type,
 * while the line of values is put together from the two stored states. Entries that were refused
 * or whose outcome is uncertain also carry a badge.
 */
import { arrow } from '~/packages/core/languages/arrow'
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { History } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { writeDay } from '~/shared/ui/days'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { EmptyState } from '~/shared/ui/EmptyState'
import { MarkedText } from '~/shared/ui/MarkedText'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { adAddress, adPlatformNames, adPlatformOf, formatAdMoney, writeCountries } from '~/modules/marketing/ads/ads'
import { adAuditLogsQuery, type AdAuditLog } from '~/modules/marketing/ads/adsData'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'

/** Who changed which ad, from what to what. */
export function AdActivityScreen() {
  const { t } = useTranslation('ads')
  // The empty text stands for all networks and leads to an empty filter in the query below.
  const [platform, setPlatform] = useState<AdPlatform | ''>('')
  const query = useQuery(adAuditLogsQuery(useWorkspaceId(), platform ? { platform } : {}))
  return (
    <AdsPage title={t('activity', 'Ad Activity')} scrolls>
      <div className="max-w-read py-3">
        <DropdownSelect
          align="start"
          label={t('i18n.platform', 'Platform')}
          value={platform}
          onChange={setPlatform}
          options={[
            { value: '', label: t('allNetworks', 'All networks') },
            ...adPlatforms.map((value) => ({ value, label: adPlatformNames[value] })),
          ]}
        />
        <QueryView
          query={query}
          errorTitle={t('activityFailed', 'The activity could not be loaded')}
          empty={<EmptyState icon={History} title={t('noActivity', 'Nothing has been changed yet')} />}
        >
          {(logs) => (
            <ul className="mt-2 divide-y">
              {logs.map((log) => (
                <Change key={log.id} log={log} />
              ))}
            </ul>
          )}
        </QueryView>
      </div>
    </AdsPage>
  )
}

/**
 * One entry of the log. The word hooks are called in the middle of expressions, but without any
 * condition, so their order is the same at each render; keep it so when moving them. An entry
 * whose actor has no display name gets a fixed name instead.
 */
function Change({ log }: { log: AdAuditLog }) {
  const { t } = useTranslation('ads')
  // The details are loose JSON that may hold a problem, a rule and an outcome. Each is tested or
  // converted before use, and a missing one leaves its part of the entry out.
  const outcome = jsonObject(log.details)
  const problem = useStoredRefusal(jsonText(outcome.problem))
  // The hook returns a function, which is called at once with this entry. Undefined means there
  // are no values to show, and the line is left out.
  const changes = useChangeWords()(log)
  return (
    <li className="flex items-start gap-3 py-3 text-sm">
      <span className="min-w-0 flex-1">
        <span className="text-muted-foreground">
          <MarkedText
            text={useActWords()[log.action_type] ?? t('did.other', '<b>{{who}}</b> changed <a>{{name}}</a>')}
            marks={{ b: <b className="font-medium text-foreground" />, a: markOfAd(log) }}
            values={{ who: log.actor?.display_name ?? 'Zorvex', name: log.object_name ?? '' }}
          />
        </span>
        {changes && <span className="tnum mt-0.5 block text-muted-foreground">{changes}</span>}
        <span className="mt-0.5 block text-xs text-subtle-foreground">
          <Moment value={log.created_at} />
          {typeof outcome.rule === 'string' && ` · ${t('byRule', 'By the rule “{{name}}”', { name: outcome.rule })}`}
          {log.platform && ` · ${adPlatformNames[adPlatformOf(log.platform)]}`}
        </span>
        {problem && <span className="mt-0.5 block text-xs text-red-text">{problem}</span>}
      </span>
      {outcome.outcome === 'refused' && (
        <StatusBadge status="rejected" label={t('outcome.refused', 'Not done')} variant="red" />
      )}
      {outcome.outcome === 'uncertain' && (
        <StatusBadge status="uncertain" label={t('uncertain', 'Not known')} variant="orange" />
      )}
    </li>
  )
}

/** Its name leads to the campaign, unless that was deleted. */
function markOfAd({ object_id, object_type, action_type }: AdAuditLog) {
  // A link needs an id, and the object must be a campaign, because adAddress is given that id as
  // the campaign's. Anything else, such as a disconnected account, gets a span with the same
  // weight and colour. The element has no children of its own; it is handed to MarkedText as the
  // mark for the name.
  const isThere = object_id && object_type === 'campaign' && action_type !== 'campaign_deleted'
  return isThere ? (
    <Link to={adAddress(object_id)} className="touch-target relative font-medium text-foreground hover:underline" />
  ) : (
    <span className="font-medium text-foreground" />
  )
}

/**
 * The keys are the action types of the log. A type that is not listed reads as undefined, and
 * Change falls back to its general sentence, so a new type still shows something. The b and a
 * marks in each text must match the marks that Change passes on, so translations have to keep
 * them.
 */
function useActWords(): Record<string, string> {
  const { t } = useTranslation('ads')
  return {
    campaign_started: t('did.started', '<b>{{who}}</b> activated <a>{{name}}</a>'),
    campaign_paused: t('did.paused', '<b>{{who}}</b> paused <a>{{name}}</a>'),
    campaign_renamed: t('did.renamed', '<b>{{who}}</b> renamed <a>{{name}}</a>'),
    campaign_deleted: t('did.deleted', '<b>{{who}}</b> deleted <a>{{name}}</a>'),
    budget_changed: t('did.budget', '<b>{{who}}</b> changed the budget of <a>{{name}}</a>'),
    dates_changed: t('did.dates', '<b>{{who}}</b> changed the dates of <a>{{name}}</a>'),
    countries_changed: t('did.countries', '<b>{{who}}</b> changed the countries of <a>{{name}}</a>'),
    words_changed: t('did.words', '<b>{{who}}</b> changed an ad of <a>{{name}}</a>'),
    creative_added: t('did.adAdded', '<b>{{who}}</b> added an ad to <a>{{name}}</a>'),
    creative_removed: t('did.adRemoved', '<b>{{who}}</b> removed an ad from <a>{{name}}</a>'),
    keywords_added: t('did.keywordsAdded', '<b>{{who}}</b> added keywords to <a>{{name}}</a>'),
    keywords_changed: t('did.keywordsChanged', '<b>{{who}}</b> changed keywords of <a>{{name}}</a>'),
    keywords_removed: t('did.keywordsRemoved', '<b>{{who}}</b> removed keywords from <a>{{name}}</a>'),
    negative_keywords_added: t('did.negativesAdded', '<b>{{who}}</b> added negative keywords to <a>{{name}}</a>'),
    negative_keywords_removed: t(
      'did.negativesRemoved',
      '<b>{{who}}</b> removed negative keywords from <a>{{name}}</a>',
    ),
    all_stopped: t('did.stopped', '<b>{{who}}</b> stopped all ads'),
    stop_lifted: t('did.lifted', '<b>{{who}}</b> let ads start again'),
    cap_changed: t('did.cap', '<b>{{who}}</b> changed the daily cap'),
    conversion_created: t('did.conversion', '<b>{{who}}</b> defined the conversion <a>{{name}}</a>'),
    account_disconnected: t('did.disconnected', '<b>{{who}}</b> disconnected <a>{{name}}</a>'),
  }
}

/** "€25.00 → €30.00" */
function useChangeWords() {
  // The returned function tries its cases in order: first the action types with a fixed shape,
  // then whatever the states contain, and daily caps last. It gives undefined when no case fits.
  const { t, i18n } = useTranslation('ads')
  // Anything that is not a number reads as "No cap", while 0 is still written as an amount. A
  // currency that is not text is passed on as undefined.
  const money = (amount: unknown, currency: unknown) =>
    typeof amount === 'number'
      ? formatAdMoney(amount, { currency: typeof currency === 'string' ? currency : undefined })
      : t('noCap', 'No cap')
  return ({ action_type, before_state, after_state }: AdAuditLog): string | undefined => {
    // Both states pass through jsonObject first, so the cases below can read fields by name; each
    // field is still checked for its type.
    const [before, after] = [jsonObject(before_state), jsonObject(after_state)]
    if (action_type === 'budget_changed') {
      return `${money(before.budget_amount, before.currency)} ${arrow()} ${money(after.budget_amount, after.currency)}`
    }
    if (action_type === 'dates_changed') {
      // A missing day becomes an empty text but keeps its place, so a campaign without an end
      // reads as its start day followed by the dash.
      const days = ({ start_date: start, end_date: end }: Record<string, unknown>) =>
        [start, end].map((day) => (typeof day === 'string' ? writeDay(day, i18n.language) : '')).join(' – ')
      return `${days(before)} ${arrow()} ${days(after)}`
    }
    if (action_type === 'countries_changed') {
      // A state without a list of countries counts as an empty list.
      const places = ({ countries }: Record<string, unknown>) =>
        writeCountries(Array.isArray(countries) ? countries.map(String) : [], i18n.language)
      return `${places(before)} ${arrow()} ${places(after)}`
    }
    // Decided by the content and not by the action type: any entry whose later state lists
    // keywords shows them, without an arrow, since the earlier ones are not compared.
    if (Array.isArray(after.keywords)) return after.keywords.map(String).join(comma())
    // An empty headline turns into an empty array, which flatMap drops. "Sale" before and "Big
    // sale" after are joined by the arrow; an added ad has one headline and stands alone. The Set
    // reduces two equal headlines to one, so no arrow points from a text to itself.
    const headlines = [before, after].flatMap(({ ad }) => jsonText(jsonObject(ad).headline) || [])
    if (headlines.length > 0) return [...new Set(headlines)].join(` ${arrow()} `)
    if (action_type !== 'cap_changed') return undefined
    // Here each state maps a currency to its cap. The keys of both are merged so that a cap which
    // was added or removed shows up too. With EUR 50 before, and EUR 50 and USD 80 after, EUR is
    // filtered out as unchanged and USD reads "No cap" → 80 dollars.
    return [...new Set([...Object.keys(before), ...Object.keys(after)])]
      .filter((currency) => before[currency] !== after[currency])
      .map((currency) => `${money(before[currency], currency)} ${arrow()} ${money(after[currency], currency)}`)
      .join(comma())
  }
}
