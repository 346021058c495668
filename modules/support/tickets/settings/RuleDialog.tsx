import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { priorityNames, ticketPriorities } from '~/modules/support/services/ticket'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { pipelinesQuery } from '~/modules/support/tickets/pipelines'
import { parseDefaultStages, type DefaultStage } from './defaultStages'
import { matchFields, matchOperators, type SourceRoutingRule } from './routingRules'

const unchanged = 'none'

export function RuleDialog({ rule, onClose }: { rule?: SourceRoutingRule; onClose: () => void }) {
  const { t } = useTranslation('support')
  const workspace_id = useWorkspaceId()
  const queryClient = useQueryClient()
  const people = useWorkspacePeople()
  const { data: pipelines = [] } = useQuery(pipelinesQuery(workspace_id))
  const [form, setForm] = useState({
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
  })
  const [stageText, setStageText] = useState(() =>
    ((rule?.default_stages as DefaultStage[] | null) ?? []).map(({ name }) => name).join(', '),
  )
  const [isTried, setTried] = useState(false)
  const change = (values: Partial<typeof form>) => setForm((now) => ({ ...now, ...values }))
  const stages = pipelines.find(({ id }) => id === form.target_pipeline_id)?.stages ?? []
  const save = useMutation({
    mutationFn: async () => {
      const isOwn = form.auto_create_pipeline
      const row = {
        ...form,
        workspace_id,
        name: form.name.trim(),
        match_value: form.match_value.trim(),
        is_enabled: true,
        target_pipeline_id: isOwn ? null : form.target_pipeline_id,
        target_stage_id: isOwn ? null : form.target_stage_id,
        default_stages: isOwn ? parseDefaultStages(stageText) : null,
      }
      await backendClient.from('support_source_routing_rules').upsert(row).select('id').single().throwOnError()
    },
    meta: { failureTitle: t('rule.notSaved', 'The rule could not be saved') },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['support-routing-rules'] })
      onClose()
    },
  })
  const missing = (value: string) => (isTried && !value.trim() ? t('rule.missing', 'Fill this in') : undefined)
  const options = (list: typeof matchFields) =>
    list.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))
  return (
    <Dialog
      title={rule ? t('rule.edit', 'Edit rule') : t('rule.new', 'New Rule')}
      onClose={onClose}
      action={{
        label: t('rule.save', 'Save rule'),
        loading: save.isPending,
        onClick: () => {
          setTried(true)
          if (form.name.trim() && form.match_value.trim()) save.mutate()
        },
      }}
    >
      <div className="grid gap-4">
        <TextField
          label={t('name', 'Name')}
          required
          autoComplete="off"
          value={form.name}
          onChange={(name) => change({ name })}
          problem={missing(form.name)}
        />
        <div className="grid gap-4 sm:grid-cols-[1fr_8rem_1fr]">
          <Select
            label={t('rule.when', 'When')}
            options={options(matchFields)}
            value={form.match_field}
            onChange={(match_field) => change({ match_field })}
          />
          <Select
            label={t('rule.how', 'How')}
            options={options(matchOperators)}
            value={form.match_operator}
            onChange={(match_operator) => change({ match_operator })}
          />
          <TextField
            label={t('rule.what', 'Text')}
            required
            autoComplete="off"
            value={form.match_value}
            onChange={(match_value) => change({ match_value })}
            problem={missing(form.match_value)}
          />
        </div>
        <Checkbox
          label={t('rule.ownPipeline', 'Make a pipeline for these tickets')}
          value={form.auto_create_pipeline}
          onChange={(auto_create_pipeline) => change({ auto_create_pipeline })}
        />
        {form.auto_create_pipeline ? (
          <TextField
            label={t('pipelines.stages', 'Stages')}
            help={t('rule.stagesHelp', 'Names with commas between. Without any it gets the usual stages.')}
            placeholder={t('rule.stagesSample', 'New, In progress, Done')}
            value={stageText}
            onChange={setStageText}
          />
        ) : (
          <div className="grid gap-4 sm:grid-cols-2">
            <Select
              label={t('pipeline', 'Pipeline')}
              options={[
                { value: unchanged, label: t('rule.defaultPipeline', 'Default pipeline') },
                ...pipelines.map(({ id, name }) => ({ value: id, label: name })),
              ]}
              value={form.target_pipeline_id ?? unchanged}
              onChange={(id) => change({ target_pipeline_id: id === unchanged ? null : id, target_stage_id: null })}
            />
            {stages.length > 0 && (
              <Select
                label={t('rule.stage', 'Stage')}
                options={stages.map(({ id, name }) => ({ value: id, label: name }))}
                value={form.target_stage_id ?? stages[0]?.id}
                onChange={(target_stage_id) => change({ target_stage_id })}
              />
            )}
          </div>
        )}
        <div className="grid gap-4 sm:grid-cols-2">
          <Select
            label={t('ticketBoard.priority', 'Priority')}
            options={[
              { value: unchanged, label: t('rule.samePriority', 'As it came') },
              ...priorityNames.map((value) => ({
                value: value as string,
                label: t(ticketPriorities[value].label.key, ticketPriorities[value].label.english),
              })),
            ]}
            value={form.target_priority ?? unchanged}
            onChange={(priority) => change({ target_priority: priority === unchanged ? null : priority })}
          />
          <PersonPicker
            label={t('assignee', 'Assignee')}
            people={people}
            value={form.target_assigned_to}
            onChange={(target_assigned_to) => change({ target_assigned_to })}
          />
        </div>
      </div>
    </Dialog>
  )
}
