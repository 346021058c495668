import { Camera, CircleCheck, Paperclip, Video } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'
import { blobOfDataUrl } from '~/shared/files/dataUrl'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import { Textarea } from '~/shared/ui/Textarea'
import { AttachmentChip } from './AttachmentChip'
import type { FeedbackConfig } from './feedbackConfig'
import { takePagePicture } from './pagePicture'
import { RecordingBar } from './RecordingBar'
import { RecordingPreview } from './RecordingPreview'
import { ticketPriorities, type FeedbackMode, type TicketPriority } from './supportRequest'
import { useFeedbackForm } from './useFeedbackForm'
import { canRecordScreen, useScreenRecording } from './useScreenRecording'

type Props = { config: FeedbackConfig; mode: FeedbackMode; onClose: () => void }

/** Reports a problem, an idea or a question to support, with whatever helps to understand it. */
export function FeedbackForm({ config, mode, onClose }: Props) {
  const { t } = useTranslation('feedback')
  const { values, types, change, addFiles, takePaste, hasDiagnostics, send, submit } = useFeedbackForm(config, mode)
  const { capture } = config
  const recording = useScreenRecording((recordingBlob) => change({ recordingBlob }))
  const [isPicturing, setPicturing] = useState(false)
  const [picture, setPicture] = useState<File>()
  const fileField = useRef<HTMLInputElement>(null)

  const takePicture = async () => {
    setPicturing(true)
    try {
      const screenshotDataUrl = await takePagePicture()
      change({ screenshotDataUrl })
      setPicture(new File([blobOfDataUrl(screenshotDataUrl)], 'screenshot.png', { type: 'image/png' }))
    } catch {
      showToast({ kind: 'error', title: t('pictureFailed', 'The page could not be pictured') })
    } finally {
      setPicturing(false)
    }
  }

  if (submit.data) return <SentReport {...submit.data} onClose={onClose} />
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
      action={{ label: t('send', 'Send'), onClick: send, loading: submit.isPending }}
    >
      {/* A picture may be pasted into any field. */}
      <div className="grid gap-4" onPaste={takePaste}>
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
          required={config.requireDescription ?? true}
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
          <div className="max-w-52">
            <Select
              label={t('priority', 'How urgent is it?')}
              placeholder={t('priorityNone', 'Not said')}
              options={priorities.map((value) => {
                const { key, english } = ticketPriorities[value]
                return { value, label: t(key, english) }
              })}
              value={values.priority}
              onChange={(priority) => change({ priority })}
            />
          </div>
        )}
        <div className="flex flex-wrap gap-2">
          {capture.screenshot && (
            <Button size="sm" icon={Camera} loading={isPicturing} onClick={() => void takePicture()}>
              {t('addPicture', 'Add picture of the page')}
            </Button>
          )}
          {capture.screenRecording && canRecordScreen() && (
            <Button size="sm" icon={Video} onClick={() => void recording.start()}>
              {t('record', 'Record the screen')}
            </Button>
          )}
          {capture.userAttachments && (
            <>
              <Button size="sm" icon={Paperclip} onClick={() => fileField.current?.click()}>
                {t('addFiles', 'Add files')}
              </Button>
              <input
                ref={fileField}
                type="file"
                multiple
                hidden
                onChange={(event) => {
                  addFiles([...(event.target.files ?? [])])
                  event.target.value = ''
                }}
              />
            </>
          )}
        </div>
        {(picture || values.recordingBlob || values.files.length > 0) && (
          <div className="flex flex-wrap items-start gap-2">
            {picture && (
              <AttachmentChip
                file={picture}
                onRemove={() => {
                  setPicture(undefined)
                  change({ screenshotDataUrl: undefined })
                }}
              />
            )}
            {values.files.map((file, index) => (
              <AttachmentChip
                key={`${file.name} ${index}`}
                file={file}
                onRemove={() => change({ files: values.files.filter((other) => other !== file) })}
              />
            ))}
            {values.recordingBlob && (
              <RecordingPreview film={values.recordingBlob} onRemove={() => change({ recordingBlob: undefined })} />
            )}
          </div>
        )}
        {hasDiagnostics && (
          <p className="text-xs text-muted-foreground">
            {t('diagnostics', 'The recent errors of this page go along. Passwords and sign-in tokens do not.')}
          </p>
        )}
      </div>
    </Dialog>
  )
}

const priorities = Object.keys(ticketPriorities) as TicketPriority[]

type SentProps = { ticketNumber: string; lostFiles: number; onClose: () => void }

function SentReport({ ticketNumber, lostFiles, onClose }: SentProps) {
  const { t } = useTranslation('feedback')
  const navigate = useNavigate()
  const open = () => {
    onClose()
    void navigate('/settings/tickets')
  }
  return (
    <Dialog
      size="sm"
      title={t('sent', 'Your report has arrived')}
      onClose={onClose}
      footer={<Button onClick={open}>{t('openMine', 'Open My Support')}</Button>}
    >
      <p className="flex gap-3 text-sm">
        <CircleCheck size={20} className="shrink-0 text-green-text" aria-hidden />
        <span>
          {t('sentText', 'It has the number {{number}}. The answer, and how far we are, stand under My Support.', {
            number: ticketNumber,
          })}
          {lostFiles > 0 && (
            <span className="mt-2 block text-red-text">
              {t('lostFiles', {
                count: lostFiles,
                defaultValue_one: '{{count}} file could not be attached.',
                defaultValue_other: '{{count}} files could not be attached.',
              })}
            </span>
          )}
        </span>
      </p>
    </Dialog>
  )
}
