import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOperatorAreas } from '~/packages/core/rights/useOperatorAreas'
import { writeDay } from '~/shared/ui/days'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { summariseUsage } from './client/usage'
import { gatewaySettingsQuery, probeQuery, usageQuery } from './gatewayData'
import { SettingLine } from './SettingLine'

const tones = { ok: 'green', error: 'red', unknown: 'neutral' } as const

type ServiceProps = { name: string; status: keyof typeof tones; value: string; note?: ReactNode }

/** A service with how it stands, and below that what is known of it or what it lacks. */
const Service = ({ name, status, value, note }: ServiceProps) => (
  <SettingLine label={name}>
    <span className="grid justify-items-end gap-1">
      <StatusBadge status={status} label={value} variant={tones[status]} />
      {note && <span className="text-xs font-normal text-muted-foreground">{note}</span>}
    </span>
  </SettingLine>
)

/** Whether the services behind the gateway answer at this moment. */
export function HealthScreen() {
  const { t, i18n } = useTranslation('gateway')
  const { data: usage } = useQuery(usageQuery('day', 1))
  const { data: settings } = useQuery(gatewaySettingsQuery)
  const totals = usage && summariseUsage(usage)
  const write = (number: number | undefined) => number?.toLocaleString(i18n.language) ?? ''
  const notConnected = t('health.notConnected', 'Not connected')
  const setsKeys = opensArea(useOperatorAreas(), 'credentials')
  const missing = (key: string) => {
    const words = t('health.missing', 'Set {{key}} under Service Keys', { key })
    if (!setsKeys) return words
    return (
      <Link to="/super-admin/credentials" className="text-primary-text hover:underline">
        {words}
      </Link>
    )
  }
  return (
    <Page title={t('nav:platformHealth', 'Health')} width="form">
      <FormSection columns={1} title={t('health.title', 'Services')}>
        <QueryView
          query={useQuery(probeQuery)}
          errorTitle={t('health.gone', 'The gateway does not answer')}
          size="panel"
        >
          {({ provider, status, milliseconds, since }) => (
            <dl className="text-sm">
              <Service name={t('health.gateway', 'Gateway')} status="ok" value={t('health.answers', 'Answers')} />
              <Service
                name={t('settings.provider', 'AI provider')}
                status={provider}
                value={
                  provider === 'unknown'
                    ? notConnected
                    : provider === 'ok'
                      ? t('health.time', 'Answers in {{number}} ms', { number: write(milliseconds) })
                      : status
                        ? t('health.refused', 'Refused with error {{status}}', { status })
                        : t('health.silent', 'Does not answer')
                }
                note={
                  provider === 'unknown'
                    ? missing('AI_GATEWAY_URL')
                    : since &&
                      t('health.since', 'No request has failed since {{day}}', { day: writeDay(since, i18n.language) })
                }
              />
              <Service
                name={t('settings.voices', 'Voice service')}
                status={settings?.hasVoices ? 'ok' : 'unknown'}
                value={settings?.hasVoices ? t('settings.connected', 'Connected') : notConnected}
                note={settings && !settings.hasVoices && missing('ELEVENLABS_API_KEY')}
              />
              <SettingLine label={t('health.errors', 'Failed requests today')}>
                <span className={totals && totals.errorCount > totals.totalRequests / 10 ? 'text-red-text' : undefined}>
                  {totals &&
                    t('health.errorsOf', '{{errors}} of {{all}}', {
                      errors: write(totals.errorCount),
                      all: write(totals.totalRequests),
                    })}
                </span>
              </SettingLine>
            </dl>
          )}
        </QueryView>
      </FormSection>
    </Page>
  )
}
