import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Tone } from '~/shared/ui/tones'

export type TalkState = {
  /** The colleague who leads it. The name may be unknown. */
  holder?: { name: string }
  wantsPerson: boolean
  /** Off where nobody answers by itself. */
  isByAi?: boolean
}

/** Who leads a conversation with a customer, as a badge says it. */
export function useTalkState() {
  const { t } = useTranslation('bots')
  return ({ holder, wantsPerson, isByAi = true }: TalkState): { tone: Tone; words: string } => {
    if (holder) return { tone: 'blue', words: holder.name || t('aColleague', 'A colleague') }
    if (wantsPerson) return { tone: 'amber', words: t('waits', 'Wants a person') }
    return isByAi ? { tone: 'purple', words: t('byAi', 'AI') } : { tone: 'neutral', words: t('team', 'Your team') }
  }
}
