import { useTranslation } from 'react-i18next'
import { availableLanguages, loadLanguage } from '~/packages/core/languages/loadLanguage'
import { Select } from '~/shared/ui/Select'

const nameOf = (code: string) => new Intl.DisplayNames([code], { type: 'language' }).of(code) ?? code

/** Each language by its own name. */
export function LanguageChoice() {
  const { t, i18n } = useTranslation('login')
  const languages = ['en', ...availableLanguages('common')]
  return (
    <Select
      label={t('language', 'Language')}
      hideLabel
      size="sm"
      options={languages.map((code) => ({ value: code, label: nameOf(code) }))}
      value={i18n.language}
      onChange={(code) => void loadLanguage(code)}
    />
  )
}
