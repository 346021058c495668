import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useBrandName } from '~/packages/core/brand/useBrandName'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { recordFilm } from '~/shared/recording/recordFilm'
import { useFilmGuard } from '~/shared/recording/useFilmGuard'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { Textarea } from '~/shared/ui/Textarea'
import { accentOf } from './accentOf'
import { FeedbackAttachments } from './FeedbackAttachments'
import type { FeedbackConfig } from './feedbackConfig'
import { takePagePicture } from './pagePicture'
import { SentReport } from './SentReport'
import { ticketPriorities, type FeedbackMode, type FeedbackPlace, type TicketPriority } from './supportRequest'
import { useFeedbackForm } from './useFeedbackForm'

/** A little less than support takes, in bytes. */
const largestFilm = 190 * 1024 ** 2

type Props = {
  config: FeedbackConfig
  mode: FeedbackMode
  place?: FeedbackPlace
  isOfEditor?: boolean
  onClose: () => void
}

/** Reports a problem, an idea or a question to support or to the own team, with whatever helps to understand it. */
export function FeedbackForm({ config, mode, place, isOfEditor = false, onClose }: Props) {
  const { t } = useTranslation('feedback')
  const form = useFeedbackForm(config, mode, place, isOfEditor)
  const { change, submit } = form
  const [isRecording, setRecording] = useState(false)
  const { currentWorkspace } = useCurrentWorkspace()
  const brand = useBrandName()
  const { subject, description, recordingBlob } = form.values
  useFilmGuard(recordingBlob !== undefined && !submit.data)

  const { takesPicture } = form
  const addPicture = useEffectEvent((screenshotDataUrl: string) => change({ screenshotDataUrl }))
  useEffect(() => {
    if (!takesPicture) return undefined
    let isOpen = true
    takePagePicture().then(
      (picture) => isOpen && addPicture(picture),
      (error: unknown) => console.warn('The editor could not be pictured:', error),
    )
    return () => void (isOpen = false)
  }, [takesPicture])

  if (submit.data) return <SentReport {...submit.data} place={form.place} onClose={onClose} />
  // What was typed waits until the recorder is closed.
  if (isRecording) return null
  const record = async () => {
    setRecording(true)
    try {
      await recordFilm({
        action: t('attachRecording', 'Add to the message'),
        largest: largestFilm,
        take: (recordingBlob) => change({ recordingBlob }),
      })
    } finally {
      setRecording(false)
    }
  }
  const titles = {
    feedback: t('title', 'Report or ask'),
    support: t('titleSupport', 'Ask support'),
    'feature-request': t('titleIdea', 'Suggest a feature'),
  }
  return (
    <Dialog
      title={config.theme?.title || titles[mode]}
      accent={accentOf(config)}
      onClose={onClose}
      isFilled={[subject, description, recordingBlob].some(Boolean)}
      action={{ label: t('send', 'Send'), onClick: form.send, loading: submit.isPending }}
    >
      <div className="grid gap-4">
        {mode === 'feedback' && currentWorkspace && (
          <SegmentedRadioGroup
            label={t('place', 'Who is it for?')}
            options={[
              { value: 'product', label: t('placeProduct', 'Support of {{brand}}', { brand: brand }) },
              { value: 'team', label: currentWorkspace.name },
            ]}
            value={form.place}
            onChange={form.setPlace}
          />
        )}
        <FeedbackFields config={config} mode={mode} form={form} onRecord={() => void record()} />
      </div>
    </Dialog>
  )
}

type FieldsProps = {
  config: FeedbackConfig
  mode: FeedbackMode
  form: ReturnType<typeof useFeedbackForm>
  onRecord: () => void
}

/** What the form asks for, as the workspace wants it. */
export function FeedbackFields({ config, mode, form, onRecord }: FieldsProps) {
  const { t } = useTranslation('feedback')
  const { values, types, problems, change, hasDiagnostics } = form
  return (
    // A picture may be pasted into any field.
    <div className="grid gap-4" onPaste={form.takePaste}>
      {mode !== 'feature-request' && (
        <SegmentedRadioGroup
          label={t('type', 'What is it about?')}
          options={types}
          value={values.type}
          onChange={(type) => change({ type })}
        />
      )}
      <TextField
        label={t('subject', 'Subject')}
        required={config.requireSubject}
        value={values.subject}
        onChange={(subject) => change({ subject })}
        problem={problems.subject}
      />
      <Textarea
        label={t('description', 'Description')}
        required={config.requireDescription}
        rows={5}
        placeholder={
          hasDiagnostics ? t('describeProblem', 'What did you do, what happened, and what did you expect?') : undefined
        }
        value={values.description}
        onChange={(description) => change({ description })}
        problem={problems.description}
      />
      {mode === 'feedback' && hasDiagnostics && (
        <PriorityField value={values.priority} onChange={(priority) => change({ priority })} />
      )}
      <FeedbackAttachments
        values={values}
        capture={config.capture}
        onChange={change}
        onFiles={form.addFiles}
        onRecord={onRecord}
      />
      {hasDiagnostics && (
        <p className="text-xs text-muted-foreground">
          {t('diagnostics', 'Recent errors on this page are included. Passwords and sign-in tokens are not.')}
        </p>
      )}
    </div>
  )
}

const priorities = Object.keys(ticketPriorities) as TicketPriority[]

type PriorityProps = { value: TicketPriority | undefined; onChange: (priority: TicketPriority) => void }

function PriorityField({ value, onChange }: PriorityProps) {
  const { t } = useTranslation('feedback')
  return (
    <div className="max-w-52">
      <Select
        label={t('priority', 'How urgent is it?')}
        placeholder={t('priorityNone', 'Not set')}
        options={priorities.map((priority) => {
          const { key, english } = ticketPriorities[priority]
          return { value: priority, label: t(key, english) }
        })}
        value={value}
        onChange={onChange}
      />
    </div>
  )
}
