import { useTranslation } from '~/packages/core/languages/useTranslation'

export function useSlideName(): (number: number) => string {
  const { t } = useTranslation('videos')
  return (number) => t('slideNumber', 'Slide {{number}}', { number })
}
