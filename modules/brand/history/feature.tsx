import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/brand/hub/history', screen: () => import('./HistoryScreen').then((file) => file.HistoryScreen) }],
  live: [{ table: 'brand_hub_audit_log', lists: ['brand-history'] }],
})
