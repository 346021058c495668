import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingSettings } from './MissingSettings'

const settings = ['AI_GATEWAY_URL', 'AI_GATEWAY_KEY']

/** Stands wherever somebody would get help from AI, which this copy doesn't have. `text` says what that means there. */
export function MissingAI({ text, isSaid }: { text?: string; isSaid?: boolean }) {
  const { t } = useTranslation('ui-settings')
  return (
    <MissingSettings
      settings={settings}
      isSaid={isSaid}
      title={text ?? t('integrations.noAI', 'AI is not available here yet')}
    />
  )
}
