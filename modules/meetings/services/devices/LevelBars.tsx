import { useTranslation } from '~/packages/core/languages/useTranslation'
import { classes } from '~/shared/ui/classes'

const bars = [6, 10, 14, 16, 12]

/** From 0 to 5. */
export const levelOf = (energy: number): number => Math.min(bars.length, Math.ceil(energy / 8))

/** How loud a microphone hears somebody. */
export function LevelBars({ level }: { level: number }) {
  const { t } = useTranslation('meeting')
  return (
    <>
      <meter className="sr-only" aria-label={t('soundLevel', 'Sound level')} max={bars.length} value={level} />
      <span aria-hidden className="flex h-4 items-end gap-0.5">
        {bars.map((height, index) => (
          <span
            key={height}
            style={{ height }}
            className={classes('w-[3px] rounded-full', index < level ? 'bg-green' : 'bg-raised')}
          />
        ))}
      </span>
    </>
  )
}
