import { chooseLanguage } from '~/packages/core/languages/languageChoice'
import { languageName } from '~/packages/core/languages/languageName'
import { translations } from '~/packages/core/translations'
import { showToast } from '~/shared/ui/showToast'

/** Turns the page to the language that somebody has chosen, or says why it stays as it is. */
export async function switchLanguage(language: string): Promise<void> {
  if (await chooseLanguage(language)) return
  showToast({
    kind: 'error',
    title: translations.t('common:language.notLoaded', '{{language}} could not be loaded', {
      language: languageName(language),
    }),
    text: translations.t('common:language.stays', 'The page stays as it is. Try again when you are online.'),
  })
}
