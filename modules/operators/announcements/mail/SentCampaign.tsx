/*
 * Shows what became of one campaign: its progress, figures, recipients, content and main facts,
 * with buttons to pause or continue it. Nearly all of it is drawn from the campaign passed in;
 * just the recipients and the workspace names are queried here. The status decides which buttons
 * appear, and both act through the `actions` of the caller, whose `queued` count is live during a
 * launch. The queueing bar is exported because the launch section shows it too.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { workspaceNamesQuery } from '~/modules/operators/services/findWorkspaces'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { isId } from '~/packages/core/isId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { StateBadge } from '~/shared/records/states'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { Page } from '~/shared/ui/Page'
import { Progress } from '~/shared/ui/Progress'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { writeMoment } from '~/shared/ui/times'
import { campaignList, campaignStates, canContinue, type PlatformCampaign } from './platformCampaigns'
import type { usePlatformCampaignActions } from './usePlatformCampaigns'

/**
 * Fetched when first drawn, so the rest of the page need not wait for it; the `Suspense` around it
 * shows a skeleton until then.
 */
const SentMail = lazyPart(() => import('./SentMail').then((file) => file.SentMail))

type Props = { campaign: PlatformCampaign; actions: ReturnType<typeof usePlatformCampaignActions> }

/** What became of a mail that left, or is on its way: its figures, who got it, and then what it said. */
export function SentCampaign({ campaign, actions: { launch, pause, queued } }: Props) {
  const { t } = useTranslation('admin')
  const { status, stored, subject, name, html_content } = campaign
  // An unknown state is undefined and becomes '', which is not in the list, so it offers no pause.
  // A queued campaign whose queue is still incomplete gets both buttons, a fully queued one only
  // Pause, and a paused one only Continue.
  const isOnItsWay = ['queued', 'scheduled', 'sending'].includes(status ?? '')
  // The bar shows during a launch, and also for a campaign whose queueing stopped halfway. One
  // that was paused after everybody was queued can continue but has no bar. Outside a launch
  // `queued` is undefined, and the stored count takes its place.
  return (
    <Page
      title={name || subject}
      path={<BackToList href={campaignList} />}
      beside={<StateBadge states={campaignStates} state={status} stored={stored} />}
      ground="sheet"
      width="page"
      actions={
        <>
          {isOnItsWay && (
            <Button loading={pause.isPending} onClick={() => pause.mutate(campaign.id)}>
              {t('campaigns.pause', 'Pause')}
            </Button>
          )}
          {canContinue(campaign) && (
            <Button variant="primary" loading={launch.isPending} onClick={() => launch.mutate({ campaign })}>
              {t('campaigns.continue', 'Continue')}
            </Button>
          )}
        </>
      }
    >
      <div className="grid grid-cols-1 items-start gap-8 pt-2 lg:grid-cols-[minmax(0,1fr)_18rem]">
        <div className="grid grid-cols-1 gap-8">
          {(launch.isPending || (canContinue(campaign) && !campaign.is_queued)) && (
            <Queueing campaign={campaign} queued={queued ?? campaign.queued_count} />
          )}
          <Figures campaign={campaign} />
          <Recipients campaign={campaign} />
          <section aria-label={t('campaigns.message', 'Message')} className="rounded-lg border p-4">
            <h2 className="mb-3 text-base font-semibold">{subject}</h2>
            <Suspense fallback={<Skeleton rows={6} />}>
              <SentMail html={html_content} />
            </Suspense>
          </section>
        </div>
        <Details campaign={campaign} />
      </div>
    </Page>
  )
}

/**
 * Shows how far queueing has come. The total is 0 as long as it is not known, and then only the
 * number queued so far is written and the bar gets no value, which also avoids dividing by 0. With
 * 250 of 1000 queued the bar stands at 0.25.
 */
export function Queueing({ campaign, queued }: { campaign: PlatformCampaign; queued: number }) {
  const { t, i18n } = useTranslation('admin')
  const write = (number: number) => number.toLocaleString(i18n.language)
  const { recipient_count: total } = campaign
  return (
    <div className="grid gap-2">
      <p className="tnum text-sm">
        {total > 0
          ? t('campaigns.queuedOf', '{{queued}} of {{total}} queued', { queued: write(queued), total: write(total) })
          : t('campaigns.queuedSoFar', '{{queued}} queued', { queued: write(queued) })}
      </p>
      <Progress
        label={t('campaigns.queueing', 'Recipients are being queued')}
        value={total ? queued / total : undefined}
      />
    </div>
  )
}

function Figures({ campaign }: { campaign: PlatformCampaign }) {
  const { t, i18n } = useTranslation('admin')
  const { sent_count: sent, open_count, click_count, bounce_count, unsubscribe_count } = campaign
  const write = (number: number) => number.toLocaleString(i18n.language)
  // Shares are taken of the mails sent, not of all recipients: 37 opened of 300 sent gives 12.3%.
  // Before anything is sent there is nothing to divide by, so a dash stands instead.
  const share = (part: number) =>
    sent > 0 ? (part / sent).toLocaleString(i18n.language, { style: 'percent', maximumFractionDigits: 1 }) : '—'
  // Opened and clicked show a share with the plain count beside it, the others just the count. The
  // labels are also the React keys below, so they must differ from each other in every language.
  const figures = [
    { label: t('campaigns.opened', 'Opened'), value: share(open_count), note: write(open_count) },
    { label: t('campaigns.clicked', 'Clicked'), value: share(click_count), note: write(click_count) },
    { label: t('campaigns.sent', 'Sent'), value: write(sent) },
    { label: t('campaigns.returned', 'Returned'), value: write(bounce_count) },
    { label: t('campaigns.unsubscribed', 'Unsubscribed'), value: write(unsubscribe_count) },
  ]
  return (
    <dl className="grid grid-cols-2 gap-x-6 gap-y-4 sm:grid-cols-5">
      {figures.map(({ label, value, note }) => (
        <div key={label}>
          <dt className="text-xs text-muted-foreground">{label}</dt>
          <dd className="tnum flex items-baseline gap-2">
            <span className="heading text-2xl">{value}</span>
            {note && <span className="text-xs text-muted-foreground">{note}</span>}
          </dd>
        </div>
      ))}
    </dl>
  )
}

/**
 * How many people are fetched at first, and how many at most once the whole list is asked for.
 * With 2000 recipients the button offers 500; with 12 or fewer there is no button.
 */
const few = 12
const many = 500

/**
 * The latest clicks come first, then the latest opens. Postgres puts nulls first when descending,
 * so without `nullsFirst: false` those who did nothing would fill the short list. The id settles
 * ties, which keeps the cut at `most` steady between fetches. `most` is part of the key, so the
 * short and the long list are cached apart.
 */
const recipientsQuery = (id: string, most: number) =>
  backendQuery(['platform-campaigns', 'people', id, most], () =>
    backendClient
      .from('platform_campaign_recipients')
      .select('id, email, full_name, status, failure, opened_at, clicked_at, unsubscribed_at')
      .eq('campaign_id', id)
      .order('clicked_at', { ascending: false, nullsFirst: false })
      .order('opened_at', { ascending: false, nullsFirst: false })
      .order('id')
      .limit(most),
  )

/** Those that our own queue wrote to. The mail platform keeps its own list, and its campaigns may have ids of any form. */
function Recipients({ campaign: { id, recipient_count, status } }: { campaign: PlatformCampaign }) {
  const { t, i18n } = useTranslation('admin')
  const [isWhole, setWhole] = useState(false)
  // Only ids of the form our own tables use can be looked up there; for others the query stays off
  // and the section is left out.
  const isOurs = isId(id)
  // The short list stays on screen while the long one loads, because the previous data serves as
  // placeholder. The list is fetched again every ten seconds while mails are queued or sending,
  // and no longer once the status changes.
  const query = useQuery({
    ...recipientsQuery(id, isWhole ? many : few),
    enabled: isOurs,
    placeholderData: keepPreviousData,
    refetchInterval: status === 'queued' || status === 'sending' ? 10_000 : false,
  })
  // Words for people with no deed of their own yet. 'sent' can read "Not opened yet" because
  // `deedOf` looks here only after it has found no opening.
  const words: Record<string, string> = {
    waiting: t('campaigns.person.waiting', 'Waiting'),
    left_out: t('campaigns.unsubscribed', 'Unsubscribed'),
    bounced: t('campaigns.returned', 'Returned'),
    failed: t('campaigns.ended.failed', 'Failed'),
    sent: t('campaigns.person.sent', 'Not opened yet'),
  }
  // Picks the one deed to show, the weightiest first: leaving outranks a click, and a click
  // outranks an opening. Somebody who opened at 9:00 and clicked at 9:05 is shown as "Clicked" at
  // 9:05.
  const deedOf = (one: { status: string } & Record<'opened_at' | 'clicked_at' | 'unsubscribed_at', string | null>) => {
    if (one.unsubscribed_at) return { what: words.left_out, at: one.unsubscribed_at }
    if (one.clicked_at) return { what: t('campaigns.clicked', 'Clicked'), at: one.clicked_at }
    if (one.opened_at) return { what: t('campaigns.opened', 'Opened'), at: one.opened_at }
    // A status without a word here is shown as it is stored, and no time goes with it.
    return { what: words[one.status] ?? one.status, at: null }
  }
  // This return has to stay below the hooks, which must run in the same order on every render.
  // While loading or after an error the length is undefined, not 0, so `QueryView` still gets to
  // show those states.
  if (!isOurs || query.data?.length === 0) return null
  // The skeleton has one row more than the people expected in the short list: 4 for 3 recipients,
  // 13 for 2000.
  return (
    <section aria-label={t('campaigns.recipients', 'Recipients')}>
      <h2 className="mb-2 text-base font-semibold">{t('campaigns.recipients', 'Recipients')}</h2>
      <QueryView query={query} size="panel" skeleton={<Skeleton rows={Math.min(recipient_count, few) + 1} />}>
        {(people) => (
          <>
            <DataTable
              label={t('campaigns.recipients', 'Recipients')}
              rows={people}
              nameOf={({ full_name, email }) => full_name || email}
              columns={[
                {
                  id: 'name',
                  label: t('userManagement.name', 'Name'),
                  width: 150,
                  cell: ({ full_name, email }) => full_name || email,
                },
                {
                  id: 'email',
                  label: t('campaigns.address', 'Address'),
                  width: 200,
                  grow: 1.6,
                  cell: ({ email }) => <span className="text-muted-foreground">{email}</span>,
                },
                {
                  id: 'deed',
                  label: t('campaigns.person.deed', 'What they did'),
                  width: 140,
                  stays: true,
                  // The reason of a failure appears as the tooltip; null becomes undefined so that
                  // no `title` is set.
                  cell: (one) => <span title={one.failure ?? undefined}>{deedOf(one).what}</span>,
                },
                {
                  id: 'at',
                  label: t('campaigns.person.when', 'When'),
                  width: 130,
                  isEnd: true,
                  cell: (one) => {
                    const { at } = deedOf(one)
                    return at && <span className="text-muted-foreground">{writeMoment(at, i18n.language)}</span>
                  },
                },
              ]}
              listRow={(one) => ({
                title: one.full_name || one.email,
                detail: one.email,
                badge: deedOf(one).what,
              })}
            />
            {!isWhole && recipient_count > few && (
              <Button variant="ghost" size="sm" onClick={() => setWhole(true)}>
                {t('campaigns.person.all', 'Show {{count}}', { count: Math.min(recipient_count, many) })}
              </Button>
            )}
          </>
        )}
      </QueryView>
    </section>
  )
}

/** Who wrote, what about, for whom and when. */
function Details({ campaign }: { campaign: PlatformCampaign }) {
  const { t, i18n } = useTranslation('admin')
  const { target_workspace_ids: ids, target_locales: locales, scheduled_at, left_at, created_at, audience } = campaign
  // The names are an empty list until they arrive. Joined, that gives '', and `fact` leaves the
  // row out.
  const { data: names = [] } = useQuery(workspaceNamesQuery(ids))
  // Draws one row, or nothing when the value is null, undefined or ''. `bdi` keeps a text of the
  // other writing direction from disturbing what surrounds it.
  const fact = (label: string, value: string | null | undefined) =>
    value ? <Property isKey label={label} value={value} show={(text) => <bdi>{text}</bdi>} /> : null
  const moment = (value: string | null) => value && writeMoment(value, i18n.language)
  // A scheduled campaign shows when it will go out. The others show when they began to leave, or
  // failing that the planned time, or failing that the time of creation.
  return (
    <aside className="lg:border-s lg:ps-6">
      <PropertyList>
        {fact(t('campaigns.from', 'Sender'), campaign.from_name || 'Zorvex')}
        {fact(t('campaigns.replyTo', 'Replies go to'), campaign.reply_to)}
        {fact(t('campaigns.subject', 'Subject'), campaign.subject)}
        {fact(
          t('campaigns.for', 'For'),
          audience === 'admins'
            ? t('campaigns.admins', 'Owners and administrators')
            : t('campaigns.everyone', 'Everybody with an account'),
        )}
        {fact(t('announcements.languages', 'Languages'), locales.join(', '))}
        {fact(t('campaigns.onlyIn', 'Only in these workspaces'), names.map(({ name }) => name).join(', '))}
        {campaign.status === 'scheduled'
          ? fact(t('campaigns.leaves', 'Goes out'), moment(scheduled_at))
          : fact(t('campaigns.left', 'Went out'), moment(left_at ?? scheduled_at ?? created_at))}
      </PropertyList>
    </aside>
  )
}
