import { translateRefusal } from '~/packages/core/languages/translateRefusal'
import { translations } from '~/packages/core/translations'
import { promptSignIn } from '~/shared/people/promptSignIn'
import { showToast } from '~/shared/ui/showToast'
import { invokeGlintoFunction, SessionMissing } from '~/modules/create/shortVideos/coachCalls'
import type { ContentType } from '~/modules/create/shortVideos/posts'

export type Draft = { headline: string; script_content: string; caption: string }

const { t } = translations

/** Tells why the AI did nothing; whoever is signed out can go on at once. */
export async function tellWritingFailure(error: unknown, signIn: string, otherwise: string): Promise<void> {
  if (error instanceof SessionMissing) return promptSignIn(() => undefined, signIn)
  const text = error instanceof Error ? await translateRefusal(error.message) : undefined
  showToast({ kind: 'error', title: otherwise, text })
}

type Wish = { originalIdea: string; currentContent: Draft; userFeedback: string; contentType: ContentType }

/** A draft as the person wishes it, and what was changed; undefined when nothing came of it, which is told. */
export async function refineContent(wish: Wish): Promise<{ refined: Draft; summary?: string } | undefined> {
  if (!wish.currentContent.headline.trim()) {
    showToast({ kind: 'error', title: t('glinto:i18n.noContentToRefine', 'No content to refine') })
    return undefined
  }
  const answer = await invokeGlintoFunction('refine-content', {
    ...wish,
    currentContent: { why_it_matters: '', ...wish.currentContent },
  })
  if (answer.error) throw new Error(answer.error)
  return answer.refined && { refined: answer.refined, summary: answer.refinement_summary }
}

export const tellRefineFailure = (error: unknown): Promise<void> =>
  tellWritingFailure(
    error,
    t('glinto:i18n.pleaseSignInToRefineContent', 'Please sign in to refine content.'),
    t('glinto:i18n.failedToRefineContent', 'Failed to refine content'),
  )
