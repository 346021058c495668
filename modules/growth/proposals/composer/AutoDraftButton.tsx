import { useMutation } from '@tanstack/react-query'
import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { itemsOf, type ProposalItem } from '~/modules/growth/proposals/proposals'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'

type Draft = { items: ProposalItem[]; templateId: string | null; rationale: string }
type Props = { dealId: string; mode: string; onApply: (draft: Draft) => void }

/** Proposes what to offer, from what is known of the deal. */
export function AutoDraftButton({ dealId, mode, onApply }: Props) {
  const { t } = useTranslation('proposals')
  const draft = useMutation({
    mutationFn: async () => {
      const answer = await callFunction('compose-deal-document', { dealId, mode })
      if (!answer) throw new Error('Empty response from compose-deal-document')
      return answer
    },
    onSuccess: (answer) => {
      const items = itemsOf(answer.suggested_line_items)
      onApply({ items, templateId: answer.suggested_template_id ?? null, rationale: answer.rationale ?? '' })
      if (items.length > 0) showToast({ title: t('autoDraftReady', 'Draft ready — review before sending') })
    },
    onError: (error) => {
      console.error('[AutoDraftButton] compose-deal-document failed', error)
      showToast({ kind: 'error', title: t('autoDraftFailed', 'Could not auto-draft. You can still build manually.') })
    },
    meta: { tellsFailure: true },
  })
  return (
    <Button icon={Sparkles} loading={draft.isPending} onClick={() => draft.mutate()}>
      {t('autoDraft', 'Auto-draft from deal')}
    </Button>
  )
}
