import { useQuery } from '@tanstack/react-query'
import { projectsQuery } from '~/shared/flow/projects/projectsData'
import type { ContextField } from '~/packages/core/automations/catalogueItems'
import { isId } from '~/packages/core/isId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { taskWorkflowsQuery } from '~/shared/flow/tasks/projectTasksData'
import { useFormerPeople } from '~/shared/people/useFormerPeople'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import type { Option } from '~/shared/ui/options'

/** What a field can be compared with, where that is known; also people who have left. */
export function useValueOptions() {
  const workspaceId = useWorkspaceId()
  const people = [...useWorkspacePeople(), ...useFormerPeople(true)]
  const { data: projects = [] } = useQuery(projectsQuery(workspaceId))
  const { data: workflows = [] } = useQuery(taskWorkflowsQuery(workspaceId))
  const columns = workflows.flatMap(({ name, statuses }) => statuses.map((status) => ({ ...status, group: name })))
  return ({ options, value_source: source }: ContextField): Option[] | undefined => {
    if (!source) return options
    if (source === 'columns') return columns.map(({ id, name, group }) => ({ value: id, label: name, group }))
    if (source === 'projects') return projects.map(({ id, name }) => ({ value: id, label: name }))
    return people.map(({ id, name, keywords }) => ({ value: id, label: name, keywords }))
  }
}

/** What a value is called that a step compares with. */
export function useValueName() {
  const { t } = useTranslation('automations')
  const optionsOf = useValueOptions()
  return (field: ContextField | undefined, value = ''): string => {
    const option = field && optionsOf(field)?.find((one) => one.value === value)
    return option?.label ?? (isId(value) ? t('unavailable', 'Not available') : value)
  }
}
