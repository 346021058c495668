import { feature } from '~/shared/nav/feature'

export default feature({
  live: [
    { table: 'kb_databases', lists: ['kb-databases'] },
    { table: 'kb_database_rows', lists: ['kb-databases'] },
    { table: 'kb_database_views', lists: ['kb-databases'] },
  ],
})
