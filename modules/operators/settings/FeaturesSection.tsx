/*
 * Lists the feature flags that have a wording here and lets an operator switch each for the whole
 * platform. The stored flags decide which switches appear and in what order; the table of wordings
 * filters and labels them. A change passes through one function, which asks for confirmation where
 * costs arise and then hands over to the shared flag hook. The last switch is apart from this and
 * concerns the viewer's own browser.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { featureFlagsQuery, useFeatureFlags } from '~/packages/core/rights/useFeatureFlags'
import { text, type Text } from '~/packages/core/text'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { FormSection } from '~/shared/ui/FormSection'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'

/** Those that some page or function asks for. */
const features: Record<string, Text | undefined> = {
  'ai.answers': text('admin:features.answers', 'Ask AI, and help with writing'),
  'ai.video_ai': text('admin:features.videoAi', 'Summaries and highlights of recordings'),
  'ai.claude_connector': text('admin:features.claude', 'Claude can read workspaces'),
  'ai.editor_organize': text('admin:features.organize', 'Suggestions for organizing templates'),
  ai_auto_generate_enabled: text('admin:features.generate', 'Designs that AI lays out from a sentence'),
  ai_campaign_brief: text('admin:features.briefs', 'Campaigns drafted from a brief'),
  'ai.ad_optimizer': text('admin:features.ads', 'Recommendations for advertising'),
  'branded-templates': text('admin:features.templates', 'Workspace templates'),
  ecosystem_bundles_enabled: text('admin:features.bundles', 'Sets of templates that start together'),
  'ops.password_manager': text('admin:features.passwords', 'Password manager'),
  external_email_accounts: text('admin:features.mailAccounts', 'Mail accounts at other providers'),
  telephony: text('admin:features.telephony', 'Calls and SMS paid for by the platform'),
}

/** Switches a feature for all workspaces at once. Those for which it was switched by itself keep that. */
export function FeaturesSection() {
  const { t } = useTranslation('admin')
  const { toggleFlag, testModeEnabled, toggleTestMode } = useFeatureFlags()
  // Each switch shows the stored flag and keeps no state here, so declining the question leaves it
  // as it was.
  const change = async (key: string, isOn: boolean) => {
    // The checks stop at the first that is true, so the dialog opens in one case alone: telephony
    // being switched on. Switching telephony off, or changing any other flag, goes through without
    // a question.
    const isMeant =
      key !== 'telephony' ||
      !isOn ||
      (await askToConfirm({
        title: t('features.payAsk', 'Pay for the calls and SMS of all workspaces?'),
        text: t('features.payText', 'Each has a daily limit. You can also open telephony for a single workspace.'),
        action: t('features.pay', 'Switch on'),
        danger: false,
      }))
    if (isMeant) await toggleFlag(key, isOn)
  }
  return (
    <FormSection
      columns={1}
      title={t('features.title', 'Features')}
      text={t('features.text', 'For all workspaces, except those with a setting of their own')}
    >
      <QueryView query={useQuery(featureFlagsQuery)} size="panel">
        {(flags) => (
          <div className="grid gap-3">
            {flags.flatMap(({ key, is_enabled }) => {
              // A flag without wording gets no switch, and a wording without a stored flag gets
              // none either, since the loop runs over the flags. To offer a new feature, both are
              // needed.
              const words = features[key]
              if (!words) return []
              // A flag whose state is null shows as on, because just an explicit false counts as
              // off.
              return (
                <Switch
                  key={key}
                  label={t(words.key, words.english)}
                  value={is_enabled !== false}
                  onChange={(isOn) => void change(key, isOn)}
                />
              )
            })}
          </div>
        )}
      </QueryView>
      <Switch
        label={t('features.test', 'Show me all features')}
        help={t('features.testText', 'In this browser only, even those that are switched off')}
        value={testModeEnabled}
        onChange={toggleTestMode}
      />
    </FormSection>
  )
}
