import { useTranslation } from '~/packages/core/languages/useTranslation'

type ModeName = { short: string; label: string; note: string }

/** How a signature of the company takes part in mail, in words. */
export function useModeNames(): Partial<Record<string, ModeName>> {
  const { t } = useTranslation('ui-settings')
  return {
    recommended: {
      short: t('signatures.choice', 'Choice'),
      label: t('signatures.recommended', 'Offer it'),
      note: t('signatures.recommendedText', 'Everybody may choose it as their own'),
    },
    prepend: {
      short: t('signatures.before', 'Before'),
      label: t('signatures.prepend', 'Before everybody’s signature'),
      note: t('signatures.prependText', 'Appears above the person’s own'),
    },
    append: {
      short: t('signatures.after', 'After'),
      label: t('signatures.append', 'After everybody’s signature'),
      note: t('signatures.appendText', 'Appears below the person’s own'),
    },
    forced: {
      short: t('signatures.instead', 'In place'),
      label: t('signatures.forced', 'In place of everybody’s signature'),
      note: t('signatures.forcedText', 'Nobody can leave it out'),
    },
  }
}
