import { useTranslation } from '~/packages/core/languages/useTranslation'

type Named = { title: string | null; created_at: string; started_at: string | null }

/** What a recording is called; one without a title by when it was made. */
export function useRecordingTitle() {
  const { t, i18n } = useTranslation('notes')
  return ({ title, created_at, started_at }: Named): string => {
    const when = new Date(started_at ?? created_at).toLocaleString(i18n.language, {
      dateStyle: 'medium',
      timeStyle: 'short',
    })
    return title || t('untitled', 'Recording of {{when}}', { when })
  }
}
