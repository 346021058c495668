import { useQueryClient } from '@tanstack/react-query'
import { CircleCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { Progress } from '~/shared/ui/Progress'
import { showToast } from '~/shared/ui/showToast'
import { forgetRun, makeVariations, type VariationsRun, variationsRuns } from './makeVariations'
import { EmptyRows } from './EmptyRows'
import { FetchingPictures, NotLookedAt, type StepProps, useRowProblems } from './PreviewStep'
import { RowPages } from './RowPages'
import { useTooLongRows } from './useTooLongRows'
import { WizardBody } from '~/shared/merging/WizardBody'
import { keepVariations } from './variationsDraft'

type Props = StepProps & { name: string; onClose: () => void }

/** Makes the designs, and shows how far that is. */
export function MakeStep(props: Props) {
  const { draft, fields, copies, name, onChange, onBack, onClose } = props
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const userId = useUserId()
  const queryClient = useQueryClient()
  const navigate = useNavigate()
  const addressOf = useProjectAddress()
  const running = useObservable(variationsRuns).get(editor.designId)
  const { problems, waiting } = useRowProblems({ draft, fields, copies })
  const { tooLong, lookAgain } = useTooLongRows(draft)
  const { table, matching, leftOut } = draft
  const places = table.rows.flatMap((_, place) => (leftOut.includes(place) || problems.has(place) ? [] : place))
  const rows = table.rows.filter((_, place) => !leftOut.includes(place) && !problems.has(place))

  const open = (run: VariationsRun) => {
    forgetRun(editor.designId)
    void navigate(addressOf(run.designId, editor.productMode ?? null, editor.effectiveWorkspaceId))
  }
  const tellEnd = (run: VariationsRun) => {
    if (document.querySelector('[data-variations-run]')) return
    if (run.state === 'failed') {
      const title = t('variations.failed', 'The designs could not be made')
      return showToast({ kind: 'error', title, text: run.problem })
    }
    const title = t('variations.made', {
      count: run.done,
      defaultValue_one: 'One design made, with {{count}} page',
      defaultValue_other: 'One design made, with {{count}} pages',
    })
    showToast({ title, action: { label: t('variations.open', 'Open'), onClick: () => open(run) } })
  }
  const make = () =>
    makeVariations(editor, queryClient, {
      designId: draft.designId,
      name: t('variations.name', '{{name}}, all versions', { name }),
      subtitle: t('variations.job', 'A version for each row'),
      userId,
      rows,
      fields,
      matching,
      copies,
      onEnd(run) {
        // The same table again is another design.
        if (run.state === 'done') {
          void keepVariations(editor.designId, { ...draft, step: 'preview', designId: crypto.randomUUID() })
        }
        tellEnd(run)
      },
    })
  const page = <RowPages fields={fields} draft={draft} copies={copies} place={places[0] ?? 0} />
  if (running) {
    const again = () => {
      forgetRun(editor.designId)
      onChange({ ...draft, step: 'preview', designId: crypto.randomUUID() })
    }
    return (
      <RunView
        running={running}
        page={page}
        onOpen={open}
        onRetry={() => {
          forgetRun(editor.designId)
          make()
        }}
        onAgain={again}
        onClose={onClose}
      />
    )
  }
  const left = table.rows.length - places.length
  const long = places.filter((place) => tooLong.has(place)).length
  return (
    <WizardBody
      page={page}
      footer={
        <>
          <Button variant="ghost" onClick={onBack}>
            {t('common:back', 'Back')}
          </Button>
          <Button variant="primary" disabled={rows.length === 0 || waiting > 0} loading={false} onClick={make}>
            {t('variations.makeCount', {
              count: rows.length,
              defaultValue_one: 'Make a design of {{count}} row',
              defaultValue_other: 'Make one design of {{count}} rows',
            })}
          </Button>
        </>
      }
    >
      <h3 className="heading text-lg">
        {t('variations.ready', {
          count: rows.length,
          defaultValue_one: '{{count}} row is ready',
          defaultValue_other: '{{count}} rows are ready',
        })}
      </h3>
      <p className="text-sm text-muted-foreground">
        {t(
          'variations.result',
          'You get one new design that holds the pages of each row, in the order of the table. This design stays as it is.',
        )}
      </p>
      {waiting > 0 && <FetchingPictures />}
      <EmptyRows {...{ draft, fields, onChange }} />
      {lookAgain && <NotLookedAt onRetry={lookAgain} />}
      {long > 0 && (
        <p className="text-sm text-amber-text">
          {t('variations.tooLong', {
            count: long,
            defaultValue_one: '{{count}} row has words that do not fit',
            defaultValue_other: '{{count}} rows have words that do not fit',
          })}
        </p>
      )}
      {left > 0 && (
        <p className="text-sm text-amber-text">
          {t('variations.leftOut', {
            count: left,
            defaultValue_one: '{{count}} row is left out',
            defaultValue_other: '{{count}} rows are left out',
          })}
        </p>
      )}
    </WizardBody>
  )
}

type RunProps = {
  running: NonNullable<ReturnType<ReturnType<typeof variationsRuns.get>['get']>>
  page: ReactNode
  onOpen: (run: VariationsRun) => void
  onRetry: () => void
  onAgain: () => void
  onClose: () => void
}

function RunView({ running, page, onOpen, onRetry, onAgain, onClose }: RunProps) {
  const { t } = useTranslation('editor')
  const run = useObservable(running.run)
  const { state, done, total, problem } = run
  // Where the button stood that began it: a double click presses nothing else.
  const goOn = (
    <Button loading={false} onClick={onClose}>
      {t('variations.goOn', 'Keep working')}
    </Button>
  )
  const buttons = {
    running: (
      <>
        <Button variant="ghost" loading={false} onClick={running.stop}>
          {t('variations.stop', 'Stop and keep the finished ones')}
        </Button>
        {goOn}
      </>
    ),
    storing: goOn,
    done: (
      <>
        <Button variant="ghost" onClick={onAgain}>
          {t('variations.again', 'Make more')}
        </Button>
        <Button variant="primary" loading={false} onClick={() => onOpen(run)}>
          {t('variations.openDesign', 'Open the new design')}
        </Button>
      </>
    ),
    failed: (
      <>
        <Button variant="ghost" onClick={onAgain}>
          {t('common:back', 'Back')}
        </Button>
        <Button variant="primary" onClick={onRetry}>
          {t('common:tryAgain', 'Try again')}
        </Button>
      </>
    ),
  }
  return (
    <WizardBody page={page} footer={buttons[state]}>
      <div data-variations-run className="grid gap-3">
        {state === 'done' ? (
          <h3 className="heading flex items-center gap-2 text-lg">
            <CircleCheck size={20} className="text-green-text" aria-hidden />
            {t('variations.made', {
              count: done,
              defaultValue_one: 'One design made, with {{count}} page',
              defaultValue_other: 'One design made, with {{count}} pages',
            })}
          </h3>
        ) : state === 'failed' ? (
          <div role="alert">
            <h3 className="heading text-lg">{t('variations.failed', 'The designs could not be made')}</h3>
            <p className="mt-1 text-sm text-red-text">{problem}</p>
          </div>
        ) : (
          <>
            <h3 className="heading text-lg">{t('variations.making', 'Making the designs')}</h3>
            <Progress label={t('variations.making', 'Making the designs')} value={done / total} />
            <output className="tnum text-sm text-muted-foreground">
              {state === 'storing'
                ? t('variations.storing', 'Saving them as one design…')
                : t('find.place', '{{current}} of {{count}}', { current: done, count: total })}
            </output>
          </>
        )}
      </div>
    </WizardBody>
  )
}
