import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { statusOfTask, type TaskWorkflow } from '~/shared/flow/tasks/projectTask'
import { saveOutcome } from '~/shared/records/saveOutcome'
import { Combobox } from '~/shared/ui/Combobox'
import { Property } from '~/shared/ui/Property'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import { StatusMark } from '~/shared/flow/projects/StatusMark'
import { valuesIn } from './TaskBoard'
import type { TaskDetails } from './taskDetailsData'

type Props = {
  task: TaskDetails
  workflows: TaskWorkflow[]
  save?: (values: Partial<TaskDetails>) => Promise<unknown>
}

/** Where a task belongs. In another project it goes on in the statuses of that one. */
export function ProjectProperty({ task, workflows, save }: Props) {
  const { t } = useTranslation('work')
  const { data: projects = [] } = useQuery(projectsQuery(task.workspace_id))
  const move = (project_id: string | null) => {
    const project = projects.find(({ id }) => id === project_id)
    const workflow = project && (workflows.find(({ id }) => id === project.workflow_id) ?? workflows[0])
    const status = workflow && statusOfTask({ ...task, workflow_status_id: null }, workflow.statuses)
    return { project_id, workflow_id: null, workflow_status_id: null, ...(status && valuesIn(status, workflow, task)) }
  }
  return (
    <Property
      label={t('project', 'Project')}
      value={task.project_id}
      show={(id) => {
        const shown = projects.find((one) => one.id === id) ?? (id === task.project_id ? task.project : null)
        return (
          shown && (
            <span className="inline-flex items-center gap-2">
              <StatusMark color={shown.color} />
              {shown.name}
            </span>
          )
        )
      }}
      savesAtOnce
      onSave={save && ((id) => saveOutcome(save(move(id))))}
      edit={(field) => (
        <Combobox
          {...field}
          options={projects.map(({ id, name, color }) => ({
            value: id,
            label: name,
            mark: <StatusMark color={color} />,
          }))}
        />
      )}
    />
  )
}
