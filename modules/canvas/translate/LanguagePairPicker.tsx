import { colon } from '~/packages/core/languages/colon'
import { ArrowDown, Check, ChevronDown } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Popover } from '~/shared/ui/Popover'
import { SearchField } from '~/shared/ui/SearchField'
import type { Language } from './designLanguages'

type OptionProps = { language: Language; isSelected: boolean; onSelect: (code: string) => void }

/** One row of a list of languages. */
export const LanguageOption = ({ language: { code, flag, label }, isSelected, onSelect }: OptionProps) => (
  <button
    type="button"
    aria-pressed={isSelected}
    onClick={() => onSelect(code)}
    className={classes(
      'flex min-h-8 pointer-coarse:min-h-11 w-full items-center gap-2 rounded-md px-2 text-start text-sm hover:bg-hover',
      isSelected && 'bg-primary-soft text-primary-text',
    )}
  >
    <span aria-hidden>{flag}</span>
    <span className="min-w-0 flex-1 truncate">{label}</span>
    {isSelected && <Check size={16} aria-hidden />}
  </button>
)

type ChooserProps = {
  label: string
  placeholder: string
  languages: Language[]
  /** Those that were chosen last. */
  recent?: string[]
  value: string | undefined
  onChange: (code: string) => void
}

function LanguageChooser({ label, placeholder, languages, recent = [], value, onChange }: ChooserProps) {
  const { t } = useTranslation('common')
  const [search, setSearch] = useState('')
  const chosen = languages.find(({ code }) => code === value)
  const words = search.trim().toLowerCase()
  const found = languages.filter(({ label: name, code }) => name.toLowerCase().includes(words) || code === words)
  const last = words ? [] : recent.flatMap((code) => languages.find((one) => one.code === code) ?? [])
  return (
    <div>
      <span className="block pb-1 text-xs text-muted-foreground">{label}</span>
      <Popover
        label={label}
        trigger={
          <button
            type="button"
            aria-label={`${label}${colon()}${chosen?.label ?? placeholder}`}
            className="flex h-9 w-full items-center gap-2 rounded-md border bg-card px-3 text-start text-sm hover:bg-hover"
          >
            {chosen && <span aria-hidden>{chosen.flag}</span>}
            <span className={classes('min-w-0 flex-1 truncate', !chosen && 'text-muted-foreground')}>
              {chosen?.label ?? placeholder}
            </span>
            <ChevronDown size={16} aria-hidden className="text-muted-foreground" />
          </button>
        }
      >
        {(close) => {
          const choose = (code: string) => {
            onChange(code)
            close()
          }
          return (
            <div className="grid gap-2">
              <SearchField
                size="sm"
                label={t('panels.translate.search', 'Search languages')}
                value={search}
                onChange={setSearch}
              />
              <div className="max-h-72 overflow-y-auto">
                {last.map((language) => (
                  <LanguageOption
                    key={`last-${language.code}`}
                    language={language}
                    isSelected={language.code === value}
                    onSelect={choose}
                  />
                ))}
                {last.length > 0 && <hr className="my-1" />}
                {found.map((language) => (
                  <LanguageOption
                    key={language.code}
                    language={language}
                    isSelected={language.code === value}
                    onSelect={choose}
                  />
                ))}
              </div>
            </div>
          )
        }}
      </Popover>
    </div>
  )
}

type Props = {
  sourceLanguage: string | undefined
  targetLanguage: string | undefined
  onSourceChange: (code: string) => void
  onTargetChange: (code: string) => void
  sources: Language[]
  targets: Language[]
  recent: string[]
}

/** From which language into which one. */
export function LanguagePairPicker(props: Props) {
  const { sourceLanguage, targetLanguage, onSourceChange, onTargetChange, sources, targets, recent } = props
  const { t } = useTranslation('common')
  return (
    <div className="grid gap-2">
      <LanguageChooser
        label={t('panels.translate.from', 'From')}
        placeholder={t('i18n.sourceLanguage', 'Source language')}
        languages={sources}
        value={sourceLanguage}
        onChange={onSourceChange}
      />
      <span className="mx-auto flex size-6 animate-pop items-center justify-center rounded-full bg-muted text-muted-foreground">
        <ArrowDown size={14} aria-hidden />
      </span>
      <LanguageChooser
        label={t('panels.translate.to', 'To')}
        placeholder={t('i18n.selectTargetLanguage', 'Select target language')}
        languages={targets}
        recent={recent}
        value={targetLanguage}
        onChange={onTargetChange}
      />
    </div>
  )
}
