import { ChevronDown } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { languageOfTag } from '~/packages/core/languages/formats'
import { languageName } from '~/packages/core/languages/languageName'
import { availableLanguages } from '~/packages/core/languages/loadLanguage'
import { fieldBox, type FieldSize } from '~/shared/ui/fieldBox'
import { switchLanguage } from './switchLanguage'

/** Each language by its own name. The browser's own list keeps the sign-in page light. */
export function LanguageChoice({ size = 'sm' }: { size?: FieldSize }) {
  const { t, i18n } = useTranslation('login')
  const languages = ['en', ...availableLanguages()]
  return (
    <span className={fieldBox(size)}>
      <select
        aria-label={t('language', 'Language')}
        value={languageOfTag(i18n.language)}
        onChange={(event) => void switchLanguage(event.target.value)}
        className="-me-6 flex-1 appearance-none bg-transparent pe-6 outline-none"
      >
        {languages.map((code) => (
          <option key={code} value={code} className="bg-popover text-popover-foreground">
            {languageName(code)}
          </option>
        ))}
      </select>
      <ChevronDown size={14} className="pointer-events-none shrink-0 text-subtle-foreground" aria-hidden />
    </span>
  )
}
