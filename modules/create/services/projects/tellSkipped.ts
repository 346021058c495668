import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Says that some of several projects stay as they were, if there are any. */
export function tellSkipped(asked: string[], changed: { id: string }[]): void {
  const count = asked.length - changed.length
  if (count <= 0) return
  const { t } = translations
  showToast({
    kind: 'error',
    title: t('projects:stayed', {
      defaultValue_one: '{{count}} project stays as it was',
      defaultValue_other: '{{count}} projects stay as they were',
      count,
    }),
    text: t('projects:stayedText', 'What colleagues have shared with you belongs to them'),
  })
}
