import { X } from 'lucide-react'
import { languageName } from '~/packages/core/languages/languageName'
import { languageOptions } from '~/packages/core/languages/languageOptions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Combobox } from '~/shared/ui/Combobox'
import { IconButton } from '~/shared/ui/IconButton'
import { TextField } from '~/shared/ui/TextField'

/** By the codes of their languages. */
type Names = Record<string, string>

export const namesOf = (stored: { lang: string; name: string }[] = []): Names =>
  Object.fromEntries(stored.map(({ lang, name }) => [lang, name]))

export const filledNames = (names: Names): Names =>
  Object.fromEntries(Object.entries(names).flatMap(([lang, name]) => (name.trim() ? [[lang, name.trim()]] : [])))

type Props = { value: Names; onChange: (names: Names) => void }

/** What something is called in other languages. Whoever reads none of them sees its first name. */
export function NamesField({ value, onChange }: Props) {
  const { t, i18n } = useTranslation('templates')
  const free = languageOptions(i18n.language).filter((option) => option.value !== 'en' && !(option.value in value))
  return (
    <div className="grid gap-3">
      {Object.entries(value).map(([code, name]) => (
        <div key={code} className="flex items-end gap-1">
          <div className="min-w-0 flex-1">
            <TextField
              label={languageName(code)}
              value={name}
              maxLength={200}
              autoComplete="off"
              onChange={(next) => onChange({ ...value, [code]: next })}
            />
          </div>
          <IconButton
            icon={X}
            label={t('removeLanguage', 'Remove {{language}}', { language: languageName(code) })}
            onClick={() => onChange(Object.fromEntries(Object.entries(value).filter(([one]) => one !== code)))}
          />
        </div>
      ))}
      <Combobox
        label={t('addLanguage', 'Add language')}
        value={null}
        options={free}
        onChange={(code) => code && onChange({ ...value, [code]: '' })}
      />
    </div>
  )
}
