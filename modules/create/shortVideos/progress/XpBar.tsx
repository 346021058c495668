import { Sparkle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'

type Props = {
  xp: number
  maxXp: number
  /** Points that have just come. */
  showBonus?: number
  hideProgressBar?: boolean
}

/** The points towards the next level. */
export function XpBar({ xp, maxXp, showBonus, hideProgressBar }: Props) {
  const { t } = useTranslation('glinto')
  return (
    <div className="flex items-center gap-3">
      <span className="tnum relative inline-flex shrink-0 items-center gap-1 rounded-full bg-amber-soft px-2 py-0.5 text-xs font-semibold text-amber-text">
        <Sparkle size={12} aria-hidden />
        {t('xp.points', '{{xp}} XP', { xp })}
        {showBonus !== undefined && (
          <span key={showBonus} aria-hidden className="absolute start-2 bottom-full animate-bonus whitespace-nowrap">
            {t('xp.bonus', '+{{xp}} XP', { xp: showBonus })}
          </span>
        )}
      </span>
      {!hideProgressBar && (
        <Progress label={t('xp.toNext', 'Points towards the next level')} value={maxXp > 0 ? xp / maxXp : 0} />
      )}
    </div>
  )
}
