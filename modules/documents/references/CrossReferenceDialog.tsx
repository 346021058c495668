import { Link2Off } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { outlineOf } from '~/modules/documents/panels/outline'
import { createPageNumberLookup } from '~/modules/documents/pages/pageBreaks'
import { collectNotes } from '~/modules/documents/schema/notes/notePlan'
import { planCaptions } from '~/modules/documents/schema/references/captionPlan'
import {
  type CrossRefFormat,
  type CrossRefKind,
  targetNodes,
} from '~/modules/documents/schema/references/crossReferences'
import { insertCrossReference, previewCrossReference } from '~/modules/documents/schema/references/insertReferences'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { text, type Text } from '~/packages/core/text'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'

const formats: Record<CrossRefFormat, Text> = {
  full: text('editor:crossRef.full', 'Number and words'),
  labelNumber: text('editor:crossRef.labelNumber', 'Kind and number'),
  headingNumber: text('editor:crossRef.headingNumber', 'Number of the chapter'),
  textOnly: text('editor:crossRef.textOnly', 'Words only'),
  text: text('editor:crossRef.text', 'Words'),
  page: text('editor:crossRef.page', 'Page number'),
  aboveBelow: text('editor:crossRef.aboveBelow', '“above” or “below”'),
}

const formatsOf: Record<CrossRefKind, CrossRefFormat[]> = {
  caption: ['labelNumber', 'full', 'textOnly', 'page', 'aboveBelow'],
  heading: ['text', 'headingNumber', 'page', 'aboveBelow'],
  bookmark: ['text', 'page', 'aboveBelow'],
  footnote: ['labelNumber', 'page', 'aboveBelow'],
}

type Target = { id: string; label: string; level?: number }

/** Refers to something elsewhere in the text, by its number, its words or its page. */
export function CrossReferenceDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { editor, references } = useDocumentEditor()
  const { doc, selection } = editor.state
  const [targets] = useState((): Record<CrossRefKind, Target[]> => {
    const { refs, contents } = collectNotes(doc)
    const notes = new Map(contents.map(({ node }) => [node.attrs.noteId, node.textContent]))
    return {
      caption: planCaptions(doc, references.get())
        .filter(({ captionId }) => captionId)
        .map(({ captionId, fieldText, text: words }) => ({ id: captionId, label: `${fieldText}${words}` })),
      heading: outlineOf(doc).map(({ id, words, level }) => ({ id, label: words, level })),
      bookmark: targetNodes(doc)
        .filter(({ node }) => node.type.name === 'bookmark')
        .map(({ node }) => ({ id: String(node.attrs.name), label: String(node.attrs.name) })),
      footnote: refs.map(({ node: { attrs } }) => ({
        id: String(attrs.noteId),
        label: `${attrs.label} ${notes.get(attrs.noteId) ?? ''}`,
      })),
    }
  })
  const [kind, setKind] = useState<CrossRefKind>(targets.caption.length > 0 ? 'caption' : 'heading')
  const [chosen, setChosen] = useState('')
  const [format, setFormat] = useState<CrossRefFormat>(formatsOf[kind][0] ?? 'full')
  const [isLink, setLink] = useState(true)
  const [search, setSearch] = useState('')
  const found = targets[kind].filter(({ label }) =>
    label.toLocaleLowerCase().includes(search.trim().toLocaleLowerCase()),
  )
  const id = found.some((target) => target.id === chosen) ? chosen : (found[0]?.id ?? '')
  const words = {
    fieldPos: selection.from,
    aboveWord: t('caption.above', 'above'),
    belowWord: t('caption.below', 'below'),
  }
  const preview = previewCrossReference(
    editor,
    references.get(),
    { kind, id, format },
    words,
    createPageNumberLookup(editor),
  )
  return (
    <Dialog
      title={t('ribbon.crossReference', 'Cross-reference')}
      onClose={onClose}
      action={{
        label: t('crossRef.insert', 'Insert reference'),
        disabled: !id,
        onClick: () => {
          onClose()
          insertCrossReference(editor, { kind, id, format, isLink })
        },
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Select
          label={t('crossRef.kind', 'Refers to')}
          value={kind}
          onChange={(next) => {
            setKind(next)
            setFormat(formatsOf[next][0] ?? 'full')
            setSearch('')
          }}
          options={[
            { value: 'caption', label: t('crossRef.caption', 'A caption') },
            { value: 'heading', label: t('crossRef.heading', 'A heading') },
            { value: 'bookmark', label: t('crossRef.bookmark', 'A bookmark') },
            { value: 'footnote', label: t('crossRef.note', 'A note') },
          ]}
        />
        <Select
          label={t('crossRef.format', 'Shows')}
          value={format}
          onChange={setFormat}
          options={formatsOf[kind].map((value) => ({ value, label: t(formats[value].key, formats[value].english) }))}
        />
        <div className="grid gap-2 sm:col-span-2">
          {targets[kind].length > 8 && (
            <SearchField label={t('crossRef.search', 'Search')} value={search} onChange={setSearch} />
          )}
          {found.length === 0 ? (
            <EmptyState size="panel" icon={Link2Off} title={t('crossRef.none', 'There is nothing of this kind yet')} />
          ) : (
            <div
              role="radiogroup"
              aria-label={t('crossRef.targets', 'Where it leads')}
              className="max-h-56 overflow-y-auto rounded-md border p-1"
            >
              {found.map((target, index) => (
                <label
                  // oxlint-disable-next-line react/no-array-index-key -- copies may have the same name for a moment
                  key={`${target.id} ${index}`}
                  style={{ paddingInlineStart: (target.level ?? 1) * 16 - 8 }}
                  className="flex min-h-8 cursor-pointer items-center rounded-sm pe-2 text-sm hover:bg-hover has-checked:bg-primary-soft has-checked:font-medium has-checked:text-primary-text has-focus-visible:ring-2"
                >
                  <input
                    type="radio"
                    name="cross-reference"
                    className="sr-only"
                    checked={target.id === id}
                    onChange={() => setChosen(target.id)}
                  />
                  <span className="truncate">{target.label}</span>
                </label>
              ))}
            </div>
          )}
        </div>
        <Checkbox label={t('crossRef.link', 'A click leads there')} value={isLink} onChange={setLink} />
        <p className="truncate text-sm text-muted-foreground">
          {preview &&
            t('crossRef.preview', 'Reads “{{words}}”', { words: preview, interpolation: { escapeValue: false } })}
        </p>
      </div>
    </Dialog>
  )
}
