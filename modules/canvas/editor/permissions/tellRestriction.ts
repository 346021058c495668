import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const pause = 4000
let toldAt = 0

function tell(kind: 'info' | 'error', text: string): void {
  showToast({ kind, title: translations.t('editor:canvasStyleEditor.actionRestricted', 'Action restricted'), text })
}

/** Once for all that a drag or a held key would do. */
export function tellRestriction(): void {
  if (Date.now() - toldAt < pause) return
  toldAt = Date.now()
  tell('info', translations.t('editor:restricted.byTemplate', 'This design’s template does not allow it.'))
}

export const tellExportRestriction = (): void =>
  tell('error', translations.t('editor:export.restricted', 'Cannot export — restricted by permissions'))
