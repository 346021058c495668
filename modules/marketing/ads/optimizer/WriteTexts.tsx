/*
 * Fills the ads of a form with generated texts at the press of a button. A click checks the form,
 * waits for the copy, merges it through onChange and offers an undo in a toast. A failure is
 * swallowed at the click, because write.isError already shows it beside the button.
 */
import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import type { AdForm } from '~/modules/marketing/ads/campaign/adForm'
import { withCopy, withTextsOf } from './adCopy'
import { useGenerateAdCopy, useHasAdOptimizer } from './useAdOptimizer'

/**
 * onChange takes a function of the present form, so edits made while the answer was on its way are
 * not lost.
 */
type Props = {
  campaignId: string | undefined
  form: AdForm
  onChange: (change: (before: AdForm) => Partial<AdForm>) => void
}

/** Has AI write what the ads of a form say. Undo gives back what stood there. */
export function WriteTexts({ campaignId = 'new', form, onChange }: Props) {
  const { t } = useTranslation('ads')
  const write = useGenerateAdCopy()
  const isOffered = useHasAdOptimizer()
  // Stands after the hooks, which must run in the same order on each render.
  if (!isOffered || form.creatives.length === 0) return null
  const ask = async () => {
    // These creatives are the texts as they stood at the click, and undo returns to them.
    const { name, objective, platform, targeting, creatives } = form
    if (!name.trim() && !objective) {
      const title = t('i18n.pleaseSetACampaignNameAnd', 'Please set a campaign name and objective first')
      return showToast({ kind: 'info', title })
    }
    const copy = await write.mutateAsync({
      campaignId,
      platform,
      objective: objective || 'awareness',
      productInfo: name.trim() || 'Product',
      brandVoice: targeting.interests.join(', ') || undefined,
    })
    // With the switch off the answer is empty and not an error, so the form stays untouched.
    if (copy.headlines.length === 0) return undefined
    onChange((before) => ({ creatives: withCopy(before.creatives, copy) }))
    return showToast({
      title: t('i18n.aiCopyGeneratedSuccessfully', 'AI copy generated successfully!'),
      action: {
        label: t('common:undo', 'Undo'),
        onClick: () => onChange((now) => ({ creatives: withTextsOf(now.creatives, creatives) })),
      },
    })
  }
  return (
    <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
      <Button size="sm" icon={Sparkles} loading={write.isPending} onClick={() => ask().catch(() => undefined)}>
        {t('ai.write', 'Write with AI')}
      </Button>
      {write.isError && (
        <span role="alert" className="text-xs text-red-text">
          {t('i18n.failedToGenerateAiCopyPlease', 'Failed to generate AI copy. Please try again.')}
        </span>
      )}
    </span>
  )
}
