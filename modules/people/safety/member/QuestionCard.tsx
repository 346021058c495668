/*
 * Draws one checklist question with its three answers and, once one is chosen, room for a note and
 * a photo. The card keeps no answer itself: it shows what it is given and reports each change
 * upwards, where InspectScreen stores it.
 */
import { PhotosField } from '~/modules/people/safety/PhotosField'
import type { Answer } from '~/modules/people/safety/safety'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'
import { Textarea } from '~/shared/ui/Textarea'

type Props = {
  inspectionId: string
  /**
   * The title is that of the section. An empty one leaves out the small line above the question.
   */
  question: { text: string; title: string }
  answer: Answer | undefined
  /**
   * For choosing a value, which also sets the points and may move a phone to the next question.
   */
  onAnswer: (value: Answer['value']) => void
  /**
   * For a note or a photo. It carries just the changed field, and the caller merges it into the
   * answer.
   */
  onChange: (changes: Partial<Answer>) => void
}

/** One question, large enough for gloves. What is not right can get a word and a photo. */
export function QuestionCard({ inspectionId, question, answer, onAnswer, onChange }: Props) {
  const { t } = useTranslation('safety')
  const values: { value: Answer['value']; label: string; look: string }[] = [
    { value: 'yes', label: t('answer.yes', 'Yes'), look: 'border-green bg-green-soft text-green-text' },
    { value: 'no', label: t('answer.no', 'No'), look: 'border-red bg-red-soft text-red-text' },
    { value: 'na', label: t('answer.na', 'Does not apply'), look: 'border-foreground bg-muted' },
  ]
  // The note field appears for "no", and stays for another value while a note is there, so text
  // already written does not vanish from view. One photo is stored per answer but PhotosField
  // works with lists, so it is wrapped going in and unpacked coming out: an empty list clears the
  // photo.
  return (
    <fieldset className="grid gap-4 rounded-lg border bg-card p-5">
      <legend className="contents">
        <span>
          {question.title && <span className="block text-xs text-muted-foreground">{question.title}</span>}
          <span className="mt-1 block text-lg font-medium">{question.text}</span>
        </span>
      </legend>
      <div className="grid grid-cols-3 gap-2">
        {values.map(({ value, label, look }) => (
          <button
            key={value}
            type="button"
            aria-pressed={answer?.value === value}
            onClick={() => onAnswer(value)}
            className={classes(
              'min-h-12 rounded-md border px-2 text-sm font-medium',
              answer?.value === value ? look : 'border-input bg-card hover:bg-hover',
            )}
          >
            {label}
          </button>
        ))}
      </div>
      {answer && (
        <>
          {(answer.value === 'no' || answer.note) && (
            <Textarea
              rows={2}
              label={t('answer.note', 'What is wrong?')}
              value={answer.note ?? ''}
              onChange={(note) => onChange({ note })}
            />
          )}
          <PhotosField
            place={{ table: 'plotvex_inspections', id: inspectionId }}
            photos={answer.photo ? [answer.photo] : []}
            most={1}
            onChange={([photo]) => onChange({ photo })}
          />
        </>
      )}
    </fieldset>
  )
}
