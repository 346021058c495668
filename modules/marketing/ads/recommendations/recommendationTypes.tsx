/*
 * Turns the type of a recommendation into a label and an icon. Both go through an ordered table
 * and take the first entry that fits, matching parts of the type and not the whole, so longer
 * variants of a known type are covered too. Unknown types fall back to their own words and a
 * lightbulb.
 */
import { Coins, FileText, KeyRound, Lightbulb, TrendingUp, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'

/**
 * Holds keys with English texts; they are translated when a label is asked for, so they follow the
 * language of that moment.
 */
const labels: [holds: string, label: Text][] = [
  ['KEYWORD', text('ads:suggested.keyword', 'Keyword Suggestion')],
  ['TEXT_AD', text('ads:suggested.text', 'Text Ad Improvement')],
  ['RESPONSIVE_SEARCH_AD', text('ads:suggested.responsive', 'Responsive Search Ad')],
  ['TARGET_CPA', text('ads:suggested.cpa', 'Target CPA Optimization')],
  ['TARGET_ROAS', text('ads:suggested.roas', 'Target ROAS Optimization')],
  ['MAXIMIZE_CONVERSIONS', text('ads:suggested.conversions', 'Maximize Conversions')],
  ['SITELINK', text('ads:suggested.sitelinks', 'Add Sitelinks')],
  ['CALLOUT', text('ads:suggested.callouts', 'Add Callouts')],
  ['CAMPAIGN_BUDGET', text('ads:suggested.budget', 'Campaign Budget')],
]

/** "CALL_ASSET" as "Call Asset" */
export const typeInWords = (type: string): string =>
  type
    .toLowerCase()
    .split('_')
    .map((word) => word.slice(0, 1).toUpperCase() + word.slice(1))
    .join(' ')

/** What Google suggests for one of its campaigns. */
export function recommendationTypeLabel(type: string): string {
  // Upper case first, as the table is written that way. "TARGET_CPA_OPT_IN" contains "TARGET_CPA"
  // and becomes "Target CPA Optimization".
  const label = labels.find(([holds]) => type.toUpperCase().includes(holds))?.[1]
  if (label) return translations.t(label.key, label.english)
  return typeInWords(type) || translations.t('ads:suggested.any', 'Recommendation')
}

/**
 * Order decides here: "BROAD_MATCH_KEYWORD" also contains "AD", inside "BROAD", yet gets the key
 * because KEYWORD stands first. The last pattern matches any string and must stay at the end.
 */
const icons: [holds: RegExp, icon: LucideIcon, tone: string][] = [
  [/KEYWORD/i, KeyRound, 'text-blue-text'],
  [/BID|CPA|ROAS/i, Coins, 'text-green-text'],
  [/AD|TEXT|RESPONSIVE/i, FileText, 'text-purple-text'],
  [/PERFORMANCE|CONVERSION/i, TrendingUp, 'text-orange-text'],
  [/^/, Lightbulb, 'text-amber-text'],
]

export function RecommendationTypeIcon({ type }: { type: string }) {
  const [, Icon = Lightbulb, tone] = icons.find(([holds]) => holds.test(type)) ?? []
  return <Icon size={16} className={tone} aria-hidden />
}
