import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'

export const templateList: RecordList = {
  id: 'templates',
  name: text('proposals:templates', 'Templates'),
  href: '/customers/templates',
  sort: '-updated_at',
  filters: [],
}
