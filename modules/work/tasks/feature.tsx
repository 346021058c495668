import { feature } from '~/shared/nav/feature'

const guard = { order: 30, permission: 'projects' } as const

export default feature({
  parts: [
    { ...guard, place: 'contact panel', part: () => import('./RecordTasks').then((file) => file.ContactTasks) },
    { ...guard, place: 'company panel', part: () => import('./RecordTasks').then((file) => file.CompanyTasks) },
    { ...guard, place: 'deal panel', part: () => import('./RecordTasks').then((file) => file.DealTasks) },
  ],
})
