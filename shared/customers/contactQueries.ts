/** The cached lists that show contacts. */
export const contactQueries = [
  'contacts',
  'contacts-paginated',
  'contacts-status-counts',
  'crm-counts',
  'workspace-stats',
  'contacts-summary-widget',
  'leads',
  'lead-stats',
]
