import { jsonObject } from '~/packages/db/jsonObject'
import { taskPeople, type ProjectTask } from '~/shared/flow/tasks/projectTask'
import type { Project } from './projectsData'

export type DeadlineEntry = {
  id: string
  taskId: string
  projectId: string
  projectName: string
  color: string
  title: string
  dueDate: string
  assignedToMe: boolean
  completed: boolean
}

type FeedProject = Pick<Project, 'id' | 'name' | 'color' | 'deadline_sharing'>

/** The deadlines that projects share with a person, in the order of the tasks. */
export function deadlineEntries(tasks: ProjectTask[], projects: FeedProject[], userId: string): DeadlineEntry[] {
  const byId = new Map(projects.map((project) => [project.id, project]))
  return tasks.flatMap((task) => {
    const project = byId.get(task.project_id ?? '')
    const { mode = 'off', audience, enabled_by } = jsonObject(project?.deadline_sharing ?? null)
    const assignedToMe = taskPeople(task).includes(userId)
    const isShared = mode !== 'off' && (audience === 'workspace' || enabled_by === userId)
    if (!project || !task.due_date || !isShared || (mode === 'mine' && !assignedToMe)) return []
    return [
      {
        id: task.id,
        taskId: task.id,
        projectId: project.id,
        projectName: project.name,
        color: project.color ?? '#6366f1',
        title: task.title,
        dueDate: task.due_date,
        assignedToMe,
        completed: task.completed_at !== null,
      },
    ]
  })
}
