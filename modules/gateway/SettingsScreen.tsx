/*
 * Draws the settings page of the gateway: the service tokens first, then a list that can only be
 * read. That list rests on one query, and QueryView hands its data to the function inside it,
 * which writes two lines for connections and one for each model. The model whose id equals the
 * `model` of the same answer is tagged as the default.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tag } from '~/shared/ui/Tag'
import { gatewaySettingsQuery } from './gatewayData'
import { ServiceTokens } from './tokens/ServiceTokens'
import { SettingLine } from './SettingLine'

/** Which models the gateway offers, and the applications that may ask it. */
export function SettingsScreen() {
  // The useQuery further down stands among the elements but outside the function given to
  // QueryView, so it runs on every render. It has to stay there, as a hook may not be called from
  // a callback.
  const { t } = useTranslation('gateway')
  return (
    <Page title={t('nav:gatewaySettings', 'Settings')} width="form">
      <ServiceTokens />
      <FormSection
        columns={1}
        title={t('settings.models', 'Models')}
        text={t(
          'settings.modelsText',
          'You can only read them here. Whoever runs this copy changes them with AI_GATEWAY_MODEL and AI_MODELS',
        )}
      >
        <QueryView query={useQuery(gatewaySettingsQuery)} size="panel">
          {({ isConnected, hasVoices, models, model }) => (
            <dl className="text-sm">
              <SettingLine label={t('settings.provider', 'AI provider')}>
                <Connection isConnected={isConnected} setting="AI_GATEWAY_URL" />
              </SettingLine>
              <SettingLine label={t('settings.voices', 'Voice service')}>
                <Connection isConnected={hasVoices} setting="ELEVENLABS_API_KEY" />
              </SettingLine>
              {models.map(({ id, kind }) => (
                <SettingLine key={id} label={id}>
                  {id === model && <Tag color="blue">{t('settings.usual', 'Default')}</Tag>} <Tag>{kind}</Tag>
                </SettingLine>
              ))}
            </dl>
          )}
        </QueryView>
      </FormSection>
    </Page>
  )
}

/**
 * The name of the setting is filled into one translated sentence, so both lines share it: without
 * a provider it reads "Not connected: AI_GATEWAY_URL is not set".
 */
function Connection({ isConnected, setting }: { isConnected: boolean; setting: string }) {
  const { t } = useTranslation('gateway')
  if (isConnected) return <StatusBadge status="ok" variant="green" label={t('settings.connected', 'Connected')} />
  return (
    <span className="text-muted-foreground">
      {t('settings.missing', 'Not connected: {{setting}} is not set', { setting })}
    </span>
  )
}
