import { useEffect, useState } from 'react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { leaveCall } from '~/modules/meetings/services/call/runningCall'
import { announceRecording } from '~/shared/recording/announceRecording'
import { useRecorder } from '~/modules/meetings/services/recorder/recorderState'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'

/** Nobody is recorded without having heard and read of it: the line stays until they agree or leave. */
export function RecordedNotice() {
  const { t } = useTranslation('meeting')
  const isOwn = useRecorder((own) => own.about?.meetingId !== undefined)
  const recordedBy = useCall((call) => call.recordedBy)
  const recorder = isOwn ? null : recordedBy
  const [agreedTo, setAgreedTo] = useState<string | null>(null)
  const words = t('isRecordedBy', '{{name}} is recording this meeting for notes.', { name: recorder ?? '' })
  const isNew = recorder !== null && recorder !== agreedTo
  useEffect(() => {
    if (isNew) void announceRecording(words)
  }, [isNew, words])
  // Whoever records anew is told of anew.
  if (recorder === null && agreedTo !== null) setAgreedTo(null)
  if (!isNew) return null
  return (
    <div
      role="alert"
      className="mx-2 mb-2 flex shrink-0 flex-wrap items-center justify-center gap-x-3 gap-y-1 rounded-lg bg-red-soft px-3 py-1.5 text-sm font-medium text-red-text md:mx-4"
    >
      <span className="min-w-0">{words}</span>
      <span className="flex gap-2">
        <Button size="sm" variant="soft" onClick={() => setAgreedTo(recorder)}>
          {t('ok', 'OK')}
        </Button>
        <Button size="sm" variant="soft" onClick={() => leaveCall()}>
          {t('leave', 'Leave')}
        </Button>
      </span>
    </div>
  )
}
