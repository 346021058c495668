/*
 * Lets those with the right permission set daily caps, limits for rules and alerts, and shows
 * others the caps and limits as text. The accounts supply the currencies for which a cap is
 * listed. The editable side loads the stored row first and then mounts the form with it, or with
 * defaults if there is none. Typed fields wait for the save bar, whereas the alert switches save
 * at once, each sending its own field alone.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { Send } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { usualRuleCaps } from '~/packages/core/marketing/adRules'
import { useWorkspaceCurrency } from '~/packages/core/workspace/useWorkspaceCurrency'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { jsonObject } from '~/packages/db/jsonObject'
import { useStoredForm } from '~/shared/records/useStoredForm'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { MoneyField } from '~/shared/ui/MoneyField'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'
import { Switch } from '~/shared/ui/Switch'
import { TextField } from '~/shared/ui/TextField'
import {
  adAccountsQuery,
  adSafetyQuery,
  adSettingsQuery,
  keepAdSettings,
  type AdSettings,
} from '~/modules/marketing/ads/adsData'
import { AdsPage } from '~/modules/marketing/ads/AdsPage'
import { formatAdMoney } from '~/modules/marketing/ads/ads'
import { useAdPermissions } from '~/modules/marketing/ads/useAdPermissions'
import { Conversions } from '~/modules/marketing/ads/conversions/Conversions'
import { PanelErrorBoundary } from '~/modules/marketing/ads/PanelErrorBoundary'
import { TargetSets } from '~/modules/marketing/ads/targeting/TargetSets'
import { capOf } from './caps'

/** What ads may cost a day, and who hears when something is wrong. */
export function AdSettingsScreen() {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  // The permission also decides which query runs: the form reads adSettingsQuery, the text version
  // adSafetyQuery.
  const { canChangeSafetySettings } = useAdPermissions()
  const accounts = useQuery(adAccountsQuery(workspaceId))
  // One entry per currency, however many accounts share it. It is empty while the accounts load or
  // if they fail; the form then offers the workspace currency, and the text version lists no caps.
  const currencies = [...new Set(accounts.data?.map(({ currency }) => currency) ?? [])]
  return (
    <AdsPage title={t('settings', 'Ad Settings')} scrolls>
      <div className="mx-auto max-w-form pt-6">
        {canChangeSafetySettings ? <Settings currencies={currencies} /> : <ReadOnly currencies={currencies} />}
        <PanelErrorBoundary name={t('targetSets.title', 'Target sets')}>
          <TargetSets />
        </PanelErrorBoundary>
        <PanelErrorBoundary name={t('conversion.title', 'Conversions at Google')}>
          <Conversions />
        </PanelErrorBoundary>
        {accounts.isError && <p className="text-sm">{t('accountsFailed', 'The accounts could not be loaded')}</p>}
      </div>
    </AdsPage>
  )
}

/**
 * Reads the first row of the answer. Without a row, the sentence about rule limits is left out.
 */
function ReadOnly({ currencies }: { currencies: string[] }) {
  const { t } = useTranslation('ads')
  const query = useQuery(adSafetyQuery(useWorkspaceId()))
  return (
    <FormSection title={t('caps', 'Daily cap')} text={t('capsRead', 'Ad admins change it.')} columns={1}>
      <QueryView query={query} size="panel">
        {(found) => (
          <ul className="text-sm">
            {currencies.map((currency) => {
              // Undefined means no cap, so a cap of 0 would still be written as an amount.
              const cap = capOf(found[0]?.daily_caps, currency)
              return (
                <li key={currency} className="tnum">
                  {cap === undefined
                    ? t('noCapIn', 'No cap in {{currency}}', { currency })
                    : formatAdMoney(cap, { currency })}
                </li>
              )
            })}
            {found[0] && (
              <li className="tnum mt-2">
                {t('rules.caps', 'A rule may raise a budget by {{up}}% in one step, and lower it by {{down}}%', {
                  up: found[0].rule_increase_cap,
                  down: found[0].rule_decrease_cap,
                })}
              </li>
            )}
          </ul>
        )}
      </QueryView>
    </FormSection>
  )
}

/**
 * Used where no settings are stored. Its values equal what an untouched form would save: no caps,
 * the usual limits and no Slack address. So isChanged starts out false.
 */
const none: AdSettings = {
  daily_caps: {},
  rule_increase_cap: usualRuleCaps.increase,
  rule_decrease_cap: usualRuleCaps.decrease,
  mail_alerts: false,
  slack_alerts: false,
  slack_webhook_url: null,
}

/**
 * The default in the destructuring applies when the list is empty. Keeping the form in its own
 * component means that its state is first set up from loaded settings.
 */
function Settings({ currencies }: { currencies: string[] }) {
  const { t } = useTranslation('ads')
  const query = useQuery(adSettingsQuery(useWorkspaceId()))
  return (
    <QueryView query={query} errorTitle={t('settingsFailed', 'The settings could not be loaded')}>
      {([stored = none]) => <SettingsForm stored={stored} currencies={currencies} />}
    </QueryView>
  )
}

/**
 * The Slack switch looks at the stored address, while the test button sends the typed one. An
 * address can therefore be tried before it is saved, but alerts can be switched on only once it is
 * stored.
 */
function SettingsForm({ stored, currencies }: { stored: AdSettings; currencies: string[] }) {
  const { t } = useTranslation('ads')
  const workspaceId = useWorkspaceId()
  // The last resort for a workspace without a currency; it matters when no account supplies one.
  const workspaceCurrency = useWorkspaceCurrency() ?? 'USD'
  const queryClient = useQueryClient()
  // Null stands for an emptied number field. The caps are kept as one object, so a cap in a
  // currency that no account uses any more has no field but is still sent back on saving.
  const { values, field, change, discard } = useStoredForm({
    caps: jsonObject(stored.daily_caps) as Record<string, number | null>,
    increase: stored.rule_increase_cap as number | null,
    decrease: stored.rule_decrease_cap as number | null,
    slack: stored.slack_webhook_url ?? '',
  })
  // Takes part of the settings, so a switch does not carry along unsaved typing from the other
  // fields. The returned promise keeps the save pending until the refetch is done, and the refetch
  // also follows a failure.
  const save = useMutation({
    mutationFn: (settings: Partial<AdSettings>) => keepAdSettings(workspaceId, settings),
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['ad-safety'] }),
    meta: { failureTitle: t('settingsNotSaved', 'The settings could not be saved') },
  })
  // A cap that was cleared or set to 0 is removed, so a missing key means no cap: EUR 50, USD null
  // and GBP 0 are saved as EUR 50 alone.
  const caps = Object.fromEntries(Object.entries(values.caps).filter(([, cap]) => cap !== null && cap > 0))
  // Nothing but spaces counts as no address.
  const slack = values.slack.trim() || null
  // An emptied limit goes back to the usual one, so null is not sent for either.
  const ofRules = {
    rule_increase_cap: values.increase ?? usualRuleCaps.increase,
    rule_decrease_cap: values.decrease ?? usualRuleCaps.decrease,
  }
  // Compares what would be saved, not what was typed, so added spaces or a cap of 0 where none was
  // stored do not count as a change. The caps are compared as text, which makes the order of keys
  // matter. It holds because spreading the old caps leaves a known currency in its place, even
  // when its cap is cleared and typed again.
  const isChanged =
    JSON.stringify(caps) !== JSON.stringify(stored.daily_caps) ||
    slack !== (stored.slack_webhook_url ?? null) ||
    ofRules.rule_increase_cap !== stored.rule_increase_cap ||
    ofRules.rule_decrease_cap !== stored.rule_decrease_cap
  return (
    <form
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and reload the page.
        event.preventDefault()
        // Removing the address also turns Slack alerts off in the same request, so they are not
        // left on with nowhere to go. With an address, slack_alerts is not sent and keeps its
        // stored value.
        save.mutate({
          daily_caps: caps,
          ...ofRules,
          slack_webhook_url: slack,
          ...(slack ? {} : { slack_alerts: false }),
        })
      }}
    >
      <FormSection
        title={t('caps', 'Daily cap')}
        text={t(
          'capsText',
          'Campaigns that run together may cost this much a day. A campaign that would exceed it does not start.',
        )}
      >
        {(currencies.length > 0 ? currencies : [workspaceCurrency]).map((currency) => (
          <MoneyField
            key={currency}
            label={t('capIn', 'In {{currency}}', { currency })}
            currency={currency}
            min={0}
            placeholder={t('noCap', 'No cap')}
            value={values.caps[currency] ?? null}
            onChange={(cap) => change({ caps: { ...values.caps, [currency]: cap } })}
          />
        ))}
      </FormSection>
      <FormSection
        title={t('rules.title', 'Rules')}
        text={t('rules.capsText', 'How much a rule may change a budget in one step.')}
      >
        <NumberField
          {...field('increase')}
          label={t('rules.mostUp', 'Raise by at most')}
          unit="%"
          min={1}
          max={100}
          decimals={0}
        />
        <NumberField
          {...field('decrease')}
          label={t('rules.mostDown', 'Lower by at most')}
          unit="%"
          min={1}
          max={90}
          decimals={0}
        />
      </FormSection>
      <FormSection
        title={t('alerts', 'Alerts')}
        text={t(
          'alertsText',
          'When ads cost more than the cap, an account can no longer be read, or a rule alerts you.',
        )}
        columns={1}
      >
        <div className="flex items-center gap-3">
          <div className="flex-1">
            <Switch
              label={t('mailAlerts', 'Email to ad admins')}
              value={stored.mail_alerts}
              onChange={(mail_alerts) => save.mutate({ mail_alerts })}
            />
          </div>
          <TestButton channel="email" />
        </div>
        <TextField
          {...field('slack')}
          label={t('slackAddress', 'Address of a Slack channel')}
          type="url"
          placeholder="https://hooks.slack.com/services/…"
        />
        <div className="flex items-center gap-3">
          <div className="flex-1">
            <Switch
              label={t('slackAlerts', 'Slack')}
              disabled={!stored.slack_webhook_url}
              value={stored.slack_alerts}
              onChange={(slack_alerts) => save.mutate({ slack_alerts })}
            />
          </div>
          <TestButton channel="slack" address={values.slack} />
        </div>
      </FormSection>
      <SaveBar isChanged={isChanged} onDiscard={discard} loading={save.isPending} />
    </form>
  )
}

/** Sends a test alert on one channel. */
function TestButton({ channel, address }: { channel: 'email' | 'slack'; address?: string }) {
  const { t } = useTranslation('ads')
  const workspace_id = useWorkspaceId()
  const label = channel === 'slack' ? 'Slack' : t('email', 'Email')
  // Two bad outcomes are told apart. A call that fails uses the failure title, while one that
  // answers without success shows a milder notice that the message may not have arrived.
  const test = useMutation({
    mutationFn: () => {
      // Spreading false adds nothing, so an email test carries no address field. For Slack it is
      // the address from the form, saved or not.
      const order = { test: true, workspace_id, channel, ...(channel === 'slack' && { slack_webhook_url: address }) }
      return callFunction('send-notification', order)
    },
    onSuccess: ({ success }) =>
      showToast(
        success
          ? {
              title: t('testSent', 'Test notification sent to {{channel}}', { channel: label }),
              text: t('testSentText', 'Check your inbox/channel'),
            }
          : {
              kind: 'info',
              title: t('testLost', 'Test notification may not have been delivered'),
              text: t('testLostText', 'Please check your settings'),
            },
      ),
    meta: { failureTitle: t('testFailed', 'The test could not be sent to {{channel}}', { channel: label }) },
  })
  // mutateAsync rejects when the call fails, and the empty catch keeps that from becoming an
  // unhandled rejection. A Slack test needs an address that is more than spaces; an email test
  // needs none.
  return (
    <Button
      size="sm"
      icon={Send}
      disabled={channel === 'slack' && !address?.trim()}
      loading={test.isPending}
      onClick={() => test.mutateAsync().catch(() => undefined)}
    >
      {t('sendTest', 'Send test')}
    </Button>
  )
}
