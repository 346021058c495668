/*
 * Draws the frame around ads pages and carries the emergency stop. Without a title the page gets
 * the tabs, the settings button and a menu that can stop all ads; with a title it gets a way back
 * and just its own action. The safety record decides both whether the menu offers the stop and
 * whether the red notice stands above the content. Frame and notice ask for that record with the
 * same query, so they follow the same cached answer. Stopping asks for confirmation first, lifting
 * does not.
 */
import { useQuery } from '@tanstack/react-query'
import { History, OctagonX, Settings } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link, useLocation, useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { BackToList } from '~/shared/ui/BackToList'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Moment } from '~/shared/ui/Moment'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { adAccountsAddress, adList, adRulesAddress } from './ads'
import { adSafetyQuery } from './adsData'
import { useAdStop } from './useAdChanges'
import { useAdPermissions } from './useAdPermissions'
import { waitingRecommendationsQuery } from './recommendations/recommendationsData'

type Props = {
  /** Of a page that is no tab of its own: it leads back to the campaigns. */
  title?: string
  /** Where it leads back to instead. */
  back?: { href: string; label: string }
  /** What belongs to that title. */
  beside?: ReactNode
  /** The one primary button of the page. */
  action?: ReactNode
  /**
   * Puts the children in a scrolling box of their own, with padding. Left out, the children are
   * drawn bare and must do their own scrolling, because the page around them is told not to
   * scroll.
   */
  scrolls?: boolean
  children: ReactNode
}

/** The frame of all pages about ads: their tabs, and the way to stop everything. */
export function AdsPage({ title, back, beside, action, scrolls = false, children }: Props) {
  const { t } = useTranslation('ads')
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { isAdEditor } = useAdPermissions()
  // The notice below runs the same query, so the menu and the notice read one cache entry.
  const { data: safety } = useQuery(adSafetyQuery(useWorkspaceId()))
  const { data: waiting } = useQuery(waitingRecommendationsQuery(useWorkspaceId()))
  // Sends true to stop and false to lift. The notice holds its own instance, so the pending state
  // here belongs to this menu and not to the lift button.
  const stop = useAdStop()
  // Also false while the record is loading, could not be read or has no row. In those cases an
  // editor still finds the stop in the menu.
  const isStopped = Boolean(safety?.[0]?.stopped_at)
  const stopAll = async () => {
    const isSure = await askToConfirm({
      title: t('stopTitle', 'Stop all ads?'),
      text: t('stopText', 'All campaigns are paused at their networks. None can start until somebody lifts the stop.'),
      action: t('stopAll', 'Stop all ads'),
    })
    // A declined question ends here, and nothing is sent.
    if (isSure) stop.mutate(true)
  }
  // Each value is an address: it is compared with the current path to mark the open tab, and it is
  // where a click navigates. The path must match exactly, so a deeper path marks no tab. A count
  // of 0 becomes undefined, so 3 waiting recommendations give a count of 3 and none give no count
  // at all.
  const tabs = [
    { value: adList.href, label: t('campaigns', 'Campaigns') },
    {
      value: `${adList.href}/recommendations`,
      label: t('recommended.title', 'Recommendations'),
      count: waiting?.length || undefined,
    },
    { value: `${adList.href}/programs`, label: t('programs', 'Programs') },
    { value: adRulesAddress, label: t('rules.title', 'Rules') },
    { value: adAccountsAddress, label: t('accounts', 'Accounts') },
  ]
  return (
    <Page
      title={title ?? t('title', 'Ads')}
      path={title && <BackToList {...(back ?? { href: adList.href, label: t('toAds', 'Go to the ads') })} />}
      beside={beside}
      ground="sheet"
      scrolls={false}
      actions={
        title ? (
          action
        ) : (
          <>
            <IconButton
              icon={Settings}
              label={t('settings', 'Ad Settings')}
              onClick={() => void navigate(`${adList.href}/settings`)}
            />
            <MoreMenu
              loading={stop.isPending}
              entries={[
                { label: t('activity', 'Ad Activity'), icon: History, href: `${adList.href}/activity` },
                isAdEditor && !isStopped && 'line',
                isAdEditor &&
                  !isStopped && {
                    label: t('stopAll', 'Stop all ads'),
                    icon: OctagonX,
                    danger: true,
                    onSelect: () => void stopAll(),
                  },
              ]}
            />
            {action}
          </>
        )
      }
    >
      {!title && (
        <Tabs
          isPageWide
          label={t('title', 'Ads')}
          tabs={tabs}
          value={tabs.find(({ value }) => value === pathname)?.value ?? ''}
          onChange={(href) => void navigate(href)}
        />
      )}
      <StopNotice />
      {scrolls ? <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-8 md:px-6">{children}</div> : children}
    </Page>
  )
}

/** Stands above everything until somebody lifts the stop. */
function StopNotice() {
  const { t } = useTranslation('ads')
  const { data: safety } = useQuery(adSafetyQuery(useWorkspaceId()))
  // Lifting hangs on another permission than stopping, which asks for an ad editor. Somebody may
  // therefore see this notice without the button.
  const { canChangeSafetySettings } = useAdPermissions()
  const lift = useAdStop()
  const stop = safety?.[0]
  // Covers three cases at once: the record is still loading, there is no row, or no stop is set.
  // The hooks stand above this return because React needs them called in the same order on every
  // render.
  if (!stop?.stopped_at) return null
  return (
    <output className="flex shrink-0 flex-wrap items-center gap-x-3 gap-y-2 bg-red-soft px-4 py-2 text-sm text-red-text md:px-6">
      <OctagonX size={16} aria-hidden />
      <span className="min-w-0 flex-1">
        {stop.still_running > 0 ? (
          <>
            <strong className="font-medium">
              {t('stillRunning', {
                defaultValue_one: 'No new ads can start, but 1 campaign is still running.',
                defaultValue_other: 'No new ads can start, but {{count}} campaigns are still running.',
                count: stop.still_running,
              })}
            </strong>{' '}
            <Link to={`${adList.href}?status=active`} className="underline">
              {t('seeWhich', 'See which and why')}
            </Link>
            {' ·'}
          </>
        ) : (
          <strong className="font-medium">{t('stopped', 'All ads are stopped.')}</strong>
        )}{' '}
        {stop.stopped_by_name} · <Moment value={stop.stopped_at} />
      </span>
      {canChangeSafetySettings && (
        <Button size="sm" loading={lift.isPending} onClick={() => lift.mutateAsync(false)}>
          {t('lift', 'Lift the stop')}
        </Button>
      )}
    </output>
  )
}
