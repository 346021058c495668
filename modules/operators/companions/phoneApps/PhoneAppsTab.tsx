/*
 * Lets an operator publish bundles to phone apps, deploy a certain bundle, or roll a channel back.
 * `PhoneAppsTab` loads the apps and shows an empty state until there is something to choose from;
 * `PhoneApps` holds the chosen id, and `Bundles` lists what that app has, by channel. Every act
 * takes the same way: a button passes an action and a question to `ask`, and only a confirmed
 * question starts the one shared mutation. After success the bundles of the chosen app and the
 * list of apps are marked stale, so the screen follows.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Smartphone } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { Tag } from '~/shared/ui/Tag'
import { requestFor, tellAction, usualChannel, type OtaAction, type PhoneApp } from './phoneApps'
import { bundlesQuery, phoneAppsQuery } from './phoneAppsData'

/**
 * The app is the chosen one and may be undefined when the chosen id is no longer in the list. Only
 * publishing to all works then; for the other acts `requestFor` throws inside the mutation, which
 * ends as a failed mutation and sends nothing.
 */
function useOtaAction(app: PhoneApp | undefined) {
  const { t } = useTranslation('admin')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: (action: OtaAction) => callFunction('ota-admin', requestFor(action, app)),
    meta: { failureTitle: t('otaUpdates.failed', 'The bundle service could not do this') },
    // The toast comes at once, but the returned promise keeps the mutation pending until the
    // refetches are through. The buttons therefore stay locked until the list shows the new state.
    onSuccess: ({ results }, action) => {
      showToast(tellAction(action, results, t))
      return Promise.all([
        queryClient.invalidateQueries({ queryKey: ['ota-admin-bundles', app?.id] }),
        queryClient.invalidateQueries({ queryKey: ['ota-admin-apps'] }),
      ])
    },
  })
}

/** What phone applications load without a new version in the stores. */
export function PhoneAppsTab() {
  const { t } = useTranslation('rollout')
  // Without a connection the screen says so, even if apps were delivered. With a connection and no
  // apps it says that there are none yet. `PhoneApps` is mounted only when there is at least one
  // app.
  return (
    <QueryView query={useQuery(phoneAppsQuery)} errorTitle={t('phones.failed', 'Phone apps could not be loaded')}>
      {({ is_connected, apps }) =>
        is_connected && apps.length > 0 ? (
          <PhoneApps apps={apps} />
        ) : (
          <EmptyState
            icon={Smartphone}
            title={
              is_connected
                ? t('phones.none', 'No phone apps yet')
                : t('phones.notConnected', 'The bundle service is not connected')
            }
            text={
              is_connected
                ? undefined
                : t('phones.settings', 'It needs the settings PHONE_BUNDLES_ADDRESS and PHONE_BUNDLES_KEY.')
            }
          />
        )
      }
    </QueryView>
  )
}

function PhoneApps({ apps }: { apps: PhoneApp[] }) {
  const { t, i18n } = useTranslation('rollout')
  // The first app is chosen on mounting, and later changes of the list do not move the choice. The
  // empty id is only for the type's sake, and it would keep the bundles query from running.
  const [chosen, setChosen] = useState(apps[0]?.id ?? '')
  // Only the id is kept in state, so the name and organization come from the latest list after
  // each refetch.
  const app = apps.find(({ id }) => id === chosen)
  // One mutation serves publishing, deploying and rolling back, so while one act runs the buttons
  // for all of them are busy or disabled.
  const act = useOtaAction(app)
  // Nothing is sent unless the question is answered with yes. The question is passed in because
  // its wording depends on the button, while the action alone decides the request.
  const ask = async (action: OtaAction, question: { title: string; text: string; action: string }) => {
    if (await askToConfirm(question)) act.mutate(action)
  }
  // The question names each app that is in the list, joined in the manner of the chosen language.
  // The request itself carries no ids, so the names are there for the person and do not limit what
  // is published.
  const askFleet = () =>
    ask(
      { kind: 'publish_fleet' },
      {
        title: t('phones.fleetAsk', 'Publish to all {{count}} phone apps?', { count: apps.length }),
        text: new Intl.ListFormat(i18n.language).format(apps.map(({ name }) => name)),
        action: t('phones.publishAll', 'Publish to all'),
      },
    )
  return (
    <div className="max-w-page px-4 py-4 md:px-6">
      <div className="flex flex-wrap items-end gap-2">
        <Select
          label={t('phones.app', 'Phone app')}
          options={apps.map(({ id, name }) => ({ value: id, label: name }))}
          value={chosen}
          onChange={setChosen}
        />
        <Button
          loading={act.isPending}
          onClick={() =>
            ask(
              { kind: 'publish' },
              {
                title: t('phones.publishAsk', 'Publish {{name}}?', { name: app?.name }),
                text: t('phones.publishText', 'Phones load it the next time the app starts.'),
                action: t('phones.publish', 'Publish'),
              },
            )
          }
        >
          {t('phones.publish', 'Publish')}
        </Button>
        <Button variant="primary" loading={act.isPending} onClick={askFleet}>
          {t('phones.publishAll', 'Publish to all')}
        </Button>
      </div>
      <Bundles appId={chosen} isBusy={act.isPending} onAsk={ask} />
    </div>
  )
}

/**
 * `isBusy` disables the deploy and rollback buttons while an act runs; the active bundle cannot be
 * deployed again in any case. `onAsk` takes the action together with its question, so this list
 * never starts a mutation itself.
 */
type BundlesProps = {
  appId: string
  isBusy: boolean
  onAsk: (action: OtaAction, question: { title: string; text: string; action: string }) => Promise<void>
}

/** The bundles of an application by channel, the newest first. */
function Bundles({ appId, isBusy, onAsk }: BundlesProps) {
  const { t } = useTranslation('rollout')
  return (
    <QueryView
      query={useQuery(bundlesQuery(appId))}
      errorTitle={t('phones.noBundles', 'Bundles could not be loaded')}
      empty={
        <p className="mt-5 text-sm text-muted-foreground">{t('phones.empty', 'Nothing has been published yet')}</p>
      }
    >
      {(bundles) => {
        // A bundle without a channel counts as one of the usual channel, and the filter below uses
        // the same default, so each bundle lands in exactly one section. Bundles in beta, none and
        // beta give the sections beta and production: a `Set` keeps the order of first appearance,
        // and the bundles stay in the order in which they were delivered.
        const channels = [...new Set(bundles.map(({ channel_name = usualChannel }) => channel_name))]
        return channels.map((channel) => (
          <section key={channel} aria-label={channel} className="mt-6">
            <header className="mb-2 flex items-center gap-3">
              <h2 className="flex-1 text-sm font-semibold">{channel}</h2>
              <Button
                size="sm"
                disabled={isBusy}
                onClick={() =>
                  onAsk(
                    { kind: 'rollback', channel },
                    {
                      title: t('phones.backAsk', 'Roll {{channel}} back to the previous bundle?', { channel }),
                      text: t('phones.backText', 'Phones load it the next time the app starts.'),
                      action: t('phones.back', 'Roll back'),
                    },
                  )
                }
              >
                {t('phones.back', 'Roll back')}
              </Button>
            </header>
            <ul className="divide-y border-y text-sm">
              {bundles
                .filter(({ channel_name = usualChannel }) => channel_name === channel)
                .map((bundle) => (
                  <li key={bundle.version} className="flex items-center gap-3 py-2">
                    <span className="min-w-0 flex-1 truncate font-medium">
                      {bundle.version} {bundle.is_active && <Tag color="green">{t('phones.live', 'Live')}</Tag>}
                    </span>
                    {bundle.created_at && <Moment value={bundle.created_at} />}
                    <Button
                      size="sm"
                      disabled={isBusy || bundle.is_active}
                      aria-label={t('phones.deployIt', 'Deploy {{version}}', { version: bundle.version })}
                      onClick={() =>
                        onAsk(
                          { kind: 'deploy', bundle },
                          {
                            title: t('phones.deployAsk', 'Deploy {{version}} to {{channel}}?', {
                              version: bundle.version,
                              channel,
                            }),
                            text: t('phones.publishText', 'Phones load it the next time the app starts.'),
                            action: t('phones.deploy', 'Deploy'),
                          },
                        )
                      }
                    >
                      {t('phones.deploy', 'Deploy')}
                    </Button>
                  </li>
                ))}
            </ul>
          </section>
        ))
      }}
    </QueryView>
  )
}
