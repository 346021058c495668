import { useQuery } from '@tanstack/react-query'
import {
  ChevronRight,
  CircleCheck,
  History,
  Landmark,
  Receipt,
  ReceiptText,
  UserRoundPlus,
  Wallet,
  type LucideIcon,
} from 'lucide-react'
import { Link } from 'react-router'
import { useSumFigure, useWriteSums } from '~/shared/records/MoneySums'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useSelectedEntity } from '~/shared/companies/useSelectedEntity'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { usedGroups } from '~/shared/nav/arrangedSections'
import { useNavigationSections } from '~/shared/nav/useNavigationSections'
import { buttonVariants } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { writeDay } from '~/shared/ui/days'
import { FigureStrip, type Figure } from '~/shared/ui/FigureStrip'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { toneClasses, type Tone } from '~/shared/ui/tones'
import { useToday } from '~/shared/ui/useToday'
import { alertsOfAll, type OpsAlert } from './alerts'
import { HubLinkCard } from './HubLinkCard'
import { overviewQuery, type Overview } from './overviewData'

const overview = '/ops/dashboard'

/** Operations in the morning: what is urgent, how things stand, and the ways to all of it. */
export function OverviewScreen() {
  const { t } = useTranslation('ops')
  const name = useCurrentWorkspace().currentWorkspace?.name
  const workspaceId = useWorkspaceId()
  const { isAdmin } = useUserRole()
  const query = useQuery(overviewQuery(workspaceId, useToday()))
  return (
    <Page
      title={t('nav:overview', 'Overview')}
      width="page"
      actions={
        isAdmin && (
          <Link
            to="/settings/audit?category=operations"
            className={classes(
              'flex h-8 items-center gap-1.5 rounded-md px-3 text-sm font-medium',
              buttonVariants.secondary,
            )}
          >
            <History size={16} aria-hidden />
            {t('activity', 'Activity')}
          </Link>
        )
      }
    >
      <p className="-mt-2 mb-5 text-sm text-muted-foreground">
        {name
          ? t('aboutNamed', '{{name}} — Manage your business operations', { name })
          : t('about', 'Manage your business operations')}
      </p>
      <section aria-label={t('alerts.title', 'Urgent')} className="rounded-lg border bg-card">
        <QueryView query={query} size="panel" errorTitle={t('alerts.failed', 'What is urgent could not be counted')}>
          {(metrics) => <Alerts alerts={alertsOfAll(metrics)} />}
        </QueryView>
      </section>
      <Figures overview={query.data} hasFailed={query.isError} />
      {/* Its place is kept while it is on its way. */}
      <div className="min-h-20">
        <FeatureParts place="operations help" recordId={workspaceId} isQuiet />
      </div>
      <Ways />
    </Page>
  )
}

const marks: Record<string, { icon: LucideIcon; tone: Tone }> = {
  'bills-overdue': { icon: Receipt, tone: 'red' },
  'invoices-overdue': { icon: ReceiptText, tone: 'red' },
  unreconciled: { icon: Landmark, tone: 'amber' },
  'pending-payroll': { icon: Wallet, tone: 'amber' },
  'pending-onboarding': { icon: UserRoundPlus, tone: 'blue' },
}

function Alerts({ alerts }: { alerts: OpsAlert[] }) {
  const { t, i18n } = useTranslation('ops')
  const writeSums = useWriteSums()
  const { entities, setSelectedEntityId } = useSelectedEntity()
  const nameOf = ({ companyId }: OpsAlert) =>
    entities.length > 1 && entities.find(({ id }) => id === companyId)?.entity_name
  const words = ({ value = {}, count = 0 }: OpsAlert) => {
    const { amount, others } = writeSums(value)
    const amounts = new Intl.ListFormat(i18n.language, { type: 'conjunction' }).format([amount, ...others])
    return { amount: amounts, number: count.toLocaleString(i18n.language) }
  }
  if (alerts.length === 0) {
    return (
      <p className="flex items-center gap-2.5 px-4 py-4 text-sm">
        <CircleCheck size={18} aria-hidden className="text-green-text" />
        {t('allClear', 'All clear')}
      </p>
    )
  }
  return (
    <ul className="divide-y">
      {alerts.map((alert) => {
        const { icon: Icon, tone } = marks[alert.id] ?? { icon: Receipt, tone: 'neutral' }
        return (
          <li key={`${alert.id} ${alert.companyId}`}>
            <Link
              to={alert.link}
              onClick={() => alert.companyId && setSelectedEntityId(alert.companyId)}
              className="ring-inset-focus flex items-center gap-3 rounded-lg px-4 py-3 text-sm hover:bg-hover"
            >
              <span className={classes('grid size-9 shrink-0 place-items-center rounded-md', toneClasses[tone].soft)}>
                <Icon size={18} aria-hidden />
              </span>
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">{t(alert.title.key, alert.title.english)}</span>
                <span className="block text-muted-foreground">
                  {[t(alert.description.key, alert.description.english, words(alert)), nameOf(alert)]
                    .filter(Boolean)
                    .join(' · ')}
                </span>
              </span>
              <ChevronRight size={16} aria-hidden className="shrink-0 text-muted-foreground rtl:-scale-x-100" />
            </Link>
          </li>
        )
      })}
    </ul>
  )
}

function Figures({ overview: found, hasFailed }: { overview: Overview | undefined; hasFailed: boolean }) {
  const { t, i18n } = useTranslation('ops')
  const sumFigure = useSumFigure()
  const { isAppEnabled } = useModuleAccess()
  if (!found || hasFailed) return <div className="h-6" />
  const count = (label: string, value: number | undefined): Figure | false =>
    value !== undefined && { label, value: value.toLocaleString(i18n.language) }
  const payDay = found.nextPayDay ? writeDay(found.nextPayDay, i18n.language) : ''
  const figures = [
    found.billsOpen && sumFigure(t('figures.toPay', 'To pay'), found.billsOpen),
    found.invoicesOpen && sumFigure(t('figures.toReceive', 'To receive'), found.invoicesOpen),
    found.nextPayDay &&
      (Object.values(found.nextPay ?? {}).some((amount) => amount > 0)
        ? sumFigure(t('figures.nextPay', 'Net pay on {{day}}', { day: payDay }), found.nextPay ?? {})
        : { label: t('figures.nextPayDay', 'Next pay day'), value: payDay }),
    found.paidToPeople && sumFigure(t('figures.paid', 'Pay this year'), found.paidToPeople),
    isAppEnabled('hr') && count(t('figures.people', 'People'), found.people),
    isAppEnabled('sign') && count(t('figures.signatures', 'Out for signature'), found.signatures),
  ].filter((figure) => typeof figure === 'object' && figure !== null)
  if (figures.length === 0) return <div className="h-6" />
  return (
    <div className="mt-5">
      <FigureStrip figures={figures} />
    </div>
  )
}

const tones: Record<string, Tone> = { 'nav:money': 'green', 'nav:stock': 'amber', 'nav:people': 'purple' }

/** The pages of the section that the person may open, by their groups. */
function Ways() {
  const { t } = useTranslation('ops')
  const { sections } = useNavigationSections()
  const section = sections.find(({ id }) => id === 'operations')
  const groups = section ? usedGroups(section) : []
  return (
    <nav aria-label={t('ways', 'Pages of Operations')} className="mt-4 grid gap-6">
      {groups.map(({ id, title, items }) => {
        const pages = items.filter(({ href }) => href !== overview)
        return (
          pages.length > 0 && (
            <section key={id}>
              {title && <h2 className="mb-2 text-sm font-semibold">{t(title.key, title.english)}</h2>}
              <ul className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
                {pages.map((entry) => (
                  <li key={entry.href}>
                    <HubLinkCard entry={entry} tone={tones[title?.key ?? ''] ?? 'blue'} />
                  </li>
                ))}
              </ul>
            </section>
          )
        )
      })}
    </nav>
  )
}
