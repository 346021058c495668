import type { Refusal } from '~/modules/canvas/editor/openDesign'
import { designRules } from '~/packages/core/templates/rules/permissionCatalogue'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

const pause = 4000
let toldAt = 0

/** Why something can't be done, in words for the person. */
export function reasonOf({ by, what, source }: Refusal): string {
  const { t } = translations
  if (source) {
    const { label } = designRules[`asset_${source}`]
    const from = t(label.key, label.english)
    return t('editor:restricted.source', 'This design’s template does not allow it: {{what}}.', { what: from })
  }
  if (by) {
    return t('editor:restricted.byColleague', '{{name}} is working on it. It is free again in a moment.', {
      name: by.userName,
    })
  }
  if (!what) return t('editor:restricted.byTemplate', 'This design’s template does not allow it.')
  const words = t(what.key, what.english)
  return t('editor:restricted.fixed', 'This design’s template fixes it: {{what}}.', { what: words })
}

/** Once for all that a drag or a held key would do. */
export function tellRestriction(why: Refusal): void {
  if (Date.now() - toldAt < pause) return
  toldAt = Date.now()
  const title = translations.t('editor:canvasStyleEditor.actionRestricted', 'Action restricted')
  showToast({ kind: 'info', title, text: reasonOf(why) })
}
