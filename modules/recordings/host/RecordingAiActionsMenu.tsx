import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Progress } from '~/shared/ui/Progress'
import { type AiAction, aiActions } from './aiActions'

type Props = { onAction: (action: AiAction) => void; busyAction: AiAction | undefined }

export function useActionWords(): Record<AiAction, string> {
  const { t } = useTranslation('social')
  return {
    aiGenerateTranscript: t('aiGenerateTranscript', 'Generate transcript'),
    aiSummarise: t('aiSummarise', 'Summarize'),
    aiCreateClips: t('aiCreateClips', 'Create highlight clips'),
    post: t('piece.post', 'Post'),
    mail: t('piece.mail', 'Email'),
    article: t('piece.article', 'Article'),
    chapters: t('piece.chapters', 'Chapters'),
  }
}

/** All that AI can make of a recording. One thing at a time. */
export function RecordingAiActionsMenu({ onAction, busyAction }: Props) {
  const { t } = useTranslation('social')
  const words = useActionWords()
  const title = t('aiActions', 'AI Actions')
  return (
    <span data-ai className="contents">
      <DropdownMenu
        trigger={<IconButton icon={Sparkles} label={title} loading={busyAction !== undefined} />}
        entries={[
          { heading: title },
          ...aiActions.map(({ key, icon }) => ({
            label: words[key],
            icon,
            mark: busyAction === key ? <Progress variant="ring" label={words[key]} /> : undefined,
            disabled: busyAction !== undefined,
            staysOpen: true,
            onSelect: () => onAction(key),
          })),
        ]}
      />
    </span>
  )
}
