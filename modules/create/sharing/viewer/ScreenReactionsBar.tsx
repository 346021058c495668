import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ReactionMark, reactionMarks } from '~/modules/create/sharing/viewer/ReactionMark'
import { classes } from '~/shared/ui/classes'
import type { ScreenReaction } from '~/modules/create/services/visitors/sharedDesignData'

type Props = { reactions: ScreenReaction[]; onToggle: (emoji: string, isOn: boolean) => void }

/** What visitors say about the screen in view with one click. */
export function ScreenReactionsBar({ reactions, onToggle }: Props) {
  const { t } = useTranslation('sharing')
  const label = t('sharedDesign.reactions.label', 'React to this screen')
  const names: Record<string, string> = {
    '👍': t('reactions.good', 'Good'),
    '❤️': t('reactions.love', 'Love it'),
    '🎉': t('reactions.celebrate', 'Celebrate'),
    '🔥': t('reactions.hot', 'Strong'),
    '🤔': t('reactions.unsure', 'Not sure'),
    '👎': t('reactions.bad', 'Not for me'),
  }
  return (
    <fieldset className="flex items-center gap-0.5">
      <legend className="sr-only">{label}</legend>
      <span aria-hidden className="hidden pe-2 ps-1 text-xs text-muted-foreground lg:block">
        {label}
      </span>
      {Object.keys(reactionMarks).map((emoji) => {
        const given = reactions.find((reaction) => reaction.emoji === emoji)
        return (
          <button
            key={emoji}
            type="button"
            aria-label={given ? `${given.count} ${names[emoji]}` : names[emoji]}
            title={names[emoji]}
            aria-pressed={given?.isMine === true}
            onClick={() => onToggle(emoji, !given?.isMine)}
            className={classes(
              'touch-target relative flex h-8 min-w-8 items-center justify-center gap-1 rounded-md px-1.5 transition-colors duration-fast hover:bg-hover',
              given?.isMine && 'bg-primary/40 hover:bg-primary/50',
            )}
          >
            <ReactionMark emoji={emoji} />
            {given && <span className="tnum text-xs font-medium">{given.count}</span>}
          </button>
        )
      })}
    </fieldset>
  )
}
