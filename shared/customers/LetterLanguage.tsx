import { compareWords } from '~/packages/core/languages/compareWords'
import { Languages } from 'lucide-react'
import { languageName } from '~/packages/core/languages/languageName'
import { letterLanguages } from '~/packages/core/languages/languageFor'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'

type Props = { value: string; onChange: (language: string) => void }

/** In which language somebody is written to, beside whom it goes to. */
export function LetterLanguage({ value, onChange }: Props) {
  const { t } = useTranslation('letters')
  const name = languageName(value)
  const entries = letterLanguages()
    .map((code) => ({ label: languageName(code), checked: code === value, onSelect: () => onChange(code) }))
    .toSorted((one, other) => compareWords(one.label, other.label))
  return (
    <DropdownMenu
      align="end"
      trigger={
        <Button size="sm" variant="ghost" icon={Languages} aria-label={t('language', 'Language: {{name}}', { name })}>
          {name}
        </Button>
      }
      entries={entries}
    />
  )
}
