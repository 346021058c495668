import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { priorityNames, ticketPriorities } from '~/shared/tickets/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { pipelinesQuery } from '~/modules/support/tickets/pipelines'
import { parseDefaultStages, type DefaultStage } from './defaultStages'
import { matchFields, matchOperators, ruledChannels, type SourceRoutingRule } from './routingRules'

const unchanged = 'none'

export function RuleDialog({ rule, onClose }: { rule?: SourceRoutingRule; onClose: () => void }) {
  const { t } = useTranslation('support')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const people = useWorkspacePeople()
  const { data: pipelines = [] } = useQuery(pipelinesQuery(workspace_id))
  const missing = (value: string) => !value.trim() && t('rule.missing', 'Fill this in')
  const { values, change, field, check } = useForm(
    () => ({
      id: rule?.id ?? crypto.randomUUID(),
      name: rule?.name ?? '',
      match_field: rule?.match_field ?? 'subject_keyword',
      match_operator: rule?.match_operator ?? 'contains',
      match_value: rule?.match_value ?? '',
      auto_create_pipeline: rule?.auto_create_pipeline ?? false,
      target_pipeline_id: rule?.target_pipeline_id ?? null,
      target_stage_id: rule?.target_stage_id ?? null,
      target_priority: rule?.target_priority ?? null,
      target_assigned_to: rule?.target_assigned_to ?? null,
      stages: ((rule?.default_stages as DefaultStage[] | null) ?? []).map(({ name }) => name).join(', '),
    }),
    ({ name, match_value }) => ({ name: missing(name), match_value: missing(match_value) }),
  )
  const stages = pipelines.find(({ id }) => id === values.target_pipeline_id)?.stages ?? []
  const save = useMutation({
    mutationFn: async () => {
      const { stages: ownStages, ...form } = values
      const isOwn = form.auto_create_pipeline
      const row = {
        ...form,
        workspace_id,
        name: form.name.trim(),
        match_value: form.match_value.trim(),
        is_enabled: true,
        target_pipeline_id: isOwn ? null : form.target_pipeline_id,
        target_stage_id: isOwn ? null : form.target_stage_id,
        default_stages: isOwn ? parseDefaultStages(ownStages) : null,
      }
      await backendClient.from('support_source_routing_rules').upsert(row).select('id').single().throwOnError()
    },
    meta: { failureTitle: t('rule.notSaved', 'The rule could not be saved') },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['support-routing-rules'] })
      onClose()
    },
  })
  const isByChannel = values.match_field === 'channel'
  const options = (list: typeof matchFields) =>
    list.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))
  return (
    <Dialog
      title={rule ? t('rule.edit', 'Edit rule') : t('rule.new', 'New Rule')}
      onClose={onClose}
      action={{
        label: t('rule.save', 'Save rule'),
        loading: save.isPending,
        onClick: () => check() && save.mutate(),
      }}
    >
      <div className="grid grid-cols-1 gap-4">
        <TextField {...field('name')} label={t('name', 'Name')} required />
        <div className="grid grid-cols-1 gap-4 sm:grid-cols-[1fr_8rem_1fr]">
          <Select
            {...field('match_field')}
            label={t('rule.when', 'When')}
            options={options(matchFields)}
            onChange={(match_field) =>
              change({
                match_field,
                ...(match_field === 'channel'
                  ? { match_operator: 'equals', match_value: 'email' }
                  : isByChannel && { match_value: '' }),
              })
            }
          />
          <Select
            {...field('match_operator')}
            label={t('rule.how', 'How')}
            options={options(isByChannel ? matchOperators.filter(({ value }) => value === 'equals') : matchOperators)}
          />
          {isByChannel ? (
            <Select {...field('match_value')} label={t('rule.channel', 'Channel')} options={options(ruledChannels)} />
          ) : (
            <TextField {...field('match_value')} label={t('rule.what', 'Text')} required />
          )}
        </div>
        <Checkbox
          {...field('auto_create_pipeline')}
          label={t('rule.ownPipeline', 'Make a pipeline for these tickets')}
        />
        {values.auto_create_pipeline ? (
          <TextField
            {...field('stages')}
            label={t('pipelines.stages', 'Stages')}
            help={t('rule.stagesHelp', 'Names separated by commas. If you leave it empty, it gets the usual stages.')}
            placeholder={t('rule.stagesSample', 'New, In progress, Done')}
          />
        ) : (
          <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
            <Select
              label={t('pipeline', 'Pipeline')}
              options={[
                { value: unchanged, label: t('rule.defaultPipeline', 'Default pipeline') },
                ...pipelines.map(({ id, name }) => ({ value: id, label: name })),
              ]}
              value={values.target_pipeline_id ?? unchanged}
              onChange={(id) => change({ target_pipeline_id: id === unchanged ? null : id, target_stage_id: null })}
            />
            {stages.length > 0 && (
              <Select
                label={t('rule.stage', 'Stage')}
                options={stages.map(({ id, name }) => ({ value: id, label: name }))}
                value={values.target_stage_id ?? stages[0]?.id}
                onChange={(target_stage_id) => change({ target_stage_id })}
              />
            )}
          </div>
        )}
        <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
          <Select
            label={t('ticketBoard.priority', 'Priority')}
            options={[
              { value: unchanged, label: t('rule.samePriority', 'Leave as it is') },
              ...priorityNames.map((value) => ({
                value: value as string,
                label: t(ticketPriorities[value].label.key, ticketPriorities[value].label.english),
              })),
            ]}
            value={values.target_priority ?? unchanged}
            onChange={(priority) => change({ target_priority: priority === unchanged ? null : priority })}
          />
          <PersonPicker {...field('target_assigned_to')} label={t('assignee', 'Assignee')} people={people} />
        </div>
      </div>
    </Dialog>
  )
}
