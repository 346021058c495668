import { Sparkles } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Avatar } from '~/shared/ui/Avatar'
import type { TranscriptLine } from './calls'

type Props = TranscriptLine & {
  /** Who the agent is, and who calls. */
  agent: string
  caller: string
  callerPicture?: string | null
}

/** What one of the two has said in a call. */
export function TranscriptBubble({ speaker, text, timestamp, agent, caller, callerPicture }: Props) {
  const { t } = useTranslation('calls')
  const isAgent = speaker === 'AI'
  return (
    <li className="flex gap-3">
      {isAgent ? (
        <span className="flex size-8 shrink-0 items-center justify-center rounded-full bg-purple-soft text-purple-text">
          <Sparkles size={16} aria-hidden />
        </span>
      ) : (
        <Avatar name={caller} url={callerPicture} size={32} />
      )}
      <div className="min-w-0">
        <p className="text-xs">
          <span className="font-medium">{isAgent ? agent || t('ai.agentName', 'AI Agent') : caller}</span>{' '}
          {timestamp && <span className="tnum text-muted-foreground">{timestamp}</span>}
        </p>
        <p className="mt-0.5 text-base wrap-anywhere">{text}</p>
      </div>
    </li>
  )
}
