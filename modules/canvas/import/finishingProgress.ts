import { translations } from '~/packages/core/translations'

export type Finishing = { areFontsReady: boolean; uploaded: number; total: number }

/** The pages are there: the last fifth of an import is for their fonts and pictures. */
export function finishingProgress({ areFontsReady, uploaded, total }: Finishing): { percent: number; message: string } {
  const { t } = translations
  const share = total ? uploaded / total : 1
  const percent = Math.round(80 + ((areFontsReady ? 30 : 0) + 70 * share) * 0.2)
  const counts = { done: uploaded, total }
  if (share === 1) {
    const message = areFontsReady
      ? t('editor:import.finalizing', 'Finalizing...')
      : t('editor:import.fonts', 'Resolving fonts...')
    return { percent, message }
  }
  const message = areFontsReady
    ? t('editor:import.pictures', 'Uploading images ({{done}}/{{total}})...', counts)
    : t('editor:import.fontsAndPictures', 'Resolving fonts & uploading images ({{done}}/{{total}})...', counts)
  return { percent, message }
}
