import { ListTodo } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const guard = { order: 30, permission: 'projects' } as const

export default feature({
  routes: [
    {
      path: '/customers/tasks',
      screen: () => import('./CustomerTasksScreen').then((file) => file.CustomerTasksScreen),
    },
  ],
  navigation: [
    {
      section: 'customers',
      order: 57,
      href: '/customers/tasks',
      icon: ListTodo,
      label: text('nav:customerTasks', 'Tasks'),
      keywords: text('places:customerTasks', 'follow up to do for customers'),
      appId: 'crm',
      permission: 'projects',
    },
  ],
  parts: [
    {
      place: 'catch up items',
      order: 40,
      permission: 'projects',
      part: () => import('./DraftsInCatchUp').then((file) => file.DraftsInCatchUp),
    },
    { ...guard, place: 'contact panel', part: () => import('./RecordTasks').then((file) => file.ContactTasks) },
    { ...guard, place: 'company panel', part: () => import('./RecordTasks').then((file) => file.CompanyTasks) },
    { ...guard, place: 'deal panel', part: () => import('./RecordTasks').then((file) => file.DealTasks) },
    {
      place: 'customers overview',
      order: 20,
      permission: 'projects',
      part: () => import('./CustomerTasksWidget').then((file) => file.CustomerTasksWidget),
      card: {
        kind: 'customer-tasks',
        title: text('crm:tasks.mine', 'My tasks with customers'),
        sizes: ['small', 'medium', 'large'],
        fromStart: true,
      },
    },
  ],
})
