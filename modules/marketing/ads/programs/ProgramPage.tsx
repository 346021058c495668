/*
 * Shows the state of one ad program: its actions, a notice while it publishes, the figures of the
 * week, a row for each network in use and the history. The platform rows come from the caller,
 * while campaigns and weekly figures are queried here and matched to the rows by platform id.
 * Buttons follow from two sources, the status of the platform rows and the status of the
 * campaigns. One publishing network is enough to withdraw editing, deleting and starting for the
 * whole program.
 */
import { useQuery } from '@tanstack/react-query'
import { CirclePause, Eye, MousePointerClick, Pencil, Percent, Play, RefreshCw, Trash2, Wallet } from 'lucide-react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { AdProgramSpec } from '~/packages/core/marketing/programs/adProgramSpec'
import { isStuck, rollupProgramStatus } from '~/packages/core/marketing/programs/programStatus'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { useNow } from '~/shared/ui/useNow'
import { formatAdMoney } from '~/modules/marketing/ads/ads'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'
import { PanelErrorBoundary } from '~/modules/marketing/ads/PanelErrorBoundary'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { costADay } from './costADay'
import { PlatformHeads, PlatformRow } from './PlatformRow'
import { ProgramEvents } from './ProgramEvents'
import { ProgramMetricTile } from './ProgramMetricTile'
import { programAddress, programsAddress, programStates } from './programs'
import {
  programCampaignsQuery,
  useProgramWeekPerformance,
  type Program,
  type ProgramCampaign,
  type ProgramPlatform,
} from './programsData'
import { useDeleteProgram, useProgramAct, useProgramActions } from './useProgramChanges'

type Props = { program: Program; name: string; spec: AdProgramSpec; platforms: ProgramPlatform[] }

/** How a program stands at each of its networks, and what happened with it. */
export function ProgramPage({ program, name, spec, platforms }: Props) {
  const { t } = useTranslation('adPrograms')
  // Empty until loaded. Rows then show no campaigns, and neither Pause nor Start appears.
  const { data: campaigns = [] } = useQuery(programCampaignsQuery(program.id))
  // The panel of the week calls the same hook with the same arguments, so its totals and the
  // results in the rows have one source. Until it answers, each row shows a dash.
  const { data: week } = useProgramWeekPerformance(platforms, program.id)
  // Skipped networks get no row. The full list still goes to the status, the actions and the
  // weekly figures.
  const used = platforms.filter(({ status }) => status !== 'skipped')
  const status = rollupProgramStatus(platforms)
  // A draft program with no campaigns shows its badge. With two campaigns and the same status the
  // badge is left out, and the rows speak for themselves.
  const { label, tone } = programStates[status]
  // Where networks differ one word would be wrong for some of them.
  const isOneWord = status !== 'draft' || campaigns.length === 0
  return (
    <AdsPage
      scrolls
      title={name}
      back={{ href: programsAddress, label: t('toPrograms', 'Go to the programs') }}
      beside={isOneWord && <StatusBadge status={status} label={t(label.key, label.english)} variant={tone} />}
      action={<Actions {...{ program, name, platforms, campaigns }} />}
    >
      <div className="max-w-page pt-2">
        <Publishing program={program} platforms={used} />
        <PanelErrorBoundary name={t('week', 'The last seven days')}>
          <Week program={program} platforms={platforms} currency={spec.budget.currency} />
        </PanelErrorBoundary>
        {used.length > 0 && <PlatformHeads />}
        <ul className="divide-y border-y">
          {used.map((platform) => (
            <PlatformRow
              key={platform.id}
              {...{ program, platform }}
              currency={spec.budget.currency}
              result={week?.ofPlatforms[platform.id]}
              campaigns={campaigns.filter((one) => one.platform_id === platform.id)}
            />
          ))}
        </ul>
        {used.length === 0 && (
          <p className="py-4 text-sm text-muted-foreground">{t('noNetworks', 'No network is chosen yet')}</p>
        )}
        <PanelErrorBoundary name={t('events.title', 'What happened')}>
          <ProgramEvents programId={program.id} />
        </PanelErrorBoundary>
      </div>
    </AdsPage>
  )
}

/**
 * The campaigns are handed down rather than queried again, so buttons and rows rest on the same
 * list.
 */
type ActionsProps = Pick<Props, 'program' | 'name' | 'platforms'> & { campaigns: ProgramCampaign[] }

/** Starting says what a day costs from then on. */
function Actions({ program, name, platforms, campaigns }: ActionsProps) {
  const { t } = useTranslation('adPrograms')
  const navigate = useNavigate()
  const { isAdEditor } = useAdPermissions()
  const act = useProgramAct(program.id)
  const { syncProgramStatus } = useProgramActions(program.id)
  const remove = useDeleteProgram()
  // Stands below the hooks because React needs them called in the same order on each render.
  if (!isAdEditor) return null
  // Pause does not look at this, so running campaigns can still be paused while another network is
  // being built.
  const isPublishing = platforms.some(({ status }) => status === 'publishing')
  // One network with an id of its own at the platform is enough. It adds Sync to the menu and
  // makes Edit open the review step instead of the first one about the brand.
  const isBuilt = platforms.some((one) => one.external_campaign_id)
  // Picks campaigns by status and drops entries that hold none, which also lets the sums below
  // read them without a check.
  const among = (status: string) => campaigns.flatMap(({ campaign }) => (campaign?.status === status ? [campaign] : []))
  // Both lists can be filled at once, and Pause and Start then stand side by side.
  const [waiting, running] = [among('paused'), among('active')]
  // Adds the paused campaigns only. With 10 and 5 paused beside 20 already active, the button says
  // 15.
  const daily = waiting.reduce((sum, one) => sum + costADay(one), 0)
  // Whole amounts lose their decimals: 15 is shown without any, 15.5 with two. With nothing paused
  // there is no currency to take, but the button that shows the amount is not drawn then either.
  const amount = formatAdMoney(daily, { currency: waiting[0]?.currency, decimals: Number.isInteger(daily) ? 0 : 2 })
  return (
    <>
      <MoreMenu
        loading={syncProgramStatus.isPending}
        entries={[
          isBuilt && {
            label: t('sync', 'Sync'),
            icon: RefreshCw,
            // Concerns the whole program, so no network is named. The menu shows the wait.
            onSelect: () => syncProgramStatus.mutate(),
          },
          !isPublishing && {
            label: t('delete', 'Delete'),
            icon: Trash2,
            danger: true,
            // The name goes along with the id. The promise is dropped on purpose, as the menu does
            // not wait for it.
            onSelect: () => void remove({ id: program.id, name }),
          },
        ]}
      />
      {!isPublishing && (
        <span className="max-md:hidden">
          <Button icon={Pencil} onClick={() => void navigate(programAddress(program.id, isBuilt ? 'review' : 'brand'))}>
            {t('edit', 'Edit')}
          </Button>
        </span>
      )}
      {running.length > 0 && (
        <Button icon={CirclePause} loading={act.isPending} onClick={() => act.mutateAsync({ action: 'pause' })}>
          {t('pause', 'Pause')}
        </Button>
      )}
      {waiting.length > 0 && !isPublishing && (
        <Button
          variant="primary"
          icon={Play}
          loading={act.isPending}
          onClick={() => act.mutateAsync({ action: 'start' })}
        >
          {t('start', 'Start ads · {{amount}} a day', { amount })}
        </Button>
      )}
    </>
  )
}

/** Who publishes, and the way out once nothing moves any more. */
function Publishing({ program, platforms }: Pick<Props, 'program' | 'platforms'>) {
  const { t } = useTranslation('adPrograms')
  const now = useNow().getTime()
  const { isAdEditor } = useAdPermissions()
  const { resetStuckPublishing: reset } = useProgramActions(program.id)
  const running = platforms.filter(({ status }) => status === 'publishing')
  // Has to come before the check below, since `every` is true for an empty list and would report a
  // standstill where nothing is publishing.
  if (running.length === 0) return null
  // All publishing networks must be stuck. If one of two still moves, the notice keeps saying that
  // publishing goes on, and no reset is offered.
  const hasStopped = running.every((one) => isStuck(one, now))
  return (
    <output className="mb-4 flex flex-wrap items-center gap-3 rounded-lg bg-blue-soft px-4 py-3 text-sm text-blue-text">
      <span className="min-w-0 flex-1">
        {hasStopped
          ? t('stuck', 'Nothing has moved for ten minutes.')
          : t('publishing', '{{name}} is publishing this program. It continues even if you close the page.', {
              name: program.publisher?.display_name ?? t('somebody', 'Somebody'),
            })}
      </span>
      {hasStopped && isAdEditor && (
        <Button size="sm" loading={reset.isPending} onClick={() => reset.mutateAsync()}>
          {t('reset', 'Reset')}
        </Button>
      )}
    </output>
  )
}

type WeekProps = Pick<Props, 'program' | 'platforms'> & { currency: string }

/**
 * The totals across the networks. They are shown in the currency of the program's budget.
 */
function Week({ program, platforms, currency }: WeekProps) {
  const { t, i18n } = useTranslation('adPrograms')
  const { number } = useNumber()
  const { data: week } = useProgramWeekPerformance(platforms, program.id)
  // Figures need at least one network that is live or not eligible, the second because its ads may
  // have run earlier in the week. While they load the panel takes up no room.
  if (!platforms.some(({ status }) => status === 'live' || status === 'not_eligible') || !week) return null
  // The percent style multiplies by 100, while `ctr` is already a percentage. It is therefore
  // divided first: 2.5 becomes 0.025 and is shown as 2.5 percent.
  const percent = new Intl.NumberFormat(i18n.language, { style: 'percent', maximumFractionDigits: 2 })
  return (
    <section className="pb-8">
      <h2 className="heading text-lg">{t('week', 'The last seven days')}</h2>
      <dl className="mt-3 flex flex-wrap gap-3">
        <ProgramMetricTile
          icon={Eye}
          label={t('figures.impressions', 'Impressions')}
          value={number(week.impressions)}
        />
        <ProgramMetricTile icon={MousePointerClick} label={t('figures.clicks', 'Clicks')} value={number(week.clicks)} />
        <ProgramMetricTile
          icon={Wallet}
          label={t('figures.spend', 'Spend')}
          value={formatAdMoney(week.spend, { currency })}
        />
        <ProgramMetricTile icon={Percent} label={t('figures.ctr', 'CTR')} value={percent.format(week.ctr / 100)} />
      </dl>
    </section>
  )
}
