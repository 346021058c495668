import { useTranslation } from '~/packages/core/languages/useTranslation'
import { canonicalDealStage } from '~/shared/customers/dealStages'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { useStageName } from '~/shared/customers/useStageName'
import { classes } from '~/shared/ui/classes'
import { stagesInOrder } from '~/modules/growth/services/deals/deals'

type Props = {
  stage: string
  /** Without it the person may only look. */
  onChoose?: (stage: string) => void
}

/** How far a deal has come. A click on a part moves it there; one that was lost ends in that. */
export function StageBar({ stage: stored, onChoose }: Props) {
  const { t } = useTranslation('crm')
  const stageName = useStageName()
  const stage = canonicalDealStage(stored, useDealStageMappings())
  const stages = stagesInOrder([stage]).filter((one) => one !== (stage === 'lost' ? 'won' : 'lost'))
  const place = stages.indexOf(stage)
  const colorOf = (index: number) => {
    if (index > place || (stage === 'lost' && index < place)) return 'bg-muted'
    if (index < place) return 'bg-primary opacity-40'
    return { won: 'bg-green', lost: 'bg-neutral' }[stage] ?? 'bg-primary'
  }
  return (
    <ol
      aria-label={t('stageLabel', 'Stage')}
      className="mb-4 grid auto-cols-fr grid-flow-col gap-1 group-has-[[role=tablist]]/head:mb-2"
    >
      {stages.map((one, index) => (
        <li key={one} className="min-w-0">
          <button
            type="button"
            disabled={!onChoose || index === place}
            aria-current={index === place ? 'step' : undefined}
            onClick={() => onChoose?.(one)}
            className="group/part touch-target relative block w-full rounded-xs text-start"
          >
            <span
              className={classes(
                'block h-1.5 rounded-full transition-opacity duration-fast group-enabled/part:group-hover/part:opacity-70',
                colorOf(index),
              )}
            />
            <span
              className={classes(
                'mt-1.5 block truncate text-2xs sm:text-xs',
                index === place
                  ? 'font-medium text-foreground'
                  : 'text-subtle-foreground group-enabled/part:group-hover/part:text-foreground',
              )}
            >
              {stageName(one)}
            </span>
          </button>
        </li>
      ))}
    </ol>
  )
}
