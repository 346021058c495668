/*
 * Asks for an optional reason and dismisses a single recommendation with it. The caller mounts the
 * dialog for a row and unmounts it through onClose, which also discards the typed text.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import type { AdRecommendation } from './recommendationsData'
import { useDecideRecommendations } from './useRecommendationActs'
import { useRecommendationWords } from './useRecommendationWords'

/** Why a suggestion is not wanted, for colleagues who wonder later. */
export function DismissDialog({ row, onClose }: { row: AdRecommendation; onClose: () => void }) {
  const { t } = useTranslation('ads')
  const { adRecommendationTitle } = useRecommendationWords()
  const [reason, setReason] = useState('')
  const decide = useDecideRecommendations()
  // Closes on success alone, so after a failure the dialog and its text remain for another try.
  // The reason is trimmed, and one made of spaces is sent as empty, which is allowed. Unlike bulk
  // dismissal, this passes a list with just one row.
  const dismiss = () =>
    decide.mutate({ act: 'dismiss_recommendation', rows: [row], reason: reason.trim() }, { onSuccess: onClose })
  return (
    <Dialog
      size="sm"
      title={t('recommended.dismissTitle', 'Dismiss recommendation')}
      text={adRecommendationTitle(row)}
      onClose={onClose}
      action={{ label: t('recommended.dismiss', 'Dismiss'), onClick: dismiss, loading: decide.isPending }}
    >
      <Textarea
        label={t('recommended.reason', 'Reason')}
        help={t('recommended.reasonHelp', 'Optional. You can bring it back later')}
        value={reason}
        maxLength={1000}
        onChange={setReason}
      />
    </Dialog>
  )
}
