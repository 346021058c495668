import * as v from 'valibot'
import { connectionTo, type Connection } from '~/backend/server/connections/connectionTo'
import { readFields } from '~/backend/server/connections/sendOutside'
import { edgeFunction, FunctionProblem, readBody } from '~/backend/server/functions/edgeFunction'

const uuid = v.pipe(v.string(), v.uuid())
const word = v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(250))
const issueKey = v.pipe(v.string(), v.trim(), v.toUpperCase(), v.regex(/^[A-Z][A-Z0-9_]*-\d+$/, 'is no issue'))
const place = { workspace_id: uuid }
const wish = v.variant('action', [
  v.object({ action: v.literal('projects'), ...place }),
  v.object({ action: v.literal('search'), ...place, query: v.pipe(v.string(), v.trim(), v.maxLength(250)) }),
  v.object({ action: v.literal('read'), ...place, key: issueKey }),
  v.object({
    action: v.literal('create'),
    ...place,
    project_id: word,
    issue_type_id: word,
    summary: word,
    description: v.optional(v.pipe(v.string(), v.maxLength(30_000)), ''),
  }),
])

type Issue = {
  key: string
  fields?: { summary?: string; status?: { name?: string; statusCategory?: { key?: string } } }
}
type Project = { id: string; key: string; name: string; issueTypes?: { id: string; name: string; subtask?: boolean }[] }

/** What a page shows of an issue. `state` is "new", "indeterminate" or "done", whatever the team calls it. */
const issueOf = ({ key, fields }: Issue, site = '') => ({
  key,
  summary: fields?.summary ?? key,
  status: fields?.status?.name ?? '',
  state: fields?.status?.statusCategory?.key ?? '',
  url: `https://${site}/browse/${key}`,
})

async function ask<Answer>(jira: Connection, url: string, body?: object): Promise<Partial<Answer>> {
  const headers = { 'content-type': 'application/json' }
  const answer = await jira.fetch(url, body ? { method: 'POST', headers, body: JSON.stringify(body) } : {})
  const said = await readFields(answer)
  if (answer.ok) return said as Partial<Answer>
  if (answer.status === 401) throw new FunctionProblem(409, 'Jira has to be connected again')
  if (answer.status === 404)
    throw new FunctionProblem(404, 'Jira has no such issue, or does not show it to this account')
  const { errorMessages = [], errors = {} }: { errorMessages?: string[]; errors?: Record<string, string> } = said
  const [reason] = [...errorMessages, ...Object.values(errors)]
  throw new FunctionProblem(502, reason ? `Jira: ${reason}` : `Jira answered ${answer.status}`)
}

/** Whoever types a key means that issue, all others its words. */
function jqlOf(query: string): string {
  if (!query) return 'order by updated desc'
  if (v.safeParse(issueKey, query).success) return `key = "${query.toUpperCase()}"`
  return `text ~ "${query.replaceAll(/[\\"*?~^[\](){}!+\-&|:/]/g, ' ').trim() || 'x'}*" order by updated desc`
}

const paragraphs = (text: string) =>
  text
    .split(/\n{2,}/)
    .filter((part) => part.trim())
    .map((part) => ({ type: 'paragraph', content: [{ type: 'text', text: part }] }))

/** Finds, reads and makes issues with the connection of the workspace. */
export default edgeFunction(async ({ request, asCaller, backend }) => {
  const sent = await readBody(request, wish)
  const [allowed] = await asCaller((sql) =>
    sql.query(`select where $1 in (select my_workspaces('support', $2))`, [
      sent.workspace_id,
      sent.action === 'create' ? 'contribute' : 'view',
    ]),
  )
  if (!allowed) throw new FunctionProblem(403, 'You may not use Jira here')
  const jira = await connectionTo(backend, 'jira', { workspaceId: sent.workspace_id })
  if (sent.action === 'projects') {
    const { values = [] } = await ask<{ values: Project[] }>(
      jira,
      '/rest/api/3/project/search?expand=issueTypes&maxResults=100&orderBy=name',
    )
    return {
      projects: values.map(({ id, key, name, issueTypes = [] }) => ({
        id,
        key,
        name,
        issue_types: issueTypes.filter(({ subtask }) => !subtask).map((type) => ({ id: type.id, name: type.name })),
      })),
    }
  }
  if (sent.action === 'search') {
    const words = new URLSearchParams({ jql: jqlOf(sent.query), fields: 'summary,status', maxResults: '20' })
    const { issues = [] } = await ask<{ issues: Issue[] }>(jira, `/rest/api/3/search/jql?${words}`)
    return { issues: issues.map((issue) => issueOf(issue, jira.site)) }
  }
  let key = sent.action === 'read' ? sent.key : ''
  if (sent.action === 'create') {
    const fields = {
      project: { id: sent.project_id },
      issuetype: { id: sent.issue_type_id },
      summary: sent.summary.replaceAll(/\s+/g, ' '),
      description: { type: 'doc', version: 1, content: paragraphs(sent.description) },
    }
    key = (await ask<Issue>(jira, '/rest/api/3/issue', { fields })).key ?? ''
  }
  const issue = await ask<Issue>(jira, `/rest/api/3/issue/${key}?fields=summary,status`).catch(
    (error: unknown): Partial<Issue> => {
      // It is made: whoever hears of a failure makes a second one.
      if (sent.action !== 'create' || !key) throw error
      return { fields: { summary: sent.summary } }
    },
  )
  return { issue: issueOf({ ...issue, key: issue.key ?? key }, jira.site) }
})
