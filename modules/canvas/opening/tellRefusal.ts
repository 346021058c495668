import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Says why the server does not save a design: once, though the editor tries again by itself. */
export function createRefusalTeller(): (refusal: string | undefined) => Promise<void> {
  let told: string | undefined
  return async (refusal) => {
    if (refusal === told) return
    told = refusal
    if (!refusal) return
    const kept = translations.t('editor:saved.kept', 'Your changes are kept in this browser until they can be saved')
    showToast({ kind: 'error', title: await translateRefusal(refusal), text: kept })
  }
}
