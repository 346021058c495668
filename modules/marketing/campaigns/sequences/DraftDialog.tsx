import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { completeMessages } from '~/packages/core/ai/completeMessages'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { reasonOf } from '~/shared/notices/reasonOf'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Dialog } from '~/shared/ui/Dialog'
import { NumberField } from '~/shared/ui/NumberField'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { buildNurturePrompt, parseNurtureSequence, type DraftedSequence } from './draftSequence'

type Props = { onDraft: (drafted: DraftedSequence) => void; onClose: () => void }

/** Has the AI write all mails of a sequence. */
export function DraftDialog({ onDraft, onClose }: Props) {
  const { t } = useTranslation('sequences')
  const { currentWorkspace } = useCurrentWorkspace()
  const { data: hasProvider } = useQuery(aiProviderQuery)
  const [wish, setWish] = useState({ prompt: '', audience: '', tone: '', numSteps: 4 as number | null })
  const [isBusy, setBusy] = useState(false)
  const [problem, setProblem] = useState<string>()
  const change = (changes: Partial<typeof wish>) => setWish((before) => ({ ...before, ...changes }))

  async function draft() {
    if (!wish.prompt.trim()) {
      setProblem(t('builder.aiPromptRequired', 'Describe what the sequence should do first.'))
      return
    }
    setProblem(undefined)
    setBusy(true)
    try {
      const brand = { company: currentWorkspace?.name }
      const reply = await completeMessages(
        buildNurturePrompt({ ...wish, numSteps: wish.numSteps ?? undefined, brand }),
        4000,
      )
      const drafted = parseNurtureSequence(reply)
      if (drafted.steps.length === 0) throw new Error('The reply holds no mails')
      closeToast('sequence draft')
      onDraft(drafted)
      onClose()
    } catch (error) {
      console.error('Sequence AI generation failed', error)
      showToast({
        id: 'sequence draft',
        kind: 'error',
        title: t('builder.aiFailed', 'Could not generate the sequence. Try again.'),
        text: reasonOf(error),
      })
    } finally {
      setBusy(false)
    }
  }

  return (
    <Dialog
      title={t('draftTitle', 'Draft with AI')}
      onClose={onClose}
      action={{
        label: t('draft', 'Draft emails'),
        onClick: () => void draft(),
        loading: isBusy,
        disabled: hasProvider === false,
      }}
    >
      <div className="grid gap-4">
        {hasProvider === false && (
          <MissingAI
            text={t(
              'noProvider',
              'AI is not available here yet, so nothing can be drafted. Write the emails yourself.',
            )}
          />
        )}
        <Textarea
          label={t('prompt', 'What should the sequence do?')}
          placeholder={t('promptExample', 'After the spring fair: thank visitors, show the new glazes, invite them')}
          rows={3}
          required
          value={wish.prompt}
          onChange={(prompt) => change({ prompt })}
          problem={problem}
        />
        <TextField
          label={t('audience', 'Who reads it')}
          placeholder={t('audienceExample', 'Owners of small interior shops')}
          value={wish.audience}
          onChange={(audience) => change({ audience })}
        />
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField
            label={t('tone', 'Tone')}
            placeholder={t('toneExample', 'Warm and short')}
            value={wish.tone}
            onChange={(tone) => change({ tone })}
          />
          <NumberField
            label={t('mailCount', 'Number of emails')}
            min={1}
            max={12}
            decimals={0}
            value={wish.numSteps}
            onChange={(numSteps) => change({ numSteps })}
          />
        </div>
      </div>
    </Dialog>
  )
}
