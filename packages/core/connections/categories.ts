/** Kinds of outside services, in the order in which pages show them. */
export const integrationCategories = [
  'Advertising',
  'Payments & Accounting',
  'CRM & Sales',
  'Email Marketing',
  'Cloud Storage',
  'Documentation',
  'Project Management',
  'Team Communication',
  'Meetings',
  'Calendar',
  'Reviews',
  'Social Channels',
  'Other Integrations',
] as const

export type IntegrationCategory = (typeof integrationCategories)[number]
