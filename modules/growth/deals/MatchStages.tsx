import { Unplug } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { reasonOf } from '~/shared/notices/reasonOf'
import { canonicalDealStage, pipelineStages, stageKey } from '~/shared/customers/dealStages'
import { StageDot } from '~/modules/growth/services/StageName'
import { useDealStageMappings } from '~/shared/customers/useDealStageMappings'
import { useHubspotPipelines, type HubspotPipeline } from '~/modules/growth/services/useHubspotPipelines'
import { useWorkspaceSettings } from '~/packages/core/workspace/useWorkspaceSettings'
import { useConnection } from '~/shared/connections/useConnection'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Select } from '~/shared/ui/Select'
import { Skeleton } from '~/shared/ui/Skeleton'

type Stage = HubspotPipeline['stages'][number]

/** A stage that means none of ours keeps a column to itself. */
const own = 'own'

/** Says which stage of HubSpot is which of ours. Deals that came from there then stand in the right column. */
export function MatchStages({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('crm')
  const navigate = useNavigate()
  const { state } = useConnection('hubspot', 'workspace')
  const pipelines = useHubspotPipelines(state === 'connected')
  const mappings = useDealStageMappings()
  const { save } = useWorkspaceSettings('deal_stage_mappings')
  const [chosen, setChosen] = useState<Record<string, string>>({})

  const options = [
    ...pipelineStages.map(({ id, label }) => ({
      value: id,
      label: t(label.key, label.english),
      mark: <StageDot stage={id} />,
    })),
    { value: own, label: t('stages.own', 'A column of its own') },
  ]
  const isOurs = (stage: string) => pipelineStages.some(({ id }) => id === stage)
  /** What was chosen before, else what the name already says. */
  const meaningOf = ({ id, label }: Stage) =>
    chosen[id] ?? [id, label].map((name) => canonicalDealStage(name, mappings)).find(isOurs) ?? own
  const store = async () => {
    const stages = pipelines.data?.flatMap((pipeline) => pipeline.stages) ?? []
    const changes = stages.flatMap((stage) => {
      const meaning = meaningOf(stage)
      // Deals name their stage by either. What is called like one of ours stays ours.
      const names = [stage.id, stage.label].map(stageKey).filter((name) => !isOurs(name))
      return names.map((name) => [name, meaning === own ? null : meaning] as const)
    })
    await save.mutateAsync(Object.fromEntries(changes))
    onClose()
  }

  function content() {
    if (state === 'loading') return <Skeleton size="panel" />
    if (state !== 'connected') {
      return (
        <EmptyState
          icon={Unplug}
          size="panel"
          title={t('stages.notConnected', 'HubSpot not connected')}
          text={t('stages.notConnectedText', 'Its stages can be read once the workspace is connected')}
          actions={
            <Button onClick={() => void navigate('/settings/connections')}>
              {t('stages.openConnections', 'Open connections')}
            </Button>
          }
        />
      )
    }
    if (pipelines.isError) {
      return (
        <ErrorState
          size="panel"
          title={t('stages.failed', 'The stages could not be read')}
          text={reasonOf(pipelines.error)}
          onRetry={() => void pipelines.refetch()}
        />
      )
    }
    if (!pipelines.data) return <Skeleton size="panel" />
    return (
      <div className="grid gap-6">
        {pipelines.data.map(({ id, label, stages }) => (
          <section key={id} aria-label={label}>
            <h3 className="mb-1 text-sm font-semibold">{label}</h3>
            <ul className="divide-y">
              {stages.map((stage) => (
                <li key={stage.id} className="grid grid-cols-[1fr_12rem] items-center gap-3 py-2 text-sm">
                  <span className="min-w-0 truncate">{stage.label}</span>
                  <Select
                    label={stage.label}
                    hideLabel
                    options={options}
                    value={meaningOf(stage)}
                    onChange={(meaning) => setChosen((before) => ({ ...before, [stage.id]: meaning }))}
                  />
                </li>
              ))}
            </ul>
          </section>
        ))}
      </div>
    )
  }
  return (
    <Dialog
      title={t('stages.match', 'Match HubSpot stages')}
      text={t('stages.matchText', 'Deals from HubSpot show in the column that you choose for their stage')}
      onClose={onClose}
      action={
        pipelines.data && {
          label: t('stages.save', 'Save stages'),
          onClick: () => void store(),
          loading: save.isPending,
        }
      }
    >
      {content()}
    </Dialog>
  )
}
