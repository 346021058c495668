/*
 * Turns the number of pictures left out of an export into a single toast of twelve seconds, worded
 * for one or for several by the translations, and stays silent at zero.
 */
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Says how many pictures a file had to leave out. */
export function tellMissing(count: number): void {
  if (count === 0) return
  const { t } = translations
  const text = t('editor:export.missing', {
    defaultValue_one: '{{count}} image could not be loaded and is missing from the file.',
    defaultValue_other: '{{count}} images could not be loaded and are missing from the file.',
    count,
  })
  showToast({ kind: 'info', title: t('editor:export.incomplete', 'Something is missing'), text, duration: 12_000 })
}
