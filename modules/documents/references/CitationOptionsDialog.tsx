import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type CitationOptions, formatCitationLabel } from '~/modules/documents/schema/citations/citationLabel'
import { type CitationSource, isNumbered } from '~/modules/documents/schema/citations/sources'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = {
  /** Nothing where it was deleted. */
  source?: CitationSource
  style: string
  options: CitationOptions
  onApply: (options: CitationOptions) => void
  onCancel: () => void
}

/** What one citation says differently of its source: pages, words around it, and what is left out. */
export function CitationOptionsDialog({ source, style, options, onApply, onCancel }: Props) {
  const { t } = useTranslation('editor')
  const [draft, setDraft] = useState<CitationOptions>({
    pages: options.pages ?? '',
    prefix: options.prefix ?? '',
    suffix: options.suffix ?? '',
    suppressAuthor: options.suppressAuthor === true,
    suppressYear: options.suppressYear === true,
    suppressTitle: options.suppressTitle === true,
  })
  const typed = (name: 'pages' | 'prefix' | 'suffix', label: string) => (
    <TextField label={label} value={draft[name] ?? ''} onChange={(words) => setDraft({ ...draft, [name]: words })} />
  )
  const left = (name: 'suppressAuthor' | 'suppressYear' | 'suppressTitle', label: string) => (
    <Checkbox label={label} value={draft[name] === true} onChange={(value) => setDraft({ ...draft, [name]: value })} />
  )
  return (
    <Dialog
      title={t('citations.options', 'Change citation')}
      text={source ? source.title || source.tag : t('citations.noSource', 'Its source is no longer in this document')}
      size="sm"
      onClose={onCancel}
      action={{ label: t('citations.apply', 'Change citation'), onClick: () => onApply(draft) }}
    >
      <div className="grid gap-4">
        {typed('pages', t('citations.pages', 'Pages'))}
        {typed('prefix', t('citations.prefix', 'Words before'))}
        {typed('suffix', t('citations.suffix', 'Words after'))}
        {!isNumbered(style) && (
          <fieldset className="grid justify-items-start gap-2.5">
            <legend className="mb-1.5 text-sm font-medium">{t('citations.leaveOut', 'Leave out')}</legend>
            {left('suppressAuthor', t('citations.author', 'Author'))}
            {left('suppressYear', t('citations.year', 'Year'))}
            {left('suppressTitle', t('citations.title', 'Title'))}
          </fieldset>
        )}
        {source && (
          <p className="text-sm text-muted-foreground">
            {t('citations.preview', 'In the text: {{words}}', {
              words: formatCitationLabel(source, style, draft) || '–',
              interpolation: { escapeValue: false },
            })}
          </p>
        )}
      </div>
    </Dialog>
  )
}
