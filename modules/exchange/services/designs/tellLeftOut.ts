import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Says that pictures are missing in a file that is whole otherwise. */
export function tellLeftOut(count = 0): void {
  if (count === 0) return
  const title = translations.t('projects:export.leftOut', "{{count}} image(s) couldn't be included in the export", {
    count,
  })
  showToast({ kind: 'info', title, duration: 10_000 })
}
