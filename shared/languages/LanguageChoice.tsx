import { useTranslation } from 'react-i18next'
import { availableLanguages, loadLanguage } from '~/packages/core/languages/loadLanguage'
import { Select } from '~/shared/ui/Select'

const nameOf = (code: string) => {
  const name = new Intl.DisplayNames([code], { type: 'language' }).of(code) ?? code
  return name.charAt(0).toLocaleUpperCase(code) + name.slice(1)
}

/** Each language by its own name. `isQuiet` is the small form without a label. */
export function LanguageChoice({ isQuiet = false }: { isQuiet?: boolean }) {
  const { t, i18n } = useTranslation('login')
  const languages = ['en', ...availableLanguages('common')]
  return (
    <Select
      label={t('language', 'Language')}
      hideLabel={isQuiet}
      size={isQuiet ? 'sm' : 'md'}
      options={languages.map((code) => ({ value: code, label: nameOf(code) }))}
      value={languages.includes(i18n.language) ? i18n.language : 'en'}
      onChange={(code) => void loadLanguage(code)}
    />
  )
}
