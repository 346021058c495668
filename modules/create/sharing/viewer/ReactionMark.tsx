import { CircleQuestionMark, Flame, Heart, PartyPopper, ThumbsDown, ThumbsUp, type LucideIcon } from 'lucide-react'
import { classes } from '~/shared/ui/classes'

/** What visitors may say with one click, in the order in which it is offered. */
export const reactionMarks: Record<string, { icon: LucideIcon; look: string }> = {
  '👍': { icon: ThumbsUp, look: 'text-blue-text fill-blue/30' },
  '❤️': { icon: Heart, look: 'text-pink-text fill-pink/40' },
  '🎉': { icon: PartyPopper, look: 'text-amber-text fill-amber/30' },
  '🔥': { icon: Flame, look: 'text-orange-text fill-orange/40' },
  '🤔': { icon: CircleQuestionMark, look: 'text-purple-text fill-purple/30' },
  '👎': { icon: ThumbsDown, look: 'text-neutral-text fill-neutral/30' },
}

/** Drawn, so that it looks the same on every device. */
export function ReactionMark({ emoji, size = 18 }: { emoji: string; size?: number }) {
  const mark = reactionMarks[emoji]
  if (!mark) return <span>{emoji}</span>
  return <mark.icon size={size} className={classes('shrink-0', mark.look)} aria-hidden />
}
