/*
 * Turns the settings an action declares into form controls, choosing each control by the type of
 * the setting. Nothing is kept here: values are read out of config, and a change hands a new
 * config with one key replaced to onChange. One setting can hang on another, as the column choice
 * needs the project_id held in the same config. The lists of projects and columns come from
 * workspace queries and fill once those have loaded.
 */
import { inSentence } from '~/packages/core/languages/inSentence'
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import type { ContextField, ParamField } from '~/packages/core/automations/catalogueItems'
import { assignmentPool, type NodeConfig } from '~/packages/core/automations/workflowNode'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { Combobox } from '~/shared/ui/Combobox'
import { NumberField } from '~/shared/ui/NumberField'
import { Select } from '~/shared/ui/Select'
import { AssigneeField } from './AssigneeField'
import { TextWithValues } from './TextWithValues'

type Props = {
  settings: ParamField[]
  config: NodeConfig
  /** What texts may say of the record. */
  fields: ContextField[]
  disabled: boolean
  onChange: (config: NodeConfig) => void
}

/** What is set for an action, each in the field that fits it. */
export function ActionFields({ settings, config, fields, disabled, onChange }: Props) {
  return settings.map(({ key, label, type, required, help, options = [] }) => {
    const look = { label, required, help, disabled }
    // Copies the config of this render and replaces one key, so the other settings stay as they
    // are. Two calls from the same render would start from the same copy, and the later one would
    // win.
    const set = (value: unknown) => onChange({ ...config, [key]: value })
    const value = config[key]
    // A value of another kind, or none yet, becomes an empty string, so the text and choice
    // controls below get a string in each case.
    const text = typeof value === 'string' ? value : ''
    switch (type) {
      case 'people':
        // The rules are worked out from the whole config, whereas a change is written under the
        // key of this setting.
        return <AssigneeField key={key} {...look} value={assignmentPool({ config })} onChange={set} />
      case 'project':
        return <ProjectField key={key} {...look} value={text} onChange={set} />
      case 'column': {
        // Columns belong to a project, so without a project_id the empty string is returned and
        // React draws nothing in this place.
        const project = typeof config.project_id === 'string' ? config.project_id : ''
        return project && <ColumnField key={key} {...look} project={project} value={text} onChange={set} />
      }
      case 'choice':
        return <Select key={key} {...look} options={options} value={text} onChange={set} />
      case 'number':
        return (
          <NumberField
            key={key}
            {...look}
            min={0}
            decimals={0}
            value={typeof value === 'number' ? value : null}
            onChange={set}
          />
        )
      case 'text':
      case 'long_text':
        return (
          <TextWithValues
            key={key}
            {...look}
            rows={type === 'long_text' ? 4 : 1}
            fields={fields}
            value={text}
            onChange={set}
          />
        )
    }
  })
}

type ProjectProps = { label: string; disabled: boolean; value: string; onChange: (id: string) => void }

/**
 * Stores the id of the project while showing its name. Clearing the choice gives an empty string,
 * which hides a column field that reads the same project_id.
 */
function ProjectField({ label, value, onChange, ...look }: ProjectProps) {
  const { t } = useTranslation('automations')
  const { data: projects } = useQuery(projectsQuery(useWorkspaceId()))
  return (
    <Combobox
      {...look}
      label={label}
      placeholder={
        projects
          ? t('schemaForm.selectField', 'Select {{field}}', { field: inSentence(label) })
          : t('schemaForm.loading', 'Loading…')
      }
      options={(projects ?? []).map(({ id, name }) => ({ value: id, label: name }))}
      value={value}
      onChange={(id) => onChange(id ?? '')}
    />
  )
}

/** Where a task begins in its project. */
function ColumnField({ project, value, onChange, ...look }: ProjectProps & { project: string }) {
  const workspaceId = useWorkspaceId()
  const { data: projects = [] } = useQuery(projectsQuery(workspaceId))
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(workspaceId))
  // Goes from the project id to its workflow_id and from there to the workflow. While either list
  // is loading, or when the project is not found, this is undefined and the choice below has no
  // options.
  const workflow = workflows.find(({ id }) => id === projects.find((one) => one.id === project)?.workflow_id)
  const statuses = workflow?.statuses ?? []
  // With no stored status, or one that this workflow does not have, the first status is shown. It
  // is not written to the config until somebody chooses.
  const chosen = statuses.find(({ id }) => id === value) ?? statuses[0]
  const options = statuses.map(({ id, name }) => ({ value: id, label: name }))
  return <Select {...look} options={options} value={chosen?.id} onChange={onChange} />
}
