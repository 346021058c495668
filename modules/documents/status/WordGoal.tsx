import { Flag } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import { useObservable } from '~/shared/editor/observable'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { NumberField } from '~/shared/ui/NumberField'
import { Popover } from '~/shared/ui/Popover'

/** How many words there are, and how many there are to be. A click sets the goal. */
export function WordGoal({ words }: { words: number }) {
  const { t, i18n } = useTranslation('editor')
  const { wordGoal, setWordGoal, isReadOnly } = useDocumentEditor()
  const goal = useObservable(wordGoal)
  const number = (value: number) => new Intl.NumberFormat(i18n.language).format(value)
  const count = t('status.words', {
    defaultValue_one: '{{written}} word',
    defaultValue_other: '{{written}} words',
    count: words,
    written: number(words),
  })
  if (isReadOnly) return <span className="tnum">{count}</span>
  const percent = goal ? Math.min(100, Math.round((words / goal) * 100)) : 0
  const isReached = percent === 100
  const label = t('status.wordsLabel', 'Words')
  const trigger = (
    <button
      type="button"
      title={
        goal ? t('status.goal', '{{label}} goal: {{current}}/{{goal}}', { label, current: words, goal }) : undefined
      }
      className="tnum flex h-6 items-center gap-1.5 rounded-sm px-1 hover:bg-hover hover:text-foreground"
    >
      {goal ? (
        <>
          <Flag size={13} className={classes(isReached && 'text-green-text')} aria-hidden />
          {t('status.wordsOf', '{{current}}/{{goal}} words', { current: number(words), goal: number(goal) })}
          <span aria-hidden className="h-1 w-15 overflow-hidden rounded-full bg-pressed">
            <span
              className={classes('block h-full rounded-full', isReached ? 'bg-green' : 'bg-foreground')}
              style={{ width: `${percent}%` }}
            />
          </span>
          {percent}%
        </>
      ) : (
        count
      )}
    </button>
  )
  return (
    <Popover side="top" label={t('status.setGoal', 'Word goal')} trigger={trigger}>
      {(close) => (
        <GoalForm
          goal={goal}
          onSet={(next) => {
            setWordGoal(next)
            close()
          }}
        />
      )}
    </Popover>
  )
}

function GoalForm({ goal, onSet }: { goal: number | null; onSet: (goal: number | null) => void }) {
  const { t } = useTranslation('editor')
  const [typed, setTyped] = useState(goal)
  return (
    <form
      className="grid gap-3"
      onSubmit={(event) => {
        event.preventDefault()
        onSet(typed)
      }}
    >
      <NumberField
        label={t('status.setGoal', 'Word goal')}
        help={t('status.goalHelp', 'How many words you want to write')}
        min={1}
        max={1_000_000}
        step={100}
        decimals={0}
        value={typed}
        onChange={setTyped}
      />
      <div className="flex justify-end gap-2">
        {goal !== null && (
          <Button size="sm" variant="ghost" onClick={() => onSet(null)}>
            {t('status.removeGoal', 'Remove goal')}
          </Button>
        )}
        <Button size="sm" type="submit" variant="primary">
          {t('status.keepGoal', 'Set goal')}
        </Button>
      </div>
    </form>
  )
}
