const issues = new Map([
  ['KILN-1', { summary: 'The shop is slow', status: { name: 'Done', statusCategory: { key: 'done' } } }],
])
const good = `Basic ${Buffer.from('kiln@halden.example:jira-token').toString('base64')}`

/** The site of one team, with a project in which issues are made. */
export default {
  answers: { 'kiln.atlassian.net': undefined },
  receive({ method, headers, url }, path, bytes) {
    if (headers.authorization !== good) return { status: 401, body: {} }
    const issue = (key) => ({ key, fields: issues.get(key) })
    if (path.endsWith('/myself')) return { body: { accountId: 'kiln', displayName: 'Halden Kiln' } }
    if (path.endsWith('/project/search')) {
      const issueTypes = [{ id: '1', name: 'Bug' }]
      return { body: { values: [{ id: '10', key: 'KILN', name: 'Kiln software', issueTypes }] } }
    }
    if (path.endsWith('/search/jql')) {
      const words = /"(.*?)\*?"/.exec(new URL(url, 'http://outside').searchParams.get('jql'))?.[1].toLowerCase() ?? ''
      const found = [...issues].filter(([key, { summary }]) => `${key} ${summary}`.toLowerCase().includes(words))
      return { body: { issues: found.map(([key]) => issue(key)) } }
    }
    if (method === 'POST') {
      const key = `KILN-${issues.size + 1}`
      const { summary } = JSON.parse(bytes).fields
      issues.set(key, { summary, status: { name: 'To Do', statusCategory: { key: 'new' } } })
      return { status: 201, body: { id: key, key } }
    }
    const key = path.split('/').at(-1)
    return issues.has(key) ? { body: issue(key) } : { status: 404, body: {} }
  },
}
