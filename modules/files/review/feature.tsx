/*
 * Registers the screen and its help, both imported on demand, and ties tables to lists named like
 * the first part of their query keys.
 */
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [{ path: '/brand/dam/review', screen: () => import('./ReviewScreen').then((file) => file.ReviewScreen) }],
  live: [
    { table: 'assets', lists: ['missing-metadata-assets', 'lifecycle-review-items'] },
    { table: 'ai_suggestions', lists: ['ai-suggestions'] },
    { table: 'analysis_runs', lists: ['analysis-runs'] },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
