import type { IntegrationCategory } from '~/packages/core/connections/categories'
import { text, type Text } from '~/packages/core/text'

export const categoryNames: Record<IntegrationCategory, Text> = {
  Advertising: text('ui-settings:categories.advertising', 'Advertising'),
  'Payments & Accounting': text('ui-settings:categories.payments', 'Payments & Accounting'),
  'CRM & Sales': text('ui-settings:categories.sales', 'CRM & Sales'),
  'Email Marketing': text('ui-settings:categories.emailMarketing', 'Email Marketing'),
  'Cloud Storage': text('ui-settings:categories.storage', 'Cloud Storage'),
  Documentation: text('ui-settings:categories.documentation', 'Documentation'),
  'Project Management': text('ui-settings:categories.projects', 'Project Management'),
  'Team Communication': text('ui-settings:categories.communication', 'Team Communication'),
  Meetings: text('ui-settings:categories.meetings', 'Meetings'),
  Calendar: text('ui-settings:categories.calendar', 'Calendar'),
  Reviews: text('ui-settings:categories.reviews', 'Reviews'),
  'Social Channels': text('ui-settings:categories.social', 'Social Channels'),
  'Other Integrations': text('ui-settings:categories.other', 'Other Integrations'),
}
