import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { FormSection } from '~/shared/ui/FormSection'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { gatewaySettingsQuery } from './gatewayData'
import { SettingLine } from './SettingLine'

/** The limits that hold for everybody who asks AI. */
export function PolicyScreen() {
  const { t, i18n } = useTranslation('gateway')
  const write = (number: number) => number.toLocaleString(i18n.language)
  return (
    <Page title={t('nav:gatewayPolicy', 'Gateway policy')} width="form">
      <FormSection
        columns={1}
        title={t('policy.title', 'Limits')}
        text={t(
          'policy.text',
          'You can only read them here. Whoever runs this copy changes the daily tokens with AI_DAILY_TOKENS',
        )}
      >
        <QueryView query={useQuery(gatewaySettingsQuery)} size="panel">
          {({ limits }) => (
            <dl className="text-sm">
              <SettingLine label={t('policy.tokens', 'Tokens per workspace and day')}>
                {write(limits.tokensPerDay)}
              </SettingLine>
              <SettingLine label={t('policy.requests', 'Requests per person or application and minute')}>
                {write(limits.requestsPerMinute)}
              </SettingLine>
              <SettingLine label={t('policy.question', 'Characters in a question')}>
                {write(limits.longestPrompt)}
              </SettingLine>
              <SettingLine label={t('policy.answer', 'Tokens in an answer')}>{write(limits.longestAnswer)}</SettingLine>
              <SettingLine label={t('policy.recording', 'Size of a recording')}>
                {t('policy.megabytes', '{{number}} MB', { number: write(limits.recordingMegabytes) })}
              </SettingLine>
            </dl>
          )}
        </QueryView>
      </FormSection>
    </Page>
  )
}
