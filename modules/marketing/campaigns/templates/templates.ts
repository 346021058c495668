/*
 * Holds the fixed facts about mail templates that the screen and the queries share: the
 * categories, the list with its address, default sort and filters, and the address of a single
 * template.
 */
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'

/** What a mail is for. */
export const templateCategories = [
  { value: 'welcome', label: text('mailTemplates:category.welcome', 'Welcome') },
  { value: 'follow_up', label: text('mailTemplates:category.followUp', 'Follow-up') },
  { value: 'offer', label: text('mailTemplates:category.offer', 'Offer') },
  { value: 'news', label: text('mailTemplates:category.news', 'News') },
  { value: 'event', label: text('mailTemplates:category.event', 'Event') },
  { value: 'general', label: text('mailTemplates:category.general', 'Other') },
]

/**
 * The folder filter carries no choices because folders differ by workspace; the screen passes them
 * to the bar under the same id, folder_id.
 */
export const templateList: RecordList = {
  id: 'mail-templates',
  name: text('mailTemplates:templates', 'Templates'),
  href: '/marketing/templates',
  sort: 'name',
  filters: [
    {
      id: 'category',
      kind: 'choice',
      label: text('mailTemplates:categoryLabel', 'Category'),
      choices: templateCategories,
    },
    { id: 'folder_id', kind: 'choice', label: text('mailTemplates:folder', 'Folder') },
  ],
}

/**
 * Built on the list's href, so both move together: the id 'abc' gives '/marketing/templates/abc'.
 */
export const templateAddress = (id: string): string => `${templateList.href}/${id}`
