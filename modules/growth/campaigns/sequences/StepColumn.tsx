import { ArrowDown, ArrowUp, Clock, Mail, Plus, Trash2 } from 'lucide-react'
import { Fragment } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { readableText } from '~/packages/core/marketing/checkSpamTriggers'
import { FileDropArea } from '~/shared/files/FileDropArea'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { hasContent, newStep, type DelayUnit, type Step } from './sequences'
import { useSequenceWords } from './useSequenceWords'

type Props = {
  steps: Step[]
  chosen?: string
  onChoose: (id: string) => void
  onChange: (steps: Step[]) => void
  onFiles: (id: string, files: File[]) => void
  disabled: boolean
}

const twoDays = 2880

/** The mails from top to bottom, each below the wait before it. */
export function StepColumn({ steps, chosen, onChoose, onChange, onFiles, disabled }: Props) {
  const { t } = useTranslation('sequences')
  const { nameOf } = useSequenceWords()
  const change = (id: string, changes: Partial<Step>) =>
    onChange(steps.map((step) => (step.id === id ? { ...step, ...changes } : step)))
  const move = (from: number, to: number) => onChange(steps.toSpliced(from, 1).toSpliced(to, 0, steps[from]!))
  const add = () => {
    const step = newStep(steps.length > 0 ? twoDays : 0)
    onChange([...steps, step])
    onChoose(step.id)
  }
  return (
    <div>
      {steps.map((step, at) => (
        <Fragment key={step.id}>
          <Wait step={step} isFirst={at === 0} onChange={(changes) => change(step.id, changes)} disabled={disabled} />
          <FileDropArea isOn={!disabled} onFiles={(files) => onFiles(step.id, files)}>
            <div
              className={classes(
                'relative flex items-center gap-3 rounded-md border bg-card py-3 ps-4 pe-2 shadow-xs hover:bg-muted',
                step.id === chosen && 'outline-2 -outline-offset-1 outline-primary',
              )}
            >
              <Mail size={16} className="shrink-0 text-muted-foreground" aria-hidden />
              <button
                type="button"
                data-step={step.id}
                aria-pressed={step.id === chosen}
                onClick={() => onChoose(step.id)}
                className="min-w-0 flex-1 text-start text-sm after:absolute after:inset-0"
              >
                <span className="block truncate font-medium">{nameOf(step, at)}</span>
                <span className={classes('block truncate', !hasContent(step.body) && 'text-amber-text')}>
                  {hasContent(step.body) ? (
                    <span className="text-muted-foreground">{excerpt(step)}</span>
                  ) : (
                    t('notWritten', 'Not written yet')
                  )}
                </span>
              </button>
              {!disabled && (
                <span className="relative">
                  <MoreMenu
                    name={nameOf(step, at)}
                    size="sm"
                    entries={[
                      at > 0 && { label: t('moveUp', 'Move up'), icon: ArrowUp, onSelect: () => move(at, at - 1) },
                      at < steps.length - 1 && {
                        label: t('moveDown', 'Move down'),
                        icon: ArrowDown,
                        onSelect: () => move(at, at + 1),
                      },
                      'line',
                      {
                        label: t('common:remove', 'Remove'),
                        icon: Trash2,
                        danger: true,
                        onSelect: () => onChange(steps.filter(({ id }) => id !== step.id)),
                      },
                    ]}
                  />
                </span>
              )}
            </div>
          </FileDropArea>
        </Fragment>
      ))}
      {!disabled && (
        <>
          <span aria-hidden className="ms-6 block h-4 w-px bg-border" />
          <Button icon={Plus} onClick={add}>
            {t('addMail', 'Add mail')}
          </Button>
        </>
      )}
    </div>
  )
}

const excerpt = ({ body, bodyFormat }: Step) =>
  (bodyFormat === 'html' ? readableText(body) : body.replace(/\s+/g, ' ')).slice(0, 160)

type WaitProps = { step: Step; isFirst: boolean; onChange: (changes: Partial<Step>) => void; disabled: boolean }

function Wait({ step, isFirst, onChange, disabled }: WaitProps) {
  const { t } = useTranslation('sequences')
  const { units } = useSequenceWords()
  const options = Object.entries(units).map(([value, label]) => ({ value: value as DelayUnit, label }))
  return (
    <div className="ms-6 flex items-center gap-2 border-s py-3 ps-5 text-sm text-muted-foreground">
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
      <span className="min-w-0 truncate max-sm:hidden">
        {isFirst ? t('afterAdding', 'after somebody was added') : t('afterMail', 'after the mail before')}
      </span>
    </div>
  )
}
