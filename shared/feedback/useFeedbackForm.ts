import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useFeatureFlags } from '~/packages/core/rights/useFeatureFlags'
import { showToast } from '~/shared/ui/showToast'
import { buildDebugContext, buildDebugReport } from './debugReport'
import type { FeedbackConfig } from './feedbackConfig'
import {
  attachmentsOf,
  feedbackTypes,
  namedPaste,
  supportRequestOf,
  type FeedbackMode,
  type FeedbackPlace,
  type TicketPriority,
} from './supportRequest'
import { useSubmitSupportTicket } from './useSubmitSupportTicket'

export type FeedbackValues = {
  type: string
  subject: string
  description: string
  priority?: TicketPriority
  screenshotDataUrl?: string
  recordingBlob?: Blob
  files: File[]
}

/** What is typed and attached, and its way to support. */
export function useFeedbackForm(
  config: FeedbackConfig,
  mode: FeedbackMode,
  openedFor: FeedbackPlace = 'product',
  isOfEditor = false,
) {
  const { t } = useTranslation()
  const { session } = useOmnarSession()
  const { flags, isFeatureEnabled } = useFeatureFlags()
  const [place, setPlace] = useState(openedFor)
  const [isTried, setTried] = useState(false)
  const submit = useSubmitSupportTicket(config, place, isOfEditor)
  const offered = Object.keys(feedbackTypes).filter((type) => config.feedbackTypes?.includes(type) ?? true)
  const types = (offered.length > 0 ? offered : Object.keys(feedbackTypes)).map((value) => {
    const label = feedbackTypes[value]!
    return { value, label: t(label.key, label.english) }
  })
  const [values, setValues] = useState<FeedbackValues>({
    type: (mode === 'feature-request' && offered.includes('idea') ? 'idea' : types[0]?.value) ?? '',
    subject: '',
    description: '',
    files: [],
  })
  const change = (part: Partial<FeedbackValues>) => setValues((now) => ({ ...now, ...part }))
  const addFiles = (files: File[]) => setValues((now) => ({ ...now, files: [...now.files, ...files] }))

  const takePaste = (event: { clipboardData: DataTransfer; preventDefault: () => void }) => {
    const pictures = [...event.clipboardData.items]
      .filter(({ kind, type }) => kind === 'file' && type.startsWith('image/'))
      .flatMap((item) => item.getAsFile() ?? [])
    if (pictures.length === 0 || !config.capture.userAttachments) return
    event.preventDefault()
    addFiles(pictures.map((file) => namedPaste(file, new Date())))
    showToast({
      title:
        pictures.length === 1
          ? t('feedbackImagePasted', 'Image attached from clipboard')
          : t('feedbackImagesPasted', '{{count}} images attached from clipboard', { count: pictures.length }),
    })
  }

  const hasDiagnostics = values.type === 'bug' && mode !== 'feature-request'
  const lacksSubject = config.requireSubject && !values.subject.trim()
  const lacksDescription = config.requireDescription && !values.description.trim()
  const problems = {
    subject:
      isTried && lacksSubject ? t('feedbackSubjectRequired', 'Please add a subject before submitting.') : undefined,
    description:
      isTried && lacksDescription
        ? t('feedbackDescriptionRequired', 'Please add a description before submitting.')
        : undefined,
  }
  const send = () => {
    const { subject, screenshotDataUrl, recordingBlob, files } = values
    setTried(true)
    if (lacksSubject || lacksDescription) return
    const context = buildDebugContext({ session, featureFlags: flags, isFeatureEnabled })
    const debugReport = hasDiagnostics ? buildDebugReport(context, config.collectExtraMetadata?.()) : undefined
    const label = types.find(({ value }) => value === values.type)?.label
    const request = supportRequestOf({ ...values, mode, label })
    submit.mutate({
      ...request,
      // The team reads there what it is about.
      ...(place === 'team' && subject.trim() && { subject: subject.trim() }),
      attachments: attachmentsOf({ screenshotDataUrl, recordingBlob, debugReport, files }),
    })
  }
  const takesPicture = isOfEditor && config.capture.screenshot
  return {
    values,
    types,
    problems,
    takesPicture,
    place,
    setPlace,
    change,
    addFiles,
    takePaste,
    hasDiagnostics,
    send,
    submit,
  }
}
