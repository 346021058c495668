import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { summariseUsage } from './client/usage'
import { gatewaySettingsQuery, probeQuery, usageQuery } from './gatewayData'
import { SettingLine } from './SettingLine'

const tones = { ok: 'green', error: 'red', unknown: 'neutral' } as const

/** A state as a dot with what is known of it. */
const HealthStatusPill = ({ status, value }: { status: keyof typeof tones; value: string }) => (
  <StatusBadge status={status} label={value} variant={tones[status]} />
)

/** Whether the services behind the gateway answer at this moment. */
export function HealthScreen() {
  const { t, i18n } = useTranslation('gateway')
  const { data: usage } = useQuery(usageQuery('day', 1))
  const { data: settings } = useQuery(gatewaySettingsQuery)
  const totals = usage && summariseUsage(usage)
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language) ?? ''
  const notConnected = t('health.notConnected', 'Not connected')
  return (
    <Page title={t('nav:platformHealth', 'Health')} width="form">
      <FormSection columns={1} title={t('health.title', 'Services')}>
        <QueryView
          query={useQuery(probeQuery)}
          errorTitle={t('health.gone', 'The gateway does not answer')}
          size="panel"
        >
          {({ provider, status, milliseconds }) => (
            <dl className="text-sm">
              <SettingLine label={t('health.gateway', 'Gateway')}>
                <HealthStatusPill status="ok" value={t('health.answers', 'Answers')} />
              </SettingLine>
              <SettingLine label={t('settings.provider', 'AI provider')}>
                <HealthStatusPill
                  status={provider}
                  value={
                    provider === 'unknown'
                      ? notConnected
                      : provider === 'ok'
                        ? t('health.time', 'Answers in {{number}} ms', { number: write(milliseconds) })
                        : status
                          ? t('health.refused', 'Refuses with {{status}}', { status })
                          : t('health.silent', 'Does not answer')
                  }
                />
              </SettingLine>
              <SettingLine label={t('settings.voices', 'Voice service')}>
                <HealthStatusPill
                  status={settings?.hasVoices ? 'ok' : 'unknown'}
                  value={settings?.hasVoices ? t('settings.connected', 'Connected') : notConnected}
                />
              </SettingLine>
              <SettingLine label={t('health.errors', 'Failed requests today')}>
                <HealthStatusPill
                  status={totals && totals.errorCount > totals.totalRequests / 10 ? 'error' : 'ok'}
                  value={t('health.errorsOf', '{{errors}} of {{all}}', {
                    errors: write(totals?.errorCount),
                    all: write(totals?.totalRequests),
                  })}
                />
              </SettingLine>
            </dl>
          )}
        </QueryView>
      </FormSection>
    </Page>
  )
}
