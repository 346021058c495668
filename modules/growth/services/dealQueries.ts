/** The cached lists that show deals. */
export const dealQueries = [
  'deals',
  'crm-counts',
  'pipeline-stats',
  'deals-paginated',
  'deals-stats',
  'pipeline-full-stats',
  'deals-pipeline-widget',
  'related-deals',
]

/** Those that a change of one deal brings up to date by itself, and only changes by others make stale. */
export const pipelineQueries = ['deals-board', 'deals-workspace-total', 'distinct-deal-stages']
