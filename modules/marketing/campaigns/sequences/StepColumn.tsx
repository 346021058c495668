import { PointerActivationConstraints } from '@dnd-kit/dom'
import { move as moved } from '@dnd-kit/helpers'
import { PointerSensor } from '@dnd-kit/react'
import { useSortable } from '@dnd-kit/react/sortable'
import { Clock, Plus } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { DragArea } from '~/shared/ui/DragArea'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { newStep, type DelayUnit, type Step } from './sequences'
import type { StepProgress } from './sequencesData'
import { StepCard } from './StepCard'
import { useSequenceWords } from './useSequenceWords'

type Props = {
  steps: Step[]
  /** Of a sequence that has begun for somebody. */
  progress: StepProgress[]
  /** What keeps the sequence from being activated, at its mail. */
  problem?: { at: number; text: string }
  chosen?: string
  /** Whether one goes on to write there. */
  onChoose: (id: string, isWriting?: boolean) => void
  onChange: (steps: Step[]) => void
  onFiles: (id: string, files: File[]) => void
  disabled: boolean
}

const twoDays = 2880
/** A press chooses the mail, a pull carries it. */
const sensors = [
  PointerSensor.configure({ activationConstraints: [new PointerActivationConstraints.Distance({ value: 8 })] }),
]

/** The mails from top to bottom, each below the wait before it. */
export function StepColumn({ steps, progress, problem, chosen, onChoose, onChange, onFiles, disabled }: Props) {
  const { t } = useTranslation('sequences')
  const [carried, setCarried] = useState<Step[]>()
  const shown = carried ?? steps
  const move = (from: number, to: number) => {
    if (to >= 0 && to < steps.length) onChange(steps.toSpliced(from, 1).toSpliced(to, 0, steps[from]!))
  }
  const add = (at: number) => {
    const step = newStep(at > 0 ? twoDays : 0)
    onChange(steps.toSpliced(at, 0, step))
    onChoose(step.id, true)
  }
  return (
    <DragArea
      sensors={sensors}
      onDragOver={(event) => setCarried((before) => moved(before ?? steps, event))}
      onDragEnd={({ canceled }) => {
        if (!canceled && carried) onChange(carried)
        setCarried(undefined)
      }}
    >
      <ol aria-label={t('mails', 'Emails')}>
        {shown.map((step, at) => (
          <Row key={step.id} step={step} at={at} disabled={disabled}>
            {(handle) => {
              const count = progress.find(({ step_id }) => step_id === step.id)
              const change = (changes: Partial<Step>) =>
                onChange(steps.map((one) => (one.id === step.id ? { ...one, ...changes } : one)))
              return (
                <>
                  <Wait
                    step={step}
                    isFirst={at === 0}
                    waiting={count?.waiting ?? 0}
                    onAdd={() => add(at)}
                    onChange={change}
                    disabled={disabled}
                  />
                  <StepCard
                    step={step}
                    at={at}
                    isLast={at === steps.length - 1}
                    isChosen={step.id === chosen}
                    sent={count?.sent ?? 0}
                    problem={problem?.at === at ? problem.text : undefined}
                    handle={handle}
                    onChoose={(isWriting) => onChoose(step.id, isWriting)}
                    onMove={(by) => move(at, at + by)}
                    onRemove={() => onChange(steps.filter(({ id }) => id !== step.id))}
                    onFiles={(files) => onFiles(step.id, files)}
                    disabled={disabled}
                  />
                </>
              )
            }}
          </Row>
        ))}
      </ol>
      {!disabled && (
        <>
          <span aria-hidden className="ms-6 block h-4 w-px bg-border" />
          <Button icon={Plus} onClick={() => add(steps.length)}>
            {t('addMail', 'Add email')}
          </Button>
        </>
      )}
    </DragArea>
  )
}

type RowProps = {
  step: Step
  at: number
  disabled: boolean
  children: (handle: (element: Element | null) => void) => ReactNode
}

/** A mail travels with its wait. */
function Row({ step, at, disabled, children }: RowProps) {
  const { ref, handleRef, isDragging } = useSortable({ id: step.id, index: at, disabled })
  return (
    <li ref={ref} className={classes(isDragging && 'opacity-40')}>
      {children(handleRef)}
    </li>
  )
}

type WaitProps = {
  step: Step
  isFirst: boolean
  waiting: number
  onAdd: () => void
  onChange: (changes: Partial<Step>) => void
  disabled: boolean
}

function Wait({ step, isFirst, waiting, onAdd, onChange, disabled }: WaitProps) {
  const { t } = useTranslation('sequences')
  const { unitsOf, number } = useSequenceWords()
  const options = Object.entries(unitsOf(step.delayAmount)).map(([value, label]) => ({
    value: value as DelayUnit,
    label,
  }))
  return (
    <div className="group/wait relative ms-6 flex items-center gap-2 border-s py-3 ps-5 text-sm text-muted-foreground">
      {!disabled && (
        <button
          type="button"
          aria-label={t('addHere', 'Add an email here')}
          title={t('addHere', 'Add an email here')}
          onClick={onAdd}
          className="touch-target absolute -start-2.5 flex size-5 items-center justify-center rounded-full border bg-card text-foreground opacity-0 group-hover/wait:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
        >
          <Plus size={12} aria-hidden />
        </button>
      )}
      <Clock size={14} aria-hidden />
      <span>{t('wait', 'Wait')}</span>
      <span className="w-14">
        <NumberField
          hideLabel
          size="sm"
          label={t('waitAmount', 'How long to wait')}
          min={0}
          max={999}
          decimals={0}
          disabled={disabled}
          value={step.delayAmount}
          onChange={(amount) => onChange({ delayAmount: amount ?? 0 })}
        />
      </span>
      <span className="w-28">
        <Select
          hideLabel
          size="sm"
          label={t('waitUnit', 'Unit')}
          options={options}
          disabled={disabled}
          value={step.delayUnit}
          onChange={(delayUnit) => onChange({ delayUnit })}
        />
      </span>
      <span className="min-w-0 flex-1 truncate max-sm:hidden">
        {isFirst ? t('afterAdding', 'after somebody was added') : t('afterMail', 'after the email before')}
      </span>
      {waiting > 0 && (
        <span className="tnum ms-auto shrink-0 text-xs">
          {t('waiting', '{{number}} waiting', { number: number(waiting) })}
        </span>
      )}
    </div>
  )
}
