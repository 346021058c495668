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
          'They are read here. Whoever runs this copy changes the tokens of a day in AI_DAILY_TOKENS',
        )}
      >
        <QueryView query={useQuery(gatewaySettingsQuery)} size="panel">
          {({ limits }) => (
            <dl className="text-sm">
              <SettingLine label={t('policy.tokens', 'Tokens of a workspace in a day')}>
                {write(limits.tokensPerDay)}
              </SettingLine>
              <SettingLine label={t('policy.requests', 'Requests of a person or an application in a minute')}>
                {write(limits.requestsPerMinute)}
              </SettingLine>
              <SettingLine label={t('policy.question', 'Letters of a question')}>
                {write(limits.longestPrompt)}
              </SettingLine>
              <SettingLine label={t('policy.answer', 'Tokens of an answer')}>{write(limits.longestAnswer)}</SettingLine>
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
