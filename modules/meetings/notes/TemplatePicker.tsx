import { useQuery } from '@tanstack/react-query'
import { Check, ChevronDown, Star } from 'lucide-react'
import { createElement, useId, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { FieldPopover } from '~/shared/ui/FieldPopover'
import { fieldBox } from '~/shared/ui/fieldBox'
import { FormField } from '~/shared/ui/FormField'
import { SearchField } from '~/shared/ui/SearchField'
import { Tag } from '~/shared/ui/Tag'
import { toneClasses } from '~/shared/ui/tones'
import { templateIconFor, verticalColourFor } from './templateLooks'
import { type NoteTemplate, noteTemplatesQuery, templateTexts } from './templatesData'

function useTemplateWords() {
  const { t } = useTranslation('notes')
  return (template: NoteTemplate) => {
    const known = templateTexts[template.slug]
    return {
      name: known ? t(known.name.key, known.name.english) : template.name,
      description: known ? t(known.description.key, known.description.english) : template.description,
    }
  }
}

type Props = {
  label: string
  value: string | null
  /** Fits what the person does. */
  recommendedVertical?: string | null
  onChange: (templateId: string) => void
}

/** The kind of conversation, after which the summary is laid out. */
export function TemplatePicker({ label, value, recommendedVertical, onChange }: Props) {
  const { t } = useTranslation('notes')
  const [isOpen, setOpen] = useState(false)
  const [search, setSearch] = useState('')
  const valueId = useId()
  const { data: templates = [], isSuccess } = useQuery(noteTemplatesQuery)
  const wordsOf = useTemplateWords()
  const chosen = templates.find(({ id }) => id === value)
  const words = search.trim().toLowerCase()
  const found = templates.filter((template) => {
    const { name, description } = wordsOf(template)
    return `${name} ${description} ${template.name}`.toLowerCase().includes(words)
  })
  const close = () => {
    setOpen(false)
    setSearch('')
  }
  return (
    <FormField label={label}>
      {(control) => (
        <FieldPopover
          isOpen={isOpen}
          onClose={close}
          label={label}
          field={
            <button
              {...control}
              type="button"
              // What is chosen belongs to its name.
              aria-labelledby={`${control['aria-labelledby']} ${valueId}`}
              aria-haspopup="dialog"
              aria-expanded={isOpen}
              onClick={() => setOpen(!isOpen)}
              className={classes(fieldBox(), 'w-full text-start')}
            >
              <span id={valueId} className="min-w-0 flex-1 truncate">
                {chosen ? wordsOf(chosen).name : t('template.none', 'Without a template')}
              </span>
              <ChevronDown size={14} className="shrink-0 text-subtle-foreground" aria-hidden />
            </button>
          }
        >
          <div className="grid w-80 max-w-full gap-2">
            <SearchField
              size="sm"
              label={t('template.search', 'Search templates')}
              value={search}
              onChange={setSearch}
            />
            <ul aria-label={label} className="grid">
              {found.map((template) => (
                <TemplateOption
                  key={template.id}
                  template={{ ...template, ...wordsOf(template) }}
                  iconName={template.name}
                  isSelected={template.id === value}
                  isRecommended={template.industry_vertical === recommendedVertical}
                  onSelect={() => {
                    onChange(template.id)
                    close()
                  }}
                />
              ))}
            </ul>
            {isSuccess && found.length === 0 && (
              <p className="py-4 text-center text-muted-foreground">{t('template.nothing', 'No templates match')}</p>
            )}
          </div>
        </FieldPopover>
      )}
    </FormField>
  )
}

type OptionProps = {
  template: Pick<NoteTemplate, 'name' | 'industry_vertical' | 'therapy_type' | 'description'>
  /** Its English name, which has an icon. */
  iconName?: string
  isSelected: boolean
  isRecommended: boolean
  onSelect: () => void
}

export function TemplateOption({ template, iconName, isSelected, isRecommended, onSelect }: OptionProps) {
  const { t } = useTranslation('notes')
  const { name, industry_vertical, therapy_type, description } = template
  return (
    <li>
      <button
        type="button"
        aria-pressed={isSelected}
        onClick={onSelect}
        className="flex w-full items-center gap-3 rounded-sm px-2 py-1.5 text-start hover:bg-hover"
      >
        <span className="grid size-8 shrink-0 place-items-center rounded-sm bg-muted text-muted-foreground">
          {createElement(templateIconFor(iconName ?? name), { size: 16, 'aria-hidden': true })}
        </span>
        <span className="min-w-0 flex-1">
          <span className="flex items-center gap-1.5">
            <span
              aria-hidden
              className={classes(
                'size-1.5 shrink-0 rounded-full',
                toneClasses[verticalColourFor(industry_vertical)].solid,
              )}
            />
            <span className="truncate font-medium">{name}</span>
            {isRecommended && (
              <Star
                size={12}
                className="shrink-0 fill-current text-amber-text"
                aria-label={t('template.recommended', 'Recommended')}
              />
            )}
            {therapy_type && <Tag>{therapy_type.toUpperCase()}</Tag>}
          </span>
          <span className="block truncate text-xs text-muted-foreground">{description}</span>
        </span>
        {isSelected && <Check size={16} aria-hidden className="shrink-0 text-primary-text" />}
      </button>
    </li>
  )
}
