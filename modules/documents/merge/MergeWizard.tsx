import { TextCursorInput } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { writeText } from '~/modules/documents/body/writeText'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { acceptSuggestions } from '~/shared/writing/document/acceptSuggestions'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ColumnMatching } from '~/shared/merging/ColumnMatching'
import { matchMergeColumns, type MergeField } from '~/shared/merging/matchColumns'
import { MergeStepIndicator } from '~/shared/merging/MergeStepIndicator'
import type { MergeTable } from '~/shared/merging/mergeTable'
import { TableChoice } from '~/shared/merging/TableChoice'
import { WizardBody } from '~/shared/merging/WizardBody'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { WindowDialog } from '~/shared/ui/WindowDialog'
import { LetterView } from './LetterView'
import { MakeLetters } from './MakeLetters'
import { findMerge, keepMerge, type MergeDraft, type MergeStepName } from './mergeDraft'
import { labelMergeTags } from './mergeTag'
import { asMergeTemplate, fieldsOfTemplate } from './mergeTemplate'
import { guessMergeFieldType } from './mergeValues'
import { PreviewLetters } from './PreviewLetters'

const order: MergeStepName[] = ['table', 'fields', 'preview', 'make']

/** "first_name" as people read it. */
const readable = (field: string) => {
  const words = field.replaceAll('_', ' ').trim()
  return words.charAt(0).toUpperCase() + words.slice(1)
}

export const mergeFieldsOf = (template: string, columns: string[]): MergeField[] =>
  fieldsOfTemplate(template, columns).map((tag) => ({
    tag,
    name: readable(tag),
    kind: guessMergeFieldType(tag) === 'image' ? 'image' : 'text',
  }))

/** Writes the open letter to everybody in a table. */
export function MergeWizard({ onClose }: { onClose: () => void }) {
  const { project } = useDocumentEditor()
  const [found, setFound] = useState<{ draft?: MergeDraft }>()
  useEffect(() => {
    let isGone = false
    void findMerge(project.id).then((draft) => !isGone && setFound({ draft }))
    return () => {
      isGone = true
    }
  }, [project.id])
  return found && <OpenedMerge kept={found.draft} onClose={onClose} />
}

function OpenedMerge({ kept, onClose }: { kept?: MergeDraft; onClose: () => void }) {
  const { t } = useTranslation('editor')
  const { editor, project, name } = useDocumentEditor()
  const [draft, setDraft] = useState(kept)
  const letter = useMemo(() => acceptSuggestions(writeText(editor.state.doc)), [editor])
  const template = useMemo(() => asMergeTemplate(letter), [letter])
  const fields = useMemo(() => mergeFieldsOf(template, draft?.table.columns ?? []), [template, draft?.table.columns])
  const change = (next: MergeDraft) => {
    setDraft(next)
    void keepMerge(project.id, next)
  }
  const takeTable = (table: MergeTable, fileName?: string) => {
    const matching = matchMergeColumns(mergeFieldsOf(template, table.columns), table)
    change({ table, fileName, matching, step: 'fields', documentId: crypto.randomUUID() })
  }
  const go = (step: string) => {
    const next = order.find((one) => one === step)
    if (draft && next) change({ ...draft, step: next })
  }
  const step = draft?.step ?? 'table'
  const isMatched = fields.some(({ tag }) => draft?.matching[tag] !== undefined)
  const reached = order.indexOf(step)
  const steps = [
    { id: 'table', label: t('variations.table', 'Table'), done: !!draft },
    { id: 'fields', label: t('merge.fields', 'Fields'), done: isMatched && reached > 1 },
    { id: 'preview', label: t('variations.preview', 'Preview'), done: isMatched && reached > 2 },
    { id: 'make', label: t('variations.make', 'Make'), done: false },
  ]
  if (fields.length === 0)
    return (
      <WindowDialog title={t('merge.title', 'Write to many people')} note={name} onClose={onClose}>
        <EmptyState
          icon={TextCursorInput}
          title={t('merge.noFields', 'This letter has no fields yet')}
          text={t('merge.noFieldsText', 'Add what differs from person to person, such as a name, on the Merge tab.')}
          actions={<Button onClick={onClose}>{t('merge.backToLetter', 'Back to the letter')}</Button>}
        />
      </WindowDialog>
    )
  const shared = draft && { draft, fields, template }
  return (
    <WindowDialog
      title={t('merge.title', 'Write to many people')}
      note={name}
      head={<MergeStepIndicator steps={steps} currentStep={step} onStep={go} />}
      onClose={onClose}
    >
      {shared && step === 'preview' ? (
        <PreviewLetters {...shared} onChange={change} onStep={go} />
      ) : shared && step === 'make' ? (
        <MakeLetters {...shared} onChange={change} onStep={go} onClose={onClose} />
      ) : (
        <WizardBody
          page={<LetterView template={draft ? template : labelMergeTags(letter)} draft={draft} place={0} />}
          footer={
            draft && step === 'fields' ? (
              <>
                <Button variant="ghost" onClick={() => go('table')}>
                  {t('common:back', 'Back')}
                </Button>
                <Button variant="primary" disabled={!isMatched} onClick={() => go('preview')}>
                  {t('variations.toPreview', 'Preview')}
                </Button>
              </>
            ) : (
              draft && (
                <Button variant="primary" onClick={() => go('fields')}>
                  {t('variations.toColumns', 'Match columns')}
                </Button>
              )
            )
          }
        >
          {draft && step === 'fields' ? (
            <FieldsStep draft={draft} fields={fields} onChange={change} />
          ) : (
            <TableChoice table={draft?.table} fileName={draft?.fileName} onTable={takeTable} />
          )}
        </WizardBody>
      )}
    </WindowDialog>
  )
}

type FieldsProps = { draft: MergeDraft; fields: MergeField[]; onChange: (draft: MergeDraft) => void }

/** Which column fills which field, and what is left over on both sides. */
function FieldsStep({ draft, fields, onChange }: FieldsProps) {
  const { t, i18n } = useTranslation('editor')
  const { table, matching } = draft
  const list = (names: string[]) => new Intl.ListFormat(i18n.language).format(names)
  const open = fields.filter(({ tag }) => matching[tag] === undefined)
  const used = new Set(fields.map(({ tag }) => matching[tag]))
  const unused = table.columns.filter((column) => column && !used.has(column))
  return (
    <>
      <p className="text-sm text-muted-foreground">{t('merge.fieldsText', 'Which column fills which field')}</p>
      {open.length > 0 && (
        <p role="alert" className="rounded-md bg-amber-soft p-3 text-sm text-amber-text">
          {t('merge.emptyFields', 'These fields stay empty: {{names}}', {
            names: list(open.map(({ name, tag }) => name ?? tag)),
          })}
        </p>
      )}
      <ColumnMatching {...{ fields, table, matching }} onChange={(next) => onChange({ ...draft, matching: next })} />
      {unused.length > 0 && (
        <p className="text-xs text-muted-foreground">
          {t('merge.unusedColumns', 'Not used in this letter: {{names}}', { names: list(unused) })}
        </p>
      )}
    </>
  )
}
