/*
 * Registers the library's start page, loaded on demand, and names the tables its lists depend on.
 */
import { feature } from '~/shared/nav/feature'

/**
 * The list name equals the first part of the query keys in overviewData.
 */
export default feature({
  routes: [{ path: '/brand/dam', screen: () => import('./OverviewScreen').then((file) => file.OverviewScreen) }],
  live: [
    { table: 'assets', lists: ['dam-dashboard'] },
    { table: 'collections', lists: ['dam-dashboard'] },
    { table: 'folders', lists: ['dam-dashboard'] },
  ],
})
