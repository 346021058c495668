import { TableProperties } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/knowledge/rows/:rowId', screen: () => import('./RowScreen').then((file) => file.RowScreen) }],
  records: [
    {
      kind: 'page_row',
      label: text('nav:pageRow', 'Row in a wiki page'),
      icon: TableProperties,
      href: (id) => `/knowledge/rows/${id}`,
    },
  ],
  live: [
    { table: 'kb_databases', lists: ['kb-databases'] },
    { table: 'kb_database_rows', lists: ['kb-databases'] },
    { table: 'kb_database_views', lists: ['kb-databases'] },
  ],
})
