import { Sparkle } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Progress } from '~/shared/ui/Progress'

type Props = { xp: number; maxXp: number; hideProgressBar?: boolean }

/** The points towards the next level. */
export function XpBar({ xp, maxXp, hideProgressBar }: Props) {
  const { t } = useTranslation('glinto')
  return (
    <div className="flex items-center gap-3">
      <span className="tnum inline-flex shrink-0 items-center gap-1 rounded-full bg-amber-soft px-2 py-0.5 text-xs font-semibold text-amber-text">
        <Sparkle size={12} aria-hidden />
        {t('xp.points', '{{xp}} XP', { xp })}
      </span>
      {!hideProgressBar && (
        <Progress label={t('xp.toNext', 'Points towards the next level')} value={maxXp > 0 ? xp / maxXp : 0} />
      )}
    </div>
  )
}
