import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MarkdownText } from '~/shared/markup/MarkdownText'

/** A policy as people read it. */
export function PolicyText({ content }: { content: string }) {
  const { t } = useTranslation('policies')
  if (content.trim()) return <MarkdownText text={content} />
  return <p className="text-muted-foreground">{t('noText', 'Nothing written yet')}</p>
}
