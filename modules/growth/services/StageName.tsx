import { classes } from '~/shared/ui/classes'
import { toneClasses } from '~/shared/ui/tones'
import { canonicalDealStage, pipelineStages } from '~/shared/customers/dealStages'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { useStageName } from '~/shared/customers/useStageName'

/** The dot of a stage: the accent grows stronger with each open one. */
export function StageDot({ stage }: { stage: string }) {
  const { strength = 0.5, tone } = pipelineStages.find(({ id }) => id === stage) ?? {}
  return (
    <span
      aria-hidden
      className={classes('size-2 shrink-0 rounded-full', tone ? toneClasses[tone].solid : 'bg-primary')}
      style={tone ? undefined : { opacity: strength }}
    />
  )
}

/** The stage of a deal, as it is stored. */
export function StageName({ stage }: { stage: string }) {
  const stageName = useStageName()
  const mappings = useDealStageMappings()
  return (
    <span className="inline-flex items-center gap-2">
      <StageDot stage={canonicalDealStage(stage, mappings)} />
      {stageName(stage)}
    </span>
  )
}
