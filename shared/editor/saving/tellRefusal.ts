import { quoted } from '~/packages/core/languages/quoted'
import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import type { Withheld } from '~/packages/core/templates/rules/withheld'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** What the server has against a save, and what of it has to go back. */
export type Refusal = { refusal?: string; withheld?: Withheld[] }

const lineOf = ({ words: { key, english, values }, name }: Withheld) => {
  const what = translations.t(key, english, values ?? {})
  return name ? `${quoted(name)}: ${what}` : what
}

/** In the language of the reader. */
export const refusalWords = (refusal: string): Promise<string> => translateRefusal(refusal).catch(() => refusal)

/** Says why the server does not save a project: once, though the editor tries again by itself. */
export function createRefusalTeller(): (refused: Refusal | undefined) => Promise<void> {
  let told = ''
  return async ({ refusal, withheld = [] } = {}) => {
    const lines = withheld.map(lineOf)
    const said = refusal ? [refusal, ...lines].join('\n') : ''
    if (said === told) return
    told = said
    if (!refusal) return
    const kept = translations.t('editor:saved.kept', 'Your changes are kept in this browser until they can be saved')
    const back = translations.t('editor:saved.hasToGoBack', 'This has to be undone first:')
    const text = lines.length > 0 ? [back, ...lines, kept].join('\n') : kept
    showToast({ kind: 'error', title: await refusalWords(refusal), text })
  }
}
