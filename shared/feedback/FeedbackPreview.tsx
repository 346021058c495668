import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { accentOf } from './accentOf'
import type { FeedbackConfig } from './feedbackConfig'
import { FeedbackFields } from './FeedbackForm'
import { useFeedbackForm } from './useFeedbackForm'

/** The form as people will see it. Nothing in it can be used. */
export function FeedbackPreview({ config }: { config: FeedbackConfig }) {
  const { t } = useTranslation('feedback')
  const form = useFeedbackForm(config, 'feedback')
  return (
    <section aria-label={t('preview', 'Preview')} className="self-start">
      <div inert style={accentOf(config)} className="rounded-xl border bg-popover shadow-md">
        <p className="heading px-5 pt-4 text-lg wrap-anywhere">{config.theme?.title || t('title', 'Report or ask')}</p>
        <div className="px-5 py-4">
          <FeedbackFields config={config} mode="feedback" form={form} onRecord={() => undefined} />
        </div>
        <p className="flex justify-end border-t px-5 py-3">
          <Button variant="primary">{t('send', 'Send')}</Button>
        </p>
      </div>
    </section>
  )
}
