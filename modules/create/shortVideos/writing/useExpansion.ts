import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { showToast } from '~/shared/ui/showToast'
import { invokeGlintoFunction } from '~/modules/create/shortVideos/coachCalls'
import { ideaText } from '~/modules/create/shortVideos/posts'
import type { NewContentIdea } from './newIdea'
import { tellWritingFailure } from './refine'
import type { useWriting } from './useWriting'

/** Has AI write an idea out, which can be taken back. */
export function useExpansion(
  idea: NewContentIdea,
  change: (changes: Partial<NewContentIdea>) => void,
  writing: ReturnType<typeof useWriting>,
) {
  const { t } = useTranslation('glinto')
  const [expanded, setExpanded] = useState<{ words: string; before: NewContentIdea }>()
  const expand = async () => {
    const words = ideaText(idea.headline, idea.notes)
    if (!words) {
      const title = t('i18n.enterAHeadlineOrNotesFirst', 'Enter a headline or notes first')
      return showToast({ kind: 'error', title })
    }
    try {
      const answer = await writing.ask(() =>
        invokeGlintoFunction('generate-from-idea', { idea: words, preferredType: idea.contentType }),
      )
      if (!answer) return
      const { headline, script_content, caption } = answer.suggestion
      change({
        headline: headline || idea.headline,
        notes: script_content || idea.notes,
        caption: idea.caption || caption,
      })
      setExpanded({ words, before: idea })
      showToast({
        title: t('i18n.aiImprovedYourIdea', 'AI improved your idea!'),
        text: answer.is_plain
          ? t('plain', 'A draft from a built-in pattern, made without AI. Put it into your own words.')
          : undefined,
      })
    } catch (error) {
      void tellWritingFailure(
        error,
        t('ai.signInToUse', 'Please sign in to use AI features.'),
        t('i18n.failedToExpandWithAi', 'Failed to expand with AI'),
      )
    }
  }
  const undo = () => {
    if (!expanded) return
    const { headline, notes, caption } = expanded.before
    change({ headline, notes, caption })
    setExpanded(undefined)
  }
  return { expanded, expand, undo }
}
