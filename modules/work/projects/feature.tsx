import { CircleCheck, FolderKanban, Workflow } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/essentials/flow/projects'

export default feature({
  routes: [
    {
      path: '/essentials/flow/settings',
      screen: () => import('./FlowSettingsScreen').then((file) => file.FlowSettingsScreen),
    },
    { path: '/essentials/flow/projects', screen: () => import('./ProjectsScreen').then((file) => file.ProjectsScreen) },
    {
      path: '/essentials/flow/projects/:id',
      screen: () => import('./ProjectsScreen').then((file) => file.ProjectsScreen),
    },
  ],
  navigation: [
    {
      section: 'home',
      group: text('nav:work', 'Work'),
      order: 60,
      href,
      isBasic: true,
      icon: FolderKanban,
      label: text('nav:projects', 'Projects'),
      keywords: text('places:projects', 'tasks board kanban gantt timeline milestones'),
      permission: 'projects',
      isBoard: true,
    },
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 160,
      href: '/essentials/flow/settings',
      icon: Workflow,
      label: text('nav:flowSettings', 'Projects and Tasks'),
      description: text('nav:flowSettingsDesc', 'Workflows, fields of projects, due date colors and private projects'),
      keywords: text('nav:flowSettingsWords', 'status pipeline board custom fields urgency private'),
      minRole: 'admin',
    },
  ],
  create: [
    {
      order: 52,
      label: text('nav:project', 'Project'),
      action: text('nav:newProject', 'New Project'),
      icon: FolderKanban,
      href: `${href}?new`,
      dialog: () => import('./NewProject').then((file) => file.NewProject),
      permission: 'projects',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  live: [
    { table: 'hub_tasks', lists: ['project-tasks', 'task-details', 'record-tasks'] },
    { table: 'hub_task_reminders', lists: ['task-details'] },
    { table: 'hub_task_comments', lists: ['task-details'] },
    { table: 'task_delegations', lists: ['task-details', 'task-drafts', 'catch-up'] },
    // Tasks come and go with a project that is opened or closed to the person.
    { table: 'projects', lists: ['task-projects', 'project-tasks', 'task-details', 'record-tasks'] },
  ],
  records: [
    { kind: 'task', label: text('nav:task', 'Task'), icon: CircleCheck, href: (id) => `${href}/all?task=${id}` },
    { kind: 'project', label: text('nav:project', 'Project'), icon: FolderKanban, href: (id) => `${href}/${id}` },
  ],
})
