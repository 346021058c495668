import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const [maya, jonas] = [sampleId('Maya Okafor'), sampleId('Jonas Lind')]
const claude = sampleId('Claude, as an application')

type Call = [minutesAgo: number, tool: string, milliseconds: number, error?: string]

/** What Claude has looked up for Maya, the last one first. */
const calls: Call[] = [
  [12, 'list-deals', 31],
  [12, 'search', 24],
  [13, 'read-company', 12],
  [55, 'read-history', 48],
  [56, 'read-deal', 11],
  [57, 'list-deals', 2, 'Wrong or missing fields'],
  [190, 'list-tasks', 19],
  [191, 'search', 22],
]

export default sample({
  rows: (start) => ({
    service_tokens: [
      {
        id: sampleId('Token for the weekly report'),
        workspace_id: halden,
        created_by: maya,
        name: 'Weekly report',
        // Nobody knows a token that has this hash.
        token_hash: 'weekly-report',
        permissions: { mcp: ['customers', 'work'] },
        created_at: start.at(-20, '09:10'),
        expires_at: start.at(70, '09:10'),
        last_used_at: start.at(-3, '07:00'),
      },
    ],
    mcp_clients: [
      {
        id: claude,
        name: 'Claude',
        return_addresses: ['https://claude.example/callback'],
        agreed_at: start.at(-8, '10:20'),
      },
    ],
    mcp_tokens: [maya, jonas].map((user_id, index) => ({
      id: sampleId(`Claude reads for ${user_id}`),
      workspace_id: halden,
      client_id: claude,
      user_id,
      scopes: index === 0 ? ['customers', 'work', 'projects', 'files'] : ['work', 'projects'],
      return_address: 'https://claude.example/callback',
      connected_at: start.at(-8 + index, '10:20'),
      last_used_at: start.at(-1, '15:40'),
    })),
    mcp_tool_usage: calls.map(([minutes, tool, duration_ms, error]) => ({
      id: sampleId(`Claude called ${tool} ${minutes} minutes before`),
      workspace_id: halden,
      user_id: maya,
      credential: 'Claude',
      tool,
      ok: !error,
      duration_ms,
      error,
      created_at: new Date(Date.parse(start.at(-1, '15:40')) - minutes * 60_000).toISOString(),
    })),
  }),
})
