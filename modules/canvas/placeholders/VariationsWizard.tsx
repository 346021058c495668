/*
 * Leads from a table to designs in four steps: choose the table, match its columns, preview the
 * rows, make the designs. The outer component first reads the draft kept for the open design and
 * then mounts the inner one, which owns the draft from there on. Every step changes it through one
 * function that sets the state and stores it, so a wizard that was closed opens again where it was
 * left. While a run for this design is going on, the wizard stays at the last step.
 */
import { useEffect, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { BatchGenerateHelpCard } from '~/shared/merging/BatchGenerateHelpCard'
import { ColumnMatching } from '~/shared/merging/ColumnMatching'
import { matchMergeColumns } from '~/shared/merging/matchColumns'
import type { MergeTable } from '~/shared/merging/mergeTable'
import { MergeStepIndicator } from '~/shared/merging/MergeStepIndicator'
import { TableChoice } from '~/shared/merging/TableChoice'
import { Button } from '~/shared/ui/Button'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { WindowDialog } from '~/shared/ui/WindowDialog'
import { MakeStep } from './MakeStep'
import { variationsRuns } from './makeVariations'
import { createPictureCopies } from './pictureCopies'
import { PreviewStep } from './PreviewStep'
import { RowPages } from './RowPages'
import { usePlaceholderEntries } from './usePlaceholderEntries'
import { mergeFieldsOf, type VariationsDraft } from './variations'
import { findVariations, keepVariations } from './variationsDraft'
import { WizardBody } from '~/shared/merging/WizardBody'

/**
 * The step is part of the draft and therefore kept along with it.
 */
type Step = VariationsDraft['step']
type Props = { name: string; onClose: () => void }

/** Makes one design of a table: a version of the open one for each row. */
export function VariationsWizard(props: Props) {
  const { designId } = useCanvasEditor()
  // Two kinds of nothing: undefined means still reading, an object without a draft means that none
  // was kept.
  const [found, setFound] = useState<{ draft?: VariationsDraft }>()
  useEffect(() => {
    // Keeps an answer that comes after closing, or after a change to another design, from being
    // set.
    let isGone = false
    void findVariations(designId).then((draft) => !isGone && setFound({ draft }))
    return () => {
      isGone = true
    }
  }, [designId])
  // Waits for the reading to end, because the inner component takes kept as its first state and
  // would not notice one that came later.
  return found && <OpenedWizard {...props} kept={found.draft} />
}

function OpenedWizard({ name, onClose, kept }: Props & { kept?: VariationsDraft }) {
  const { t } = useTranslation('editor')
  const { designId } = useCanvasEditor()
  const userId = useUserId()
  const { entries, nameOf } = usePlaceholderEntries()
  const [draft, setDraft] = useState(kept)
  // The function form creates the copies once per opened wizard. Created on each render, they
  // would forget what has been fetched.
  const [copies] = useState(() => createPictureCopies(userId))
  const [isHelpClosed, setHelpClosed] = usePersistedState('zorvex:projects:variations-help', false)
  const running = useObservable(variationsRuns).get(designId)
  const fields = mergeFieldsOf(entries, nameOf)
  // A run goes before whatever step the draft names; without a draft the wizard begins at the
  // table.
  const step: Step = running ? 'make' : (draft?.step ?? 'table')

  // Draft changes go through here so that screen and storage hold the same. The storing is not
  // waited for.
  const change = (next: VariationsDraft | undefined) => {
    setDraft(next)
    void keepVariations(designId, next)
  }
  // A new table starts afresh: columns are matched anew, and leftOut is emptied because its row
  // numbers belong to the old table. The new designId then stays the same through later edits,
  // since these spread the draft.
  const takeTable = (table: MergeTable, fileName?: string) => {
    const matching = matchMergeColumns(fields, table)
    change({ table, fileName, matching, leftOut: [], step: 'columns', designId: crypto.randomUUID() })
  }
  // Does nothing without a draft, so the indicator cannot lead past the table before there is one.
  const go = (next: Step) => draft && change({ ...draft, step: next })
  // One matched column is enough to go on; placeholders without one are allowed.
  const isMatched = !!draft && Object.keys(draft.matching).length > 0
  const order: Step[] = ['table', 'columns', 'preview', 'make']
  // At the preview this is 2, so the columns count as done (2 > 1) and the preview does not yet (2
  // > 2 is false). Going back to the columns takes their mark away again.
  const reached = order.indexOf(step)
  const steps = [
    { id: 'table', label: t('variations.table', 'Table'), done: !!draft },
    { id: 'columns', label: t('variations.columns', 'Columns'), done: isMatched && reached > 1 },
    { id: 'preview', label: t('variations.preview', 'Preview'), done: isMatched && reached > 2 },
    { id: 'make', label: t('variations.make', 'Make'), done: false },
  ]
  // Undefined without a draft, so the branches for preview and making are passed over and the
  // table choice is shown.
  const shared = draft && { draft, fields, copies, onChange: change }
  return (
    <WindowDialog
      title={t('smartPlaceholders.generateVariations', 'Generate variations')}
      note={name}
      head={
        <MergeStepIndicator steps={steps} currentStep={step} onStep={running ? undefined : (id) => go(id as Step)} />
      }
      onClose={onClose}
    >
      {step === 'preview' && shared ? (
        <PreviewStep {...shared} onBack={() => go('columns')} onNext={() => go('make')} />
      ) : step === 'make' && shared ? (
        <MakeStep {...shared} name={name} onBack={() => go('preview')} onClose={onClose} />
      ) : (
        <WizardBody
          page={<RowPages fields={fields} draft={draft} copies={copies} place={0} />}
          footer={
            step === 'columns' ? (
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
                <Button variant="primary" onClick={() => go('columns')}>
                  {t('variations.toColumns', 'Match columns')}
                </Button>
              )
            )
          }
        >
          {step === 'columns' && draft ? (
            <>
              <p className="text-sm text-muted-foreground">
                {t('variations.columnsText', 'Which column fills which placeholder')}
              </p>
              <ColumnMatching
                fields={fields}
                table={draft.table}
                matching={draft.matching}
                onChange={(matching) => change({ ...draft, matching })}
              />
              {!isMatched && (
                <p role="alert" className="text-sm text-amber-text">
                  {t('variations.unmatched', 'Choose a column for at least one placeholder')}
                </p>
              )}
            </>
          ) : (
            <>
              {!isHelpClosed && <BatchGenerateHelpCard onDismiss={() => setHelpClosed(true)} />}
              <TableChoice table={draft?.table} fileName={draft?.fileName} onTable={takeTable} />
            </>
          )}
        </WizardBody>
      )}
    </WindowDialog>
  )
}
