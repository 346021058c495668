import { CircleCheck, CircleHelp, CirclePause, CircleSlash, FilePen } from 'lucide-react'
import { coinDigits } from '~/packages/core/coins'
import { adPlatforms, type AdPlatform } from '~/packages/core/marketing/adPlatforms'
import { text } from '~/packages/core/text'
import { translations } from '~/packages/core/translations'
import type { RecordList } from '~/shared/records/recordList'
import type { States } from '~/shared/records/states'

/** Proper names: the same in every language. */
export const adPlatformNames: Record<AdPlatform, string> = {
  google: 'Google Ads',
  meta: 'Meta',
  linkedin: 'LinkedIn',
  tiktok: 'TikTok',
}

export const adPlatformOf = (stored: string): AdPlatform => adPlatforms.find((one) => one === stored) ?? 'meta'

export type AdStatus = 'draft' | 'active' | 'paused' | 'removed'

export const adStatuses: States<AdStatus> = {
  draft: { label: text('ads:status.draft', 'Draft'), icon: FilePen, tone: 'neutral' },
  active: { label: text('ads:status.active', 'Active'), icon: CircleCheck, tone: 'green' },
  paused: { label: text('ads:status.paused', 'Paused'), icon: CirclePause, tone: 'amber' },
  removed: { label: text('ads:status.removed', 'Removed'), icon: CircleSlash, tone: 'neutral' },
}

/** Statuses of a network's own stand there in its words. */
export const adStatusOf = (stored: string) =>
  adStatuses[stored as AdStatus] ?? {
    label: text('ads:status.other', 'At the network: {{status}}'),
    icon: CircleHelp,
    tone: 'neutral',
  }

/** The page on which the sign-ins to the networks are. */
export const adAccountsAddress = '/marketing/ads/accounts'

/** What is made here shows pictures: a copy of any other campaign would be something else. */
export const canCopyAd = ({ channel }: { channel: string | null }): boolean => !channel || channel === 'display'

/** What happens to campaigns by itself. */
export const adRulesAddress = '/marketing/ads/rules'

/** The card of one network there, which is outlined for a moment. */
export const adCardAddress = (platform: AdPlatform): string => `${adAccountsAddress}#ad-platform-${platform}`

export const adList: RecordList = {
  id: 'ads',
  name: text('ads:title', 'Ads'),
  href: '/marketing/ads',
  recordsHref: '/marketing/ads/campaigns',
  sort: '-spend',
  filters: [
    {
      id: 'status',
      kind: 'choice',
      label: text('ads:statusLabel', 'Status'),
      choices: Object.entries(adStatuses).map(([value, { label }]) => ({ value, label })),
    },
    {
      id: 'platform',
      kind: 'choice',
      label: text('ads:i18n.platform', 'Platform'),
      choices: [
        { value: 'google', label: text('ads:network.google', 'Google Ads') },
        { value: 'meta', label: text('ads:network.meta', 'Meta') },
        { value: 'linkedin', label: text('ads:network.linkedin', 'LinkedIn') },
        { value: 'tiktok', label: text('ads:network.tiktok', 'TikTok') },
      ],
    },
    { id: 'account_id', kind: 'choice', label: text('ads:i18n.account', 'Account'), choices: [] },
    { id: 'labels', kind: 'choice', label: text('ads:labelsOf', 'Labels') },
  ],
}

export const adAddress = (id: string): string => `${adList.recordsHref}/${id}`

type MoneyLook = { decimals?: number; compact?: boolean; showCents?: boolean; currency?: string }

export function signOfCurrency(currency: string): string {
  const parts = new Intl.NumberFormat('en', { style: 'currency', currency, currencyDisplay: 'narrowSymbol' })
  const sign = parts.formatToParts(0).find(({ type }) => type === 'currency')?.value ?? currency
  return sign.length > 1 ? `${sign}\u00A0` : sign
}

/** "Norway, Sweden" */
export function writeCountries(codes: string[], language: string): string {
  const names = new Intl.DisplayNames([language], { type: 'region' })
  return new Intl.ListFormat(language, { type: 'unit' }).format(codes.map((code) => names.of(code) ?? code))
}

/** "$1,234.50", with the sign of the account's currency before the amount. Other languages write it their way. */
export function formatAdMoney(
  amount: number,
  { currency = 'USD', decimals = coinDigits(currency), compact = false, showCents = true }: MoneyLook = {},
): string {
  const size = Math.abs(amount)
  if (!translations.language.startsWith('en')) {
    const isShort = compact && size >= 1000
    const digits = isShort ? 1 : !showCents && size >= 100 ? 0 : decimals
    return new Intl.NumberFormat(translations.language, {
      style: 'currency',
      currency,
      notation: isShort ? 'compact' : 'standard',
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    }).format(amount)
  }
  const sign = signOfCurrency(currency)
  if (compact && size >= 1_000_000) return `${sign}${(amount / 1_000_000).toFixed(1)}M`
  if (compact && size >= 1000) return `${sign}${(amount / 1000).toFixed(1)}K`
  if (!showCents && size >= 100) return sign + Math.round(amount).toLocaleString(translations.language)
  const digits = { minimumFractionDigits: decimals, maximumFractionDigits: decimals }
  return sign + amount.toLocaleString(translations.language, digits)
}

export const adPeriods = [
  'today',
  'yesterday',
  'last7',
  'last14',
  'last30',
  'last90',
  'thisWeek',
  'lastWeek',
  'thisMonth',
  'lastMonth',
] as const

export type AdPeriod = (typeof adPeriods)[number]

const daysBack: Record<string, number> = { last7: 6, last14: 13, last30: 29, last90: 89 }

/** From when to when a period lasts; weeks begin on Monday. */
export function resolveAdDateRange(period: string, now = new Date()): { from: Date; to: Date } {
  const [year, month, date] = [now.getFullYear(), now.getMonth(), now.getDate()]
  const start = (day: number, inMonth = month) => new Date(year, inMonth, day)
  const end = (day: number, inMonth = month) => new Date(year, inMonth, day, 23, 59, 59, 999)
  const monday = date - ((now.getDay() + 6) % 7)
  if (period === 'today') return { from: start(date), to: now }
  if (period === 'yesterday') return { from: start(date - 1), to: end(date - 1) }
  if (period === 'thisWeek') return { from: start(monday), to: end(date) }
  if (period === 'lastWeek') return { from: start(monday - 7), to: end(monday - 1) }
  if (period === 'thisMonth') return { from: start(1), to: end(date) }
  if (period === 'lastMonth') return { from: start(1, month - 1), to: end(0) }
  return { from: end(date - (daysBack[period] ?? 29)), to: end(date) }
}

/** The day as its calendar names it, not as the clock in London does. */
export const dayText = (time: Date): string =>
  [time.getFullYear(), time.getMonth() + 1, time.getDate()].map((part) => String(part).padStart(2, '0')).join('-')

/** As many days right before a period. */
export function timeBefore({ from, to }: { from: Date; to: Date }): { from: Date; to: Date } {
  const days = Math.round((Date.parse(dayText(to)) - Date.parse(dayText(from))) / 86_400_000) + 1
  const back = (time: Date) => new Date(time.getFullYear(), time.getMonth(), time.getDate() - days)
  return { from: back(from), to: back(to) }
}

export type AdTokenStatus = { status: 'valid' | 'warning' | 'expired' | 'unknown'; days?: number }

const hour = 3_600_000

/** How long the sign-in of an account still holds. Google and TikTok renew theirs by themselves. */
export function adTokenStatus(
  { token_expires_at: end }: { token_expires_at: string | null },
  platform: AdPlatform,
  now = Date.now(),
): AdTokenStatus {
  const renewsItself = platform === 'google' || platform === 'tiktok'
  if (!end) return renewsItself ? { status: 'valid' } : { status: 'unknown' }
  const left = Date.parse(end) - now
  // What is over is over, also on its last day.
  if (left <= 0) return { status: 'expired' }
  const days = Math.ceil(left / (24 * hour))
  if (renewsItself) return Math.ceil(left / hour) < 24 ? { status: 'valid' } : { status: 'valid', days }
  return { status: days <= 7 ? 'warning' : 'valid', days }
}

export type AdHealth = 'not_connected' | 'never_synced' | 'syncing' | 'healthy' | 'needs_attention'

type Synced = {
  token_expires_at: string | null
  last_synced_at: string | null
  sync_problem: string | null
  syncing_since: string | null
}

/** A connection needs attention when its sign-in is over, or its last sync failed or is older than two days. */
export function adHealthOf(account: Synced | undefined, now = Date.now()): AdHealth {
  if (!account) return 'not_connected'
  const { token_expires_at: end, last_synced_at: synced, sync_problem, syncing_since: since } = account
  if (since && now - Date.parse(since) < 10 * 60_000) return 'syncing'
  if ((end && Date.parse(end) <= now) || sync_problem) return 'needs_attention'
  if (!synced) return 'never_synced'
  return now - Date.parse(synced) > 48 * hour ? 'needs_attention' : 'healthy'
}

/** How much more or less an amount is, in percent. */
export const changeInPercent = (before: number, after: number): number | undefined =>
  before > 0 ? ((after - before) / before) * 100 : undefined

/** Of how many views came a click, in percent, and what a click and a thousand views cost. */
export function adMetrics({ impressions, clicks, spend }: { impressions: number; clicks: number; spend: number }) {
  return {
    ctr: impressions > 0 ? (clicks / impressions) * 100 : 0,
    cpc: clicks > 0 ? spend / clicks : 0,
    cpm: impressions > 0 ? (spend / impressions) * 1000 : 0,
  }
}

/** Where a campaign is managed at its network. */
export const adManagerAddress = (platform: AdPlatform, account: string, campaign: string): string =>
  ({
    google: `https://ads.google.com/aw/ads?campaignId=${campaign}&ocid=${account}`,
    meta: `https://adsmanager.facebook.com/adsmanager/manage/campaigns?act=${account}&selected_campaign_ids=${campaign}`,
    linkedin: `https://www.linkedin.com/campaignmanager/accounts/${account}/campaigns/${campaign}`,
    tiktok: `https://ads.tiktok.com/i18n/perf/campaign?aadvid=${account}&keyword=${campaign}`,
  })[platform]

/** "$30.00 a day" */
export const writeAdBudget = (type: string | null, amount: string): string =>
  type === 'daily'
    ? translations.t('ads:amountADay', '{{amount}} a day', { amount })
    : translations.t('ads:amountInTotal', '{{amount}} in total', { amount })
