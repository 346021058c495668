import { useMutation, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { RadioGroup } from '~/shared/ui/RadioGroup'
import { showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { invokeGlintoFunction } from '~/modules/create/shortVideos/coachCalls'

type Props = { id: string; onClose: () => void; onSkipped?: () => void }

/** Asks why an idea does not fit, so that the next ones do. */
export function SkipDialog({ id, onClose, onSkipped }: Props) {
  const { t } = useTranslation('glinto')
  const queryClient = useQueryClient()
  const [skipReason, setReason] = useState('not_me')
  const [skipDetails, setDetails] = useState('')
  const skip = useMutation({
    mutationFn: () =>
      invokeGlintoFunction('update-suggestion-status', {
        suggestionId: id,
        status: 'skipped',
        skipReason,
        skipDetails,
      }),
    meta: { failureTitle: t('skip.failed', 'The idea could not be skipped') },
    onSuccess: async () => {
      showToast({ kind: 'info', title: t('skip.thanks', "Got it! We'll use this to improve future suggestions.") })
      await queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
      onClose()
      onSkipped?.()
    },
  })
  return (
    <Dialog
      title={t('skip.title', 'Skip this idea')}
      text={t('skip.text', 'Another one takes its place')}
      size="sm"
      onClose={onClose}
      action={{ label: t('skip.skip', 'Skip'), onClick: () => skip.mutate(), loading: skip.isPending }}
    >
      <div className="grid gap-4">
        <RadioGroup
          label={t('skip.why', 'Why?')}
          value={skipReason}
          onChange={setReason}
          options={[
            { value: 'not_me', label: t('skip.notMe', 'It does not sound like me') },
            { value: 'no_time', label: t('skip.noTime', 'It takes too long') },
            { value: 'done', label: t('skip.done', 'I have done this before') },
            { value: 'other', label: t('skip.other', 'Something else') },
          ]}
        />
        <Textarea
          label={t('skip.details', 'What would fit better?')}
          rows={2}
          maxLength={2000}
          value={skipDetails}
          onChange={setDetails}
        />
      </div>
    </Dialog>
  )
}
