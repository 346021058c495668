/*
 * Turns the list of problems of an automation into two signs of progress and a row of sentences.
 * `MissingLine` reduces the problems to one phase, which `BuilderPhaseSteps` draws as ticked,
 * current or waiting steps. Below that each problem gets its own sentence, which is a button when
 * it belongs to a step. No state is kept here, so everything follows from the `problems` and
 * `isOn` passed in.
 */
import { Check, CircleCheck, CirclePlay, Zap } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import type { Problem } from './problems'

type Phase = 'needs-trigger' | 'needs-action' | 'complete'

/** How far the automation has come: first what it waits for, then what it does. */
export function BuilderPhaseSteps({ phase }: { phase: Phase }) {
  const { t } = useTranslation('automations')
  // The index of the step that is due. `complete` gives 2, one past the last index, so both steps
  // count as done and neither is current.
  const current = { 'needs-trigger': 0, 'needs-action': 1, complete: 2 }[phase]
  const steps = [
    { icon: Zap, label: t('workflowCanvas.trigger', 'Trigger') },
    { icon: CirclePlay, label: t('common:i18n.action', 'Action') },
  ]
  return (
    <ol className="flex shrink-0 items-center gap-1.5">
      {steps.map(({ icon, label }, index) => {
        // With `needs-action`, `current` is 1: step 0 is ticked, step 1 is highlighted and the
        // line between them is filled. With `needs-trigger` it is 0, so step 0 is highlighted and
        // step 1 stays muted.
        const isDone = index < current
        const Icon = isDone ? Check : icon
        return (
          <li
            key={label}
            aria-current={index === current ? 'step' : undefined}
            className="flex items-center gap-1.5 text-xs font-medium"
          >
            {index > 0 && (
              <span aria-hidden className={classes('h-px w-4', isDone || current === 1 ? 'bg-primary' : 'bg-input')} />
            )}
            <span
              className={classes(
                'flex h-6 items-center gap-1 rounded-full px-2',
                isDone && 'bg-primary-soft text-primary-text',
                index === current && 'bg-primary text-primary-foreground',
                index > current && 'bg-muted text-muted-foreground',
              )}
            >
              <Icon size={12} aria-hidden />
              <span className="max-sm:sr-only">{label}</span>
            </span>
          </li>
        )
      })}
    </ol>
  )
}

type Props = { problems: Problem[]; isOn: boolean; onOpen: (nodeId: string) => void }

/** Says what is still missing before it can be switched on, and leads there. */
export function MissingLine({ problems, isOn, onOpen }: Props) {
  const { t } = useTranslation('automations')
  // Builds all the sentences and picks one by `kind`, so a new kind of problem needs an entry
  // here. `label` is used by `setting` alone and falls back to an empty text.
  const say = ({ kind, label = '' }: Problem) =>
    ({
      trigger: t('missing.trigger', 'Choose what it waits for'),
      action: t('missing.action', 'Add something to do'),
      schedule: t('missing.schedule', 'Say how often'),
      gone: t('missing.gone', 'Choose something that is there'),
      setting: t('missing.setting', 'Fill in “{{label}}”', { label }),
      condition: t('missing.condition', 'Finish the condition'),
      choice: t('missing.choice', 'Choose a value'),
      list: t('missing.list', 'Choose a list'),
      goal: t('missing.goal', 'Tell AI what to do'),
      ai: t('missing.ai', 'AI steps do nothing yet: AI is not available here'),
      guard: t('missing.guard', 'Add “Ask for an approval” and nothing else'),
    })[kind]
  // The order counts: a missing trigger wins over a missing action. Other kinds do not hold the
  // phase back, so a lone `setting` problem gives `complete` while its sentence is still listed.
  const phase = problems.some(({ kind }) => kind === 'trigger')
    ? 'needs-trigger'
    : problems.some(({ kind }) => kind === 'action' || kind === 'guard')
      ? 'needs-action'
      : 'complete'
  return (
    <div className="flex flex-wrap items-center gap-x-4 gap-y-2 text-sm">
      <BuilderPhaseSteps phase={phase} />
      <output className="flex min-w-0 flex-wrap gap-x-3 gap-y-1">
        {problems.length === 0 && (
          <span className="flex items-center gap-1.5 text-green-text">
            <CircleCheck size={14} aria-hidden />
            {isOn ? t('missing.isOn', 'It runs by itself') : t('missing.nothing', 'Ready to be switched on')}
          </span>
        )}
        {problems.map((problem, index) => {
          // Taken out as a constant so that the check below also holds inside the click handler,
          // where TypeScript would not keep it for `problem.nodeId`.
          const { nodeId } = problem
          // oxlint-disable-next-line react/no-array-index-key -- two steps may lack the same
          const key = `${nodeId} ${index}`
          // A problem without a node concerns no single step, so there is nothing to open and it
          // stays plain text.
          return nodeId ? (
            <button key={key} type="button" onClick={() => onOpen(nodeId)} className="text-orange-text hover:underline">
              {say(problem)}
            </button>
          ) : (
            <span key={key} className="text-orange-text">
              {say(problem)}
            </span>
          )
        })}
      </output>
    </div>
  )
}
