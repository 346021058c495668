import * as v from 'valibot'
import { idOf, page, words } from '~/backend/server/tools/fields'
import { pageOf } from '~/backend/server/tools/recordTools'
import { tool } from '~/backend/server/tools/tool'

const query = `
  select a.id, a.name, a.type, a.size, a.folder_id, f.name as folder, a.updated_at
  from get_paginated_assets($2, $3, $4, $5, $1::int + 51, 0) with ordinality a
  left join folders f on f.id = a.folder_id
  order by a.ordinality`

export default tool({
  title: 'List files',
  description:
    'The files of the library: those that were changed last, or what a search or a folder holds, the newest first.',
  subject: 'files',
  fields: v.strictObject({
    search: words('Words from the name, the description or the tags'),
    folder_id: idOf('folder'),
    page,
  }),
  answer: ({ search = '', folder_id, page }, call) => {
    const criteria = search.trim() || folder_id ? {} : { recent: [] }
    return pageOf(call, { kind: 'file', page, query, values: [call.workspaceId, folder_id, search, criteria] })
  },
})
