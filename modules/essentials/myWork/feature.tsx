import { CircleCheck } from 'lucide-react'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/essentials/flow/dashboard'

export default feature({
  routes: [
    { path: href, screen: () => import('./WorkScreen').then((file) => file.WorkScreen) },
    {
      path: '/essentials/open/:destination',
      screen: () => import('./FlowDestinationRedirect').then((file) => file.FlowDestinationRedirect),
    },
  ],
  navigation: [
    {
      section: 'home',
      order: 20,
      href,
      isBasic: true,
      icon: CircleCheck,
      label: text('nav:myWork', 'My Work'),
      keywords: text('places:myWork', 'my tasks to do list due today reminders assigned'),
      permission: 'projects',
      count: () => import('./OpenTaskCount').then((file) => file.OpenTaskCount),
    },
  ],
  create: [
    {
      order: 50,
      label: text('nav:task', 'Task'),
      action: text('nav:newTask', 'New Task'),
      icon: CircleCheck,
      href: `${href}?new`,
      dialog: () => import('~/modules/work/services/NewTaskDialog').then((file) => file.NewTaskDialog),
      permission: 'projects',
      permissionLevel: 'contribute',
    },
  ],
  parts: [
    {
      place: 'catch up items',
      order: 30,
      permission: 'projects',
      part: () => import('./TasksInCatchUp').then((file) => file.TasksInCatchUp),
    },
  ],
  live: [
    { table: 'hub_tasks', lists: ['my-tasks', 'next-tasks', 'crm-counts', 'catch-up'] },
    { table: 'hub_work_requests', lists: ['my-requests', 'my-requests-to-approve'] },
    { table: 'hub_request_approvals', lists: ['my-older-approvals'] },
    { table: 'hub_task_comment_mentions', lists: ['my-mentions'] },
  ],
  offline: [
    offlineSource('tasks', async (id) => (await import('./offlineTasks')).offlineTasksQuery(id)),
    offlineSource('people', async (id) =>
      (await import('~/packages/core/people/membersData')).workspaceMembersQuery(id),
    ),
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  setup: [
    {
      id: 'task',
      isPersonal: true,
      order: 70,
      title: text('common:home.checklist.steps.task.title', 'Plan your first task'),
      description: text('common:home.checklist.steps.task.description', 'My Work shows it on its day'),
      href: '/essentials/flow/dashboard?new',
      permission: 'projects',
      permissionLevel: 'contribute',
    },
  ],
})
