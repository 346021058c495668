/*
 * Draws one network of an ad program as a list item, along with the column headings above such
 * items. The row works out its badge, daily cost, problem texts and buttons from the stored
 * platform row and the campaigns its parent passes in. While the network is publishing, a progress
 * bar takes the place of the campaign list; otherwise an editor can open a dialog that moves the
 * network to another ad account. Publishing and moving both go out through mutations whose outcome
 * is not kept here, so the row shows a new state once its parent passes new data.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { ArrowLeftRight, CircleAlert, ExternalLink, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { Link } from 'react-router'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { hasRefusedAds } from '~/packages/core/marketing/programs/programStatus'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Progress } from '~/shared/ui/Progress'
import { Select } from '~/shared/ui/Select'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { classes } from '~/shared/ui/classes'
import { useIsMobile } from '~/shared/ui/useMatchMedia'
import { adAddress, adPlatformNames, adPlatformOf, formatAdMoney } from '~/modules/marketing/ads/ads'
import { adAccountsQuery } from '~/modules/marketing/ads/adsData'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { costADay } from './costADay'
import { getPlatformConsoleUrl, isPlanned, platformStates } from './programs'
import { stepsOf, type Program, type ProgramCampaign, type ProgramPlatform } from './programsData'
import { useChangeProgramPlatformAccount, useProgramAct } from './useProgramChanges'

/**
 * The parent has already narrowed these to one network. `currency` is the one of the program's
 * budget and serves where no campaign brings its own.
 */
type Props = {
  program: Program
  currency: string
  platform: ProgramPlatform
  /**
   * An entry may hold no campaign, so each use below checks for one before reading its cost, name
   * or currency.
   */
  campaigns: ProgramCampaign[]
  /** Of the last seven days. */
  result?: { clicks: number; spend: number }
}

/**
 * Shared by the headings and the rows, so that both keep the same five tracks from the `md` width
 * up. The headings fill four of them and leave the last, 14rem wide, empty above the buttons. A
 * change to the tracks has to fit both.
 */
const columns = 'md:grid md:grid-cols-[minmax(0,2fr)_9rem_8rem_minmax(0,1fr)_14rem] md:items-center md:gap-4'

/** What stands in the rows below. */
export function PlatformHeads() {
  const { t } = useTranslation('adPrograms')
  return (
    <div aria-hidden className={classes(columns, 'py-2 text-xs font-medium text-muted-foreground max-md:hidden')}>
      <span>{t('heads.network', 'Network')}</span>
      <span>{t('heads.state', 'Status')}</span>
      <span className="text-end">{t('heads.daily', 'Budget a day')}</span>
      <span className="text-end">{t('week', 'The last seven days')}</span>
    </div>
  )
}

/** One network of a program: how it stands, what it has, and what can be done where it failed. */
export function PlatformRow({ program, currency, platform: row, campaigns, result }: Props) {
  const { t } = useTranslation('adPrograms')
  const { number } = useNumber()
  const { isAdEditor } = useAdPermissions()
  // Takes an action and, for publishing, a list of networks. The button below names just this one,
  // so a retry here does not ask for the others to be published.
  const act = useProgramAct(program.id)
  // The dialog is mounted only while this is true. Closing it throws its choice away, and the next
  // opening starts again from the present account.
  const [isMoving, setMoving] = useState(false)
  const platform = adPlatformOf(row.platform)
  const network = adPlatformNames[platform]
  // A status without an entry in `platformStates` borrows the label and tone of a draft. The badge
  // still receives the raw status beside them.
  const state = platformStates[row.status as keyof typeof platformStates] ?? platformStates.draft
  // A hook, so it runs on each render, even when the row has no error. An empty result leaves the
  // red alert out.
  const problem = useStoredRefusal(row.last_error)
  // While true, the steps are shown instead of the campaigns, and the account menu is hidden so
  // that the account cannot be changed from here halfway through.
  const isPublishing = row.status === 'publishing'
  // Nothing is built from a phone.
  const isMobile = useIsMobile()
  // A failed or broken network can be built again even if it already has campaigns. A planned one
  // gets the button only while it has none: planned with no campaigns shows it, planned with one
  // campaign does not. Of these cases only `failed` reads as trying again; the rest read as
  // publishing.
  const wantsBuilding = row.status === 'failed' || row.status === 'error' || (isPlanned(row) && campaigns.length === 0)
  // Entries without a campaign count as 0, so costs of 10 and 5.5 beside an empty entry give 15.5.
  // Nothing is converted, which means the campaigns of one network have to share a currency. The
  // sum is shown in the currency of the first entry, or in the program's if that entry is empty,
  // and a sum of 0 becomes a dash.
  const daily = campaigns.reduce((sum, { campaign }) => sum + (campaign ? costADay(campaign) : 0), 0)
  // Without an address the link at the foot of the row is left out.
  const consoleAddress = getPlatformConsoleUrl(platform, row.external_campaign_id, row.account_id)
  return (
    <li aria-label={network} className="py-4 text-sm">
      <div
        className={classes(columns, 'max-md:flex max-md:flex-wrap max-md:items-center max-md:gap-x-3 max-md:gap-y-2')}
      >
        <span className="min-w-0 flex-1 basis-40">
          <span className="block font-medium">{network}</span>
          <span className="block truncate text-xs text-muted-foreground">{row.account_name ?? row.account_id}</span>
        </span>
        <span>
          <StatusBadge status={row.status} label={t(state.label.key, state.label.english)} variant={state.tone} />
        </span>
        <span className="tnum text-end max-md:hidden">
          {daily > 0 ? formatAdMoney(daily, { currency: campaigns[0]?.campaign?.currency ?? currency }) : '—'}
        </span>
        <span className="tnum text-end max-md:hidden">
          {result
            ? t('resultOfWeek', '{{clicks}} clicks for {{spend}}', {
                clicks: number(result.clicks),
                spend: formatAdMoney(result.spend, { currency }),
              })
            : '—'}
        </span>
        <span className="flex items-center justify-end gap-2">
          {isAdEditor && !isMobile && wantsBuilding && (
            <Button
              size="sm"
              icon={RotateCw}
              loading={act.isPending}
              onClick={() => act.mutateAsync({ action: 'publish', platforms: [platform] })}
            >
              {row.status === 'failed'
                ? t('tryAgain', 'Try {{network}} again', { network })
                : t('publishOne', 'Publish at {{network}}', { network })}
            </Button>
          )}
          {isAdEditor && !isMobile && !isPublishing && (
            <MoreMenu
              name={network}
              entries={[
                {
                  label: t('changeAccount', 'Change ad account'),
                  icon: ArrowLeftRight,
                  // Only opens the dialog. The account changes when the choice is confirmed there.
                  onSelect: () => setMoving(true),
                },
              ]}
            />
          )}
        </span>
      </div>
      {isPublishing && <Steps platform={row} />}
      {problem && (
        <p role="alert" className="mt-2 flex items-start gap-1.5 text-red-text">
          <CircleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
          {problem}
        </p>
      )}
      {hasRefusedAds(row) && (
        <p role="alert" className="mt-2 flex items-start gap-1.5 text-orange-text">
          <CircleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
          {t('refusedAds', '{{network}} has disapproved ads of this program. It says why in its own console.', {
            network,
          })}
        </p>
      )}
      {row.status === 'not_eligible' && !hasRefusedAds(row) && (
        <p role="alert" className="mt-2 flex items-start gap-1.5 text-orange-text">
          <CircleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
          {t('notShown', '{{network}} does not show these ads at the moment. It says why in its own console.', {
            network,
          })}
        </p>
      )}
      {row.left_out.length > 0 && (
        <p className="mt-2 text-muted-foreground">
          {t('leftOut', 'Not known at {{network}}, and left out: {{names}}', {
            network,
            names: row.left_out.join(comma()),
          })}
        </p>
      )}
      {campaigns.length > 0 && !isPublishing && (
        <ul className="mt-2 grid gap-1 pointer-coarse:gap-5">
          {campaigns.map(
            ({ campaign }) =>
              campaign && (
                <li key={campaign.id} className="flex items-center gap-3">
                  <Link
                    to={adAddress(campaign.id)}
                    className="touch-target relative min-w-0 flex-1 [--touch-height:2rem] overflow-x-clip text-ellipsis whitespace-nowrap text-primary-text hover:underline"
                  >
                    {campaign.name}
                  </Link>
                  <span className="tnum shrink-0 text-muted-foreground">
                    {t('perDay', '{{amount}} a day', {
                      amount: formatAdMoney(costADay(campaign), { currency: campaign.currency }),
                    })}
                  </span>
                </li>
              ),
          )}
        </ul>
      )}
      {consoleAddress && (
        <a
          href={consoleAddress}
          target="_blank"
          rel="noreferrer"
          className="mt-2 inline-flex items-center gap-1.5 font-medium text-primary-text pointer-coarse:mt-4"
        >
          {t('openThere', 'Open at {{network}}', { network })}
          <ExternalLink size={14} aria-hidden />
        </a>
      )}
      {isMoving && <MoveDialog {...{ program, currency, platform: row }} onClose={() => setMoving(false)} />}
    </li>
  )
}

/** How far a network is, and what is being made there. */
function Steps({ platform }: { platform: ProgramPlatform }) {
  const { t } = useTranslation('adPrograms')
  // Derived from the platform row on each render, so the bar moves when a fresh row arrives and
  // needs no state of its own.
  const steps = stepsOf(platform)
  const done = steps.filter((one) => one.done).length
  // The first step that is not done, in the order of the list, is taken as the one being made now.
  // There is none when the list is empty or when each step is done, and the text then says that
  // the network waits.
  const next = steps.find((one) => !one.done)
  // A kind that is not listed here is shown under its raw name.
  const kinds: Record<string, string> = {
    campaign: t('steps.campaign', 'Campaign'),
    group: t('steps.group', 'Group'),
    ad: t('steps.ad', 'Ad'),
  }
  // The bar takes a fraction: 3 of 8 steps give 0.375. An empty list is caught first, because 0 /
  // 0 would be NaN.
  return (
    <div className="mt-3">
      <Progress value={steps.length > 0 ? done / steps.length : 0} label={t('steps.progress', 'Progress')} />
      <p className="mt-1.5 text-xs text-muted-foreground">
        {next
          ? t('steps.now', '{{done}} of {{all}} · {{kind}} “{{name}}”', {
              done,
              all: steps.length,
              kind: kinds[next.kind] ?? next.kind,
              name: next.name,
            })
          : t('steps.waiting', 'Waits for its turn')}
      </p>
    </div>
  )
}

/**
 * Follows the row's own props, so a change to their types reaches the dialog too.
 */
type MoveProps = Omit<Props, 'campaigns' | 'result'> & { onClose: () => void }

/** Chooses another ad account. What runs at the present one is paused first. */
function MoveDialog({ program, currency, platform, onClose }: MoveProps) {
  const { t } = useTranslation('adPrograms')
  // Until the accounts arrive the list is empty. No account can be found in it then, and the
  // button stays disabled.
  const { data: accounts = [] } = useQuery(adAccountsQuery(useWorkspaceId()))
  // Accounts of other networks are left out. Those in another currency than the program's stay
  // visible below but cannot be selected, since its budget is an amount in that one currency.
  const own = accounts.filter((one) => one.platform === platform.platform)
  // Starts at the present account, so nothing can be sent before another one is picked. A network
  // without an account starts with an empty choice.
  const [chosen, setChosen] = useState(platform.account_id ?? '')
  const move = useChangeProgramPlatformAccount()
  const network = adPlatformNames[adPlatformOf(platform.platform)]
  // Undefined while the choice is not among the loaded accounts. Confirming needs both a known
  // account and a different one: with A in place, A stays disabled and B, once found, is allowed.
  const account = own.find((one) => one.account_id === chosen)
  return (
    <Dialog
      title={t('changeAccount', 'Change ad account')}
      text={
        platform.external_campaign_id
          ? t('moveText', 'What runs at {{network}} is paused first, and stays in Ads. Then you publish again.', {
              network,
            })
          : undefined
      }
      onClose={onClose}
      action={{
        label: t('change', 'Change'),
        disabled: !account || chosen === platform.account_id,
        loading: move.isPending,
        // The dialog closes only on success. After a failure it stays open with the choice intact,
        // so the same change can be sent again. An account without a name is sent as null rather
        // than undefined.
        onClick: () =>
          move.mutate(
            { id: platform.id, programId: program.id, accountId: chosen, accountName: account?.account_name ?? null },
            { onSuccess: onClose },
          ),
      }}
    >
      <Select
        label={t('budget.account', 'Account at {{network}}', { network })}
        value={chosen}
        onChange={setChosen}
        options={own.map((one) => ({
          value: one.account_id,
          label: `${one.account_name ?? one.account_id} · ${one.currency}`,
          disabled: one.currency !== currency,
        }))}
      />
    </Dialog>
  )
}
