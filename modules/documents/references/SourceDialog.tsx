import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { generateCitationTag } from '~/modules/documents/schema/citations/citationLabel'
import {
  type CitationSource,
  emptySource,
  type SourceField,
  sourceKinds,
} from '~/modules/documents/schema/citations/sources'
import { text, type Text } from '~/packages/core/text'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'

const kinds: Record<string, Text> = {
  book: text('editor:sources.book', 'Book'),
  chapter: text('editor:sources.chapter', 'Chapter of a book'),
  article: text('editor:sources.article', 'Article'),
  website: text('editor:sources.website', 'Website'),
  report: text('editor:sources.report', 'Report'),
  misc: text('editor:sources.misc', 'Something else'),
}

const fields: Record<SourceField, Text> = {
  author: text('editor:sources.author', 'Authors'),
  corporateAuthor: text('editor:sources.corporateAuthor', 'Or an organization'),
  title: text('editor:sources.title', 'Title'),
  shortTitle: text('editor:sources.shortTitle', 'Short title'),
  year: text('editor:sources.year', 'Year'),
  container: text('editor:sources.container', 'Appeared in'),
  edition: text('editor:sources.edition', 'Edition'),
  volume: text('editor:sources.volume', 'Volume'),
  issue: text('editor:sources.issue', 'Issue'),
  pages: text('editor:sources.pages', 'Pages'),
  publisher: text('editor:sources.publisher', 'Publisher'),
  city: text('editor:sources.city', 'City'),
  url: text('editor:sources.url', 'Web address'),
  accessed: text('editor:sources.accessed', 'Accessed on'),
}
const wide = new Set<SourceField>(['author', 'title', 'container', 'url'])

type Props = {
  /** Nothing for a new one. */
  source?: CitationSource
  takenTags: string[]
  /** Offers to put a new source into the shared list, too. */
  canShare: boolean
  isSaving: boolean
  onSave: (source: CitationSource, extra: { alsoShared: boolean }) => void
  onCancel: () => void
}

/** Describes one source. What its kind does not have is not asked. */
export function SourceDialog({ source, takenTags, canShare, isSaving, onSave, onCancel }: Props) {
  const { t } = useTranslation('editor')
  const [alsoShared, setShared] = useState(false)
  const taken = takenTags.filter((tag) => tag !== source?.tag)
  const tagOf = (draft: CitationSource) => draft.tag.trim() || generateCitationTag(draft, taken)
  const { values, field, check } = useForm(source ?? { ...emptySource, type: 'book' }, (draft) => ({
    tag:
      taken.includes(tagOf(draft)) &&
      t('sources.tagTaken', '“{{tag}}” is the name of another source', { tag: tagOf(draft) }),
    title:
      ![draft.title, draft.author, draft.corporateAuthor].some((words) => words.trim()) &&
      t('sources.nameless', 'Give it a title or an author'),
  }))
  const save = () => check() && onSave({ ...values, tag: tagOf(values), placeholder: false }, { alsoShared })
  return (
    <Dialog
      title={source ? t('sources.editTitle', 'Edit source') : t('sources.newTitle', 'New source')}
      onClose={onCancel}
      action={{ label: t('sources.save', 'Save source'), onClick: save, loading: isSaving }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          {...field('type')}
          label={t('sources.kind', 'Kind')}
          value={Object.hasOwn(kinds, values.type) ? values.type : 'misc'}
          options={Object.entries(kinds).map(([value, { key, english }]) => ({ value, label: t(key, english) }))}
        />
        <TextField
          {...field('tag', 'at once')}
          label={t('sources.tag', 'Name in the text')}
          placeholder={generateCitationTag(values, taken)}
        />
        {(sourceKinds[values.type] ?? sourceKinds.misc ?? []).map((name) => (
          <div key={name} className={wide.has(name) ? 'sm:col-span-2' : undefined}>
            <TextField
              {...field(name)}
              label={t(fields[name].key, fields[name].english)}
              help={name === 'author' ? t('sources.authorHelp', 'Such as “Kell, Ana; Moss, Ben”') : undefined}
            />
          </div>
        ))}
        {canShare && !source && (
          <div className="sm:col-span-2">
            <Checkbox
              label={t('sources.alsoShared', 'Also add it to the list that all documents share')}
              value={alsoShared}
              onChange={setShared}
            />
          </div>
        )}
      </div>
    </Dialog>
  )
}
