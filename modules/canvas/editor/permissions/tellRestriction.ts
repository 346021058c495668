import type { Refusal } from '~/modules/canvas/editor/openDesign'
import { designRules, operationRules } from '~/shared/drawing/permissions/permissionCatalogue'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const pause = 4000
let toldAt = 0

/** Why something can't be done, in words for the person. */
export function reasonOf({ by, operation, source }: Refusal): string {
  const { t } = translations
  if (source) {
    const { label } = designRules[`asset_${source}`]
    const what = t(label.key, label.english)
    return t('editor:restricted.source', 'This design’s template does not allow it: {{what}}.', { what })
  }
  if (by) {
    return t('editor:restricted.byColleague', '{{name}} is working on it. It is free again in a moment.', {
      name: by.userName,
    })
  }
  if (!operation) return t('editor:restricted.byTemplate', 'This design’s template does not allow it.')
  const { label } = operationRules[operation]
  const what = t(label.key, label.english)
  return t('editor:restricted.fixed', 'This design’s template fixes it: {{what}}.', { what })
}

/** Once for all that a drag or a held key would do. */
export function tellRestriction(why: Refusal): void {
  if (Date.now() - toldAt < pause) return
  toldAt = Date.now()
  const title = translations.t('editor:canvasStyleEditor.actionRestricted', 'Action restricted')
  showToast({ kind: 'info', title, text: reasonOf(why) })
}
