import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { StatusBadge } from './StatusBadge'
import type { Tone } from './tones'

export type HandlingState = 'ai_handled' | 'needs_human' | 'escalated' | 'resolved'

const states: Record<HandlingState, { variant: Tone; name: Text }> = {
  ai_handled: { variant: 'purple', name: text('essentials:handlingState.aiHandled', 'AI handled') },
  needs_human: { variant: 'amber', name: text('essentials:handlingState.needsHuman', 'Needs human') },
  escalated: { variant: 'orange', name: text('essentials:i18n.escalated', 'Escalated') },
  resolved: { variant: 'green', name: text('essentials:handlingState.resolved', 'Resolved') },
}

type Props = {
  state: HandlingState
  label?: string
  /** Shown under the pointer; the text itself otherwise. */
  title?: string
  size?: 'sm' | 'md'
  showDot?: boolean
}

/** Who answers a customer just now: the assistant or a person. */
export function HandlingStateBadge({ state, label, title, size, showDot }: Props) {
  const { t } = useTranslation('essentials')
  const { variant, name } = states[state]
  const words = label ?? t(name.key, name.english)
  return (
    <span title={title ?? words} className="inline-flex">
      <StatusBadge status={state} label={words} variant={variant} size={size} showDot={showDot} />
    </span>
  )
}
