import { colon } from '~/packages/core/languages/colon'
import { CircleDashed, Globe, Smartphone, type LucideIcon } from 'lucide-react'
import { text, type Text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { Tone } from '~/shared/ui/tones'

export const workspaceList: RecordList = {
  id: 'platform-workspaces',
  name: text('admin:workspaces.title', 'Workspaces'),
  href: '/super-admin',
  recordsHref: '/super-admin/workspaces',
  sort: '-created_at',
  filters: [{ id: 'state', kind: 'choice', label: text('common:statusLabel', 'Status') }],
}

/** The address that a typed text stands for. */
export const normalizeSlug = (typed: string): string => typed.toLowerCase().replace(/[^a-z0-9-]/g, '-')

type Origin = {
  created_via: string | null
  app_flavor_label: string | null
  created_store_app_key: string | null
}

type Words = (key: string, english: string, values?: Record<string, string>) => string

export type AppOrigin = {
  via: 'ios' | 'android' | 'web' | null
  isApp: boolean
  platformLabel: string
  flavorLabel: string | null
  icon: LucideIcon
  chipText: string
  tooltip: string
}

/** Where a workspace was made: in the browser or in one of the apps. */
export function describeAppOrigin(row: Origin, t: Words): AppOrigin {
  const via = row.created_via
  if (via === 'ios' || via === 'android') {
    const platform = via === 'ios' ? t('admin:appOrigin.ios', 'iOS') : t('admin:appOrigin.android', 'Android')
    const flavor = row.app_flavor_label || row.created_store_app_key || null
    return {
      via,
      isApp: true,
      platformLabel: platform,
      flavorLabel: flavor,
      icon: Smartphone,
      chipText: flavor
        ? t('admin:appOrigin.appWithFlavor', '{{platform}} · {{flavor}}', { platform, flavor })
        : platform,
      tooltip: flavor
        ? t('admin:appOrigin.tooltipApp', 'Created from the {{flavor}} mobile app ({{platform}})', { platform, flavor })
        : t('admin:appOrigin.tooltipAppNoFlavor', 'Created from a {{platform}} mobile app', { platform }),
    }
  }
  const isWeb = via === 'web'
  const label = isWeb ? t('admin:appOrigin.web', 'Web') : t('admin:appOrigin.unknown', 'Unknown')
  return {
    via: isWeb ? 'web' : null,
    isApp: false,
    platformLabel: label,
    flavorLabel: null,
    icon: isWeb ? Globe : CircleDashed,
    chipText: label,
    tooltip: isWeb
      ? t('admin:appOrigin.tooltipWeb', 'Created from the web app')
      : t('admin:appOrigin.tooltipUnknown', 'Origin not recorded (legacy or pre-instrumentation signup)'),
  }
}

type Counters = Record<string, unknown>

const isCounter = ([name, value]: [string, unknown]): boolean =>
  name !== 'bytes' && typeof value === 'number' && value > 0

/** What is counted in workspaces, and the modules that it stands in. */
const counted: Record<string, Text> = {
  files: text('admin:counted.files', 'files'),
  folders: text('admin:counted.folders', 'folders'),
  create: text('admin:counted.create', 'create'),
  projects: text('admin:counted.projects', 'projects'),
  pages: text('admin:counted.pages', 'pages'),
  customers: text('admin:counted.customers', 'customers'),
  contacts: text('admin:counted.contacts', 'contacts'),
  companies: text('admin:counted.companies', 'companies'),
  deals: text('admin:counted.deals', 'deals'),
  support: text('admin:counted.support', 'support'),
  tickets: text('admin:counted.tickets', 'tickets'),
  work: text('admin:counted.work', 'work'),
  tasks: text('admin:counted.tasks', 'tasks'),
  finance: text('admin:counted.finance', 'finance'),
  invoices: text('admin:counted.invoices', 'invoices'),
  bills: text('admin:counted.bills', 'bills'),
  people: text('admin:counted.people', 'people'),
  employees: text('admin:counted.employees', 'employees'),
  chat: text('admin:counted.chat', 'chat'),
  messages: text('admin:counted.messages', 'messages'),
  shop: text('admin:counted.shop', 'shop'),
  sales_orders: text('admin:counted.sales_orders', 'sales orders'),
}

/** What there is in each module of a workspace: "customers: 12 contacts, 3 deals". */
export function substanceLines(summary: Record<string, unknown>, language: string, t: Words): string[] {
  const wordOf = (name: string) => {
    const known = counted[name]
    return known ? t(known.key, known.english) : name.replaceAll('_', ' ')
  }
  return modulesOf(summary).flatMap((module) => {
    const counters = Object.entries((summary[module] ?? {}) as Counters).filter(isCounter)
    if (counters.length === 0) return []
    const words = counters
      .slice(0, 3)
      .map(([name, value]) => `${Number(value).toLocaleString(language)} ${wordOf(name)}`)
    return [`${wordOf(module)}${colon()}${words.join(', ')}`]
  })
}

export const modulesOf = (summary: Record<string, unknown>): string[] =>
  Object.keys(summary).filter((name) => name !== '_meta')

export const trends: Record<string, { label: Text; mark: string; tone: Tone }> = {
  growing: { label: text('admin:trends.growing', 'Growing'), mark: '↑', tone: 'green' },
  shrinking: { label: text('admin:trends.shrinking', 'Shrinking'), mark: '↓', tone: 'red' },
  stale: { label: text('admin:trends.stale', 'Stale'), mark: '·', tone: 'neutral' },
  steady: { label: text('admin:trends.steady', 'Steady'), mark: '→', tone: 'blue' },
}
