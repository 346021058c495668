import { Sparkles, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { ContentType } from '~/modules/create/shortVideos/posts'
import { refineContent, tellRefineFailure, type Draft } from './refine'
import type { useWriting } from './useWriting'

type Props = {
  /** The idea as it was first put. */
  originalIdea: string
  draft: Draft
  contentType: ContentType
  writing: ReturnType<typeof useWriting>
  onChange: (draft: Draft) => unknown
}

/** Has a draft changed by AI, in a few words. Each change can be taken back. */
export function RefineField({ originalIdea, draft, contentType, writing, onChange }: Props) {
  const { t } = useTranslation('glinto')
  const [feedback, setFeedback] = useState('')
  const [before, setBefore] = useState<Draft[]>([])
  const { isWriting } = writing
  const [isTried, setTried] = useState(false)
  const refine = async (userFeedback: string) => {
    setTried(!userFeedback.trim())
    if (!userFeedback.trim()) return
    try {
      const answer = await writing.ask(() =>
        refineContent({ originalIdea, currentContent: draft, userFeedback: userFeedback.trim(), contentType }),
      )
      if (!answer) return
      const { refined, summary } = answer
      await onChange({ ...refined, caption: refined.caption || draft.caption })
      setBefore([...before, draft])
      setFeedback('')
      showToast({ title: summary || t('refinement.contentRefined', 'Content refined!') })
    } catch (error) {
      void tellRefineFailure(error)
    }
  }
  const undo = async () => {
    const last = before.at(-1)
    if (!last) return
    await onChange(last)
    setBefore(before.slice(0, -1))
  }
  const wishes = [
    t('refine.shorter', 'Shorter'),
    t('refine.friendlier', 'Friendlier'),
    t('refine.concrete', 'More concrete'),
  ]
  return (
    <div className="grid gap-2">
      <div className="flex gap-2">
        <div className="min-w-0 flex-1">
          <TextField
            hideLabel
            label={t('refine.label', 'What should be different?')}
            placeholder={t('refine.label', 'What should be different?')}
            value={feedback}
            onChange={setFeedback}
            disabled={isWriting}
            problem={
              isTried && !feedback.trim()
                ? t('glinto:i18n.pleaseEnterYourFeedback', 'Please enter your feedback')
                : undefined
            }
            maxLength={2000}
            onKeyDown={(event) => {
              if (event.key !== 'Enter') return
              event.preventDefault()
              void refine(feedback)
            }}
          />
        </div>
        {isWriting ? (
          <Button loading={false} onClick={writing.stop}>
            {t('common:cancel', 'Cancel')}
          </Button>
        ) : (
          <Button icon={Sparkles} loading={false} onClick={() => refine(feedback)}>
            {t('refine.change', 'Change')}
          </Button>
        )}
      </div>
      <div className="flex flex-wrap gap-1.5">
        {wishes.map((wish) => (
          <Button key={wish} size="sm" variant="soft" disabled={isWriting} loading={false} onClick={() => refine(wish)}>
            {wish}
          </Button>
        ))}
        {before.length > 0 && (
          <Button size="sm" variant="ghost" icon={Undo2} disabled={isWriting} loading={false} onClick={() => undo()}>
            {t('refine.undo', 'Undo the change')}
          </Button>
        )}
      </div>
      <output className="sr-only">{isWriting && t('writing.busy', 'AI is writing')}</output>
    </div>
  )
}
