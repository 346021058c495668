import { ArrowUp, Plus, Trash2 } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { ticketStatuses, type TicketStatus } from '~/shared/tickets/ticket'
import { useStateOptions } from '~/shared/records/states'
import { useForm } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'
import type { SupportPipeline } from '~/modules/support/tickets/pipelines'
import { parseDefaultStages, stageColors } from './defaultStages'
import { StageColorPicker } from './StageColorPicker'
import { ticketsInStage, useSupportPipelines, type EditedStage } from './useSupportPipelines'

const ownStatus = 'none'

const statusByName: Record<string, TicketStatus | undefined> = {
  New: 'new',
  'In progress': 'in_progress',
  Resolved: 'resolved',
}

/** What a new pipeline begins with. */
const firstStages = (): EditedStage[] =>
  parseDefaultStages('New, In progress, Resolved').map((stage) => ({
    ...stage,
    id: crypto.randomUUID(),
    icon: null,
    maps_to_status: statusByName[stage.name] ?? null,
  }))

export function PipelineDialog({ pipeline, onClose }: { pipeline?: SupportPipeline; onClose: () => void }) {
  const { t } = useTranslation('support')
  const { save } = useSupportPipelines()
  const statuses = useStateOptions(ticketStatuses)
  const { values, field, check } = useForm(
    () => ({
      id: pipeline?.id ?? crypto.randomUUID(),
      name: pipeline?.name ?? '',
      description: pipeline?.description ?? '',
      stages: pipeline?.stages ?? firstStages(),
    }),
    ({ name, stages }) => ({
      name: !name.trim() && t('pipelines.nameless', 'Give the pipeline a name'),
      stages:
        (stages.length === 0 || stages.some((stage) => !stage.name.trim())) && t('pipelines.stageNameless', 'Name it'),
    }),
  )
  const { value: stages, onChange: setStages, problem: stageProblem } = field('stages')
  const changeStage = (index: number, changed: Partial<EditedStage>) =>
    setStages(stages.map((stage, place) => (place === index ? { ...stage, ...changed } : stage)))

  const removeStage = async ({ id: stageId }: EditedStage) => {
    const count = pipeline ? await ticketsInStage(stageId) : 0
    if (count === 0) return setStages(stages.filter((stage) => stage.id !== stageId))
    const title = t(
      'pipelines.cannotDeleteStageInUse',
      'Cannot delete stage: {{count}} ticket(s) are using it. Move them first.',
      { count },
    )
    showToast({ kind: 'error', title })
  }
  const addStage = () =>
    setStages([
      ...stages,
      {
        id: crypto.randomUUID(),
        name: '',
        color: stageColors[stages.length % stageColors.length] ?? '#6b7280',
        icon: null,
        is_terminal: false,
        is_closed: false,
        maps_to_status: null,
      },
    ])

  return (
    <Dialog
      size="lg"
      title={pipeline ? t('pipelines.edit', 'Edit pipeline') : t('pipelines.new', 'New Pipeline')}
      onClose={onClose}
      action={{
        label: pipeline ? t('pipelines.save', 'Save pipeline') : t('common:createAlone', 'Create'),
        loading: save.isPending,
        onClick: () => {
          const words = { name: values.name.trim(), description: values.description.trim() }
          if (check()) save.mutate({ ...values, ...words }, { onSuccess: onClose })
        },
      }}
    >
      <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
        <TextField {...field('name')} label={t('name', 'Name')} required />
        <TextField {...field('description')} label={t('ticketBoard.description', 'Description')} />
      </div>
      <fieldset className="mt-5">
        <legend className="text-sm font-medium">{t('pipelines.stages', 'Stages')}</legend>
        <ol className="mt-2 grid gap-2">
          {stages.map((stage, index) => (
            <li key={stage.id} className="flex items-center gap-2 max-sm:flex-wrap max-sm:border-b max-sm:pb-2">
              <StageColorPicker value={stage.color} onChange={(color) => changeStage(index, { color })} />
              <span className="min-w-0 flex-1 max-sm:basis-4/5">
                <TextField
                  label={t('pipelines.stage', 'Stage {{number}}', { number: index + 1 })}
                  hideLabel
                  autoComplete="off"
                  value={stage.name}
                  onChange={(next) => changeStage(index, { name: next })}
                  problem={stage.name.trim() ? undefined : stageProblem}
                />
              </span>
              <span className="w-36 shrink-0 max-sm:ms-8">
                <Select
                  label={t('pipelines.status', 'Status of stage {{number}}', { number: index + 1 })}
                  hideLabel
                  options={[{ value: ownStatus, label: t('pipelines.noStatus', 'No status') }, ...statuses]}
                  value={stage.maps_to_status ?? ownStatus}
                  onChange={(status) =>
                    changeStage(index, {
                      maps_to_status: status === ownStatus ? null : status,
                      is_terminal: status === 'resolved' || status === 'closed',
                      is_closed: status === 'closed',
                    })
                  }
                />
              </span>
              <IconButton
                icon={ArrowUp}
                size="sm"
                label={t('pipelines.moveUp', 'Move up')}
                disabled={index === 0}
                onClick={() => setStages(stages.toSpliced(index, 1).toSpliced(index - 1, 0, stage))}
              />
              <IconButton
                icon={Trash2}
                size="sm"
                label={t('pipelines.deleteStage', 'Delete stage {{name}}', { name: stage.name })}
                onClick={() => void removeStage(stage)}
              />
            </li>
          ))}
        </ol>
        <div className="mt-3">
          <Button size="sm" icon={Plus} onClick={addStage}>
            {t('pipelines.addStage', 'Add stage')}
          </Button>
        </div>
      </fieldset>
    </Dialog>
  )
}
