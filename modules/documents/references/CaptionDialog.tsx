import { comma } from '~/packages/core/languages/comma'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { captionInsertRange } from '~/modules/documents/schema/references/captionPlace'
import {
  captionField,
  type CaptionNumbering,
  nextCaptionNumberText,
  numberingOf,
} from '~/modules/documents/schema/references/captionPlan'
import { insertCaption } from '~/modules/documents/schema/references/insertReferences'
import { noteFormats } from '~/modules/documents/schema/notes/notePlan'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useCaptionLabels } from './useCaptionLabels'

const own = 'own'

/** Names what is chosen in the text, with a number that follows it. */
export function CaptionDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { editor, references, setReferences } = useDocumentEditor()
  const settings = useObservable(references)
  const labels = useCaptionLabels()
  const [kind, setKind] = useState(() => (editor.isActive('table') ? labels[1] : labels[0]) ?? '')
  const [words, setWords] = useState('')
  const [place, setPlace] = useState<'above' | 'below'>('below')
  const [excludeLabel, setExcludeLabel] = useState(false)
  const { values, field, check } = useForm({ ownLabel: '' }, (typed) => ({
    ownLabel: kind === own && !typed.ownLabel.trim() && t('caption.nameless', 'Give it a name'),
  }))
  const label = kind === own ? values.ownLabel.trim() : kind
  const [changed, setChanged] = useState<Partial<CaptionNumbering>>({})
  const numbering = { ...numberingOf(settings, label), ...changed }
  const next = { ...settings, captionNumbering: { ...settings.captionNumbering, [label]: numbering } }
  const { before, after } = captionInsertRange(editor.state)
  const number = nextCaptionNumberText(editor.state.doc, next, label, place === 'above' ? before : after)
  const insert = () => {
    if (!check()) return
    const { captionLabels, captionNumbering } = next
    const isNew = kind === own && !labels.includes(label)
    setReferences({ captionNumbering, captionLabels: isNew ? [...captionLabels, label] : captionLabels })
    onClose()
    insertCaption(editor, { label, excludeLabel, words, isAbove: place === 'above' })
  }
  return (
    <Dialog
      title={t('ribbon.insertCaption', 'Insert Caption')}
      text={`${captionField(label, number, excludeLabel)}${words.trim() && `: ${words.trim()}`}`}
      onClose={onClose}
      action={{ label: t('caption.insert', 'Insert caption'), onClick: insert }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="sm:col-span-2">
          <TextField label={t('caption.words', 'Words')} value={words} onChange={setWords} />
        </div>
        <Select
          label={t('caption.kind', 'Kind')}
          value={kind}
          onChange={(value) => {
            setKind(value)
            setChanged({})
          }}
          options={[
            ...labels.map((value) => ({ value, label: value })),
            { value: own, label: t('caption.ownKind', 'A kind of your own…') },
          ]}
        />
        {kind === own ? (
          <TextField {...field('ownLabel')} label={t('caption.ownName', 'Its name')} />
        ) : (
          <span className="max-sm:hidden" />
        )}
        <SegmentedRadioGroup
          label={t('caption.place', 'Place')}
          value={place}
          onChange={setPlace}
          options={[
            { value: 'below', label: t('caption.placeBelow', 'Below') },
            { value: 'above', label: t('caption.placeAbove', 'Above') },
          ]}
        />
        <Select
          label={t('notes.format', 'Written as')}
          value={numbering.format}
          onChange={(format) => setChanged({ ...changed, format })}
          options={Object.entries(noteFormats)
            .filter(([value]) => value !== '*')
            .map(([value, write]) => ({ value, label: [1, 2, 3].map((count) => write?.(count)).join(comma()) }))}
        />
        <Checkbox
          label={t('caption.byChapter', 'Number by chapter')}
          help={t('caption.byChapterHelp', 'Such as 2.1, for all captions of this kind')}
          value={numbering.includeChapter}
          onChange={(includeChapter) => setChanged({ ...changed, includeChapter })}
        />
        {numbering.includeChapter ? (
          <Select
            label={t('caption.chapterLevel', 'Chapters begin with')}
            value={String(numbering.chapterLevel)}
            onChange={(level) => setChanged({ ...changed, chapterLevel: Number(level) })}
            options={[1, 2, 3].map((level) => ({
              value: String(level),
              label: t('caption.headingLevel', 'Heading {{level}}', { level }),
            }))}
          />
        ) : (
          <Checkbox
            label={t('caption.excludeLabel', 'Only the number, without the kind')}
            value={excludeLabel}
            onChange={setExcludeLabel}
          />
        )}
      </div>
    </Dialog>
  )
}
