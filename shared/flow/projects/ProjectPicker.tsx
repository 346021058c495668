import { useQuery } from '@tanstack/react-query'
import type { ComponentProps } from 'react'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Combobox } from '~/shared/ui/Combobox'
import { projectsQuery } from './projectsData'
import { StatusMark } from './StatusMark'

/** A project that the person may see, by its name. */
export function ProjectPicker(props: Omit<ComponentProps<typeof Combobox>, 'options'>) {
  const { data: projects = [] } = useQuery(projectsQuery(useWorkspaceId()))
  const options = projects.map(({ id, name, color }) => ({
    value: id,
    label: name,
    mark: <StatusMark color={color} />,
  }))
  return <Combobox {...props} options={options} />
}
