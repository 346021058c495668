import { useTranslation } from 'react-i18next'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { Textarea } from '~/shared/ui/Textarea'
import { FeedbackAttachments } from './FeedbackAttachments'
import type { FeedbackConfig } from './feedbackConfig'
import { RecordingBar } from './RecordingBar'
import { SentReport } from './SentReport'
import { ticketPriorities, type FeedbackMode, type TicketPriority } from './supportRequest'
import { useFeedbackForm } from './useFeedbackForm'
import { useScreenRecording } from './useScreenRecording'

type Props = { config: FeedbackConfig; mode: FeedbackMode; onClose: () => void }

/** Reports a problem, an idea or a question to support, with whatever helps to understand it. */
export function FeedbackForm({ config, mode, onClose }: Props) {
  const { t } = useTranslation('feedback')
  const form = useFeedbackForm(config, mode)
  const { values, types, change, hasDiagnostics, submit } = form
  const recording = useScreenRecording((recordingBlob) => change({ recordingBlob }))

  if (submit.data) return <SentReport {...submit.data} onClose={onClose} />
  // What was typed waits below the bar.
  if (recording.isRecording) return <RecordingBar onStop={recording.stop} />
  const titles = {
    feedback: t('title', 'Report or ask'),
    support: t('titleSupport', 'Ask support'),
    'feature-request': t('titleIdea', 'Suggest a feature'),
  }
  return (
    <Dialog
      title={config.theme?.title || titles[mode]}
      onClose={onClose}
      action={{ label: t('send', 'Send'), onClick: form.send, loading: submit.isPending }}
    >
      {/* A picture may be pasted into any field. */}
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
        />
        <Textarea
          label={t('description', 'Description')}
          required={config.requireDescription}
          rows={5}
          placeholder={
            hasDiagnostics
              ? t('describeProblem', 'What did you do, what happened, and what did you expect?')
              : undefined
          }
          value={values.description}
          onChange={(description) => change({ description })}
        />
        {mode === 'feedback' && hasDiagnostics && (
          <PriorityField value={values.priority} onChange={(priority) => change({ priority })} />
        )}
        <FeedbackAttachments
          values={values}
          capture={config.capture}
          onChange={change}
          onFiles={form.addFiles}
          onRecord={() => void recording.start()}
        />
        {hasDiagnostics && (
          <p className="text-xs text-muted-foreground">
            {t('diagnostics', 'Recent errors on this page are included. Passwords and sign-in tokens are not.')}
          </p>
        )}
      </div>
    </Dialog>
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
