import { halden, sample, sampleId } from '~/backend/server/samples/sample'

const browsers = {
  mac: 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 Version/19.2 Safari/605.1.15',
  windows:
    'Mozilla/5.0 (Windows NT 10.0; Win64; x64) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/142.0 Safari/537.36',
  phone: 'Mozilla/5.0 (iPhone; CPU iPhone OS 19_2 like Mac OS X) AppleWebKit/605.1.15 Mobile/15E148 Safari/604.1',
}

type Change = [field: string, from: string | null, to: string]
type Act = { action: string; category: string; kind: string; record: string; name: string; changes?: Change[] }
/** What one person did at once. */
type Step = { who: string; day: number; clock: string; browser: keyof typeof browsers; ip: string; acts: Act[] }

const file = (act: string, name: string, more: Partial<Act> = {}): Act => ({
  action: `file_${act}`,
  category: 'assets',
  kind: 'file',
  record: sampleId(`File ${name}`),
  name,
  ...more,
})
const grant = (act: string, name: string, changes: Change[]): Act => ({
  action: `equity_grant_${act}`,
  category: 'equity',
  kind: 'equity_grant',
  record: sampleId(`Grant of ${name}`),
  name,
  changes,
})

const steps: Step[] = [
  {
    who: 'Maya Okafor',
    day: -1,
    clock: '10:20',
    browser: 'mac',
    ip: '84.212.10.7',
    acts: [grant('paused', 'Priya Raman', [['status', 'active', 'paused']])],
  },
  {
    who: 'Freya Holm',
    day: -1,
    clock: '14:05',
    browser: 'windows',
    ip: '51.175.88.20',
    acts: [
      file('renamed', 'Autumn plates', { changes: [['name', 'IMG_2041', 'Autumn plates']] }),
      file('moved', 'Glaze chart 2026'),
    ],
  },
  {
    who: 'Jonas Lind',
    day: 0,
    clock: '07:55',
    browser: 'phone',
    ip: '84.212.10.7',
    acts: [file('status_changed', 'Price cards', { changes: [['state', 'active', 'outdated']] })],
  },
]

/** Some days of the audit trail, with what stands behind its lines. */
export default sample({
  rows: (start) => ({
    audit_steps: steps.map(({ who, day, clock, browser, ip }) => ({
      id: sampleId(`Step of ${who}`),
      workspace_id: halden,
      session_id: sampleId(`Session of ${who}`),
      provider_type: 'email',
      ip_address: ip,
      user_agent: browsers[browser],
      created_at: start.at(day, clock),
    })),
    activity_log: steps.flatMap(({ who, day, clock, acts }) =>
      acts.map(({ action, category, kind, record, name, changes }) => ({
        id: sampleId(`${action} ${name}`),
        workspace_id: halden,
        user_id: sampleId(who),
        action,
        correlation_id: sampleId(`Step of ${who}`),
        details: {
          category,
          entity_type: kind,
          entity_id: record,
          entity_name: name,
          actor_name: who,
          ...(changes && { changes: changes.map(([field, oldValue, newValue]) => ({ field, oldValue, newValue })) }),
        },
        created_at: start.at(day, clock),
      })),
    ),
  }),
})
