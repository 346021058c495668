/*
 * Describes the forms as a record list, with -created_at as sort and no filters.
 */
import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import { formsAddress } from './forms'

export const formList: RecordList = {
  id: 'forms',
  name: text('nav:forms', 'Forms'),
  href: formsAddress,
  sort: '-created_at',
  filters: [],
}
