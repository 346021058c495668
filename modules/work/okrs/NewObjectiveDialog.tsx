import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOkrChanges } from '~/modules/work/services/useOkrChanges'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'

type Props = { cycleId: string; onClose: () => void; onCreated: (id: string) => void }

/** A goal, and how one will know that it is reached. There is always room for one more key result. */
export function NewObjectiveDialog({ cycleId, onClose, onCreated }: Props) {
  const { t } = useTranslation('work')
  const { create } = useOkrChanges()
  const { values, field, check } = useForm(
    // Whoever tries again after a lost answer makes the same one.
    () => ({ id: crypto.randomUUID(), title: '', keyResults: ['', ''] }),
    ({ title }) => ({ title: !title.trim() && t('okrs.nameless', 'Write down what you want to reach') }),
  )
  const { value: keyResults, onChange: setKeyResults } = field('keyResults')
  const write = (index: number, words: string) => {
    const next = keyResults.with(index, words)
    setKeyResults(next.at(-1) ? [...next, ''] : next)
  }

  function save() {
    if (!check()) return
    create.mutate(
      { ...values, cycleId, title: values.title.trim(), keyResults: keyResults.map((words) => words.trim()) },
      { onSuccess: () => onCreated(values.id) },
    )
  }

  return (
    <Dialog
      title={t('okrs.new', 'New Objective')}
      onClose={onClose}
      action={{ label: t('okrs.create', 'Create objective'), loading: create.isPending, onClick: save }}
    >
      <div className="grid gap-4">
        <TextField {...field('title')} required label={t('okrs.objective', 'What do you want to reach?')} />
        <fieldset className="grid gap-2">
          <legend className="mb-1.5 text-sm font-medium">{t('okrs.howToKnow', 'How will you know?')}</legend>
          {keyResults.map((words, index) => (
            <TextField
              // Rows are only ever added at the end.
              key={index}
              hideLabel
              autoComplete="off"
              label={t('okrs.keyResultNumber', 'Key result {{number}}', { number: index + 1 })}
              placeholder={t('okrs.keyResultNumber', 'Key result {{number}}', { number: index + 1 })}
              value={words}
              onChange={(next) => write(index, next)}
            />
          ))}
        </fieldset>
      </div>
    </Dialog>
  )
}
