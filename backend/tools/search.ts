import * as v from 'valibot'
import { page } from '~/backend/server/tools/fields'
import { pageOf } from '~/backend/server/tools/recordTools'
import { tool } from '~/backend/server/tools/tool'

const query = `
  select kind, id, name, detail from search_workspace($2, $3, 50, $4)
    with ordinality found (kind, id, name, detail, created_at, place)
  order by place`

export default tool({
  title: 'Search the workspace',
  description:
    'Finds records of all kinds by their names, or by the customers they belong to. Begin here when somebody names a thing; then read it by its kind and id.',
  fields: v.strictObject({
    query: v.pipe(v.string(), v.minLength(1), v.maxLength(200), v.description('A name or a part of it')),
    page,
  }),
  answer: ({ query: words, page }, call) =>
    pageOf(call, { page, query, values: [call.workspaceId, words, call.openKinds] }),
})
