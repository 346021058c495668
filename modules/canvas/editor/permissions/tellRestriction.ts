import type { ElementLock } from '~/modules/canvas/together/elementLocks'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const pause = 4000
let toldAt = 0

function tell(kind: 'info' | 'error', text: string): void {
  showToast({ kind, title: translations.t('editor:canvasStyleEditor.actionRestricted', 'Action restricted'), text })
}

/** Once for all that a drag or a held key would do. */
export function tellRestriction(holder?: ElementLock): void {
  if (Date.now() - toldAt < pause) return
  toldAt = Date.now()
  const { t } = translations
  tell(
    'info',
    holder
      ? t('editor:restricted.byColleague', '{{name}} is working on it. It is free again in a moment.', {
          name: holder.userName,
        })
      : t('editor:restricted.byTemplate', 'This design’s template does not allow it.'),
  )
}

export const tellExportRestriction = (): void =>
  tell('error', translations.t('editor:export.restricted', 'Cannot export — restricted by permissions'))
