import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { useModeration } from './eventsData'

const linesOf = (text: string) =>
  [
    ...new Set(
      text
        .split('\n')
        .map((line) => line.trim())
        .filter(Boolean),
    ),
  ].slice(0, 10)

/** Asks all guests something. It takes the place of the poll before. */
export function NewPollDialog({ eventId, onClose }: { eventId: string; onClose: () => void }) {
  const { t } = useTranslation('social')
  const [id] = useState(() => crypto.randomUUID())
  const { ask } = useModeration(eventId)
  const { values, field, check } = useForm({ text: '', options: '' }, ({ text, options }) => ({
    text: !text.trim() && t('pollQuestionMissing', 'Enter a question'),
    options: linesOf(options).length < 2 && t('pollOptionsMissing', 'Enter two answers or more, each on its own line'),
  }))
  const save = () => {
    if (check()) ask.mutate({ id, text: values.text.trim(), options: linesOf(values.options) }, { onSuccess: onClose })
  }
  return (
    <Dialog
      title={t('newPoll', 'New poll')}
      size="sm"
      onClose={onClose}
      action={{ label: t('askGuests', 'Ask the guests'), loading: ask.isPending, onClick: save }}
    >
      <div className="grid gap-4">
        <TextField label={t('pollQuestion', 'Question')} maxLength={200} {...field('text')} />
        <Textarea
          label={t('pollOptions', 'Answers')}
          help={t('pollOptionsHelp', 'One on each line')}
          {...field('options')}
        />
      </div>
    </Dialog>
  )
}
