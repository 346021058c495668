/*
 * Fills the domains of three workspaces, one for each state worth showing: running, certificate
 * still on its way, and run out.
 */
import { halden, sample, sampleId } from '~/backend/server/samples/sample'

type Domain = [name: string, status: string, ssl: string, ends: number, workspace: string]

/**
 * `ends` counts days from the start day, so -6 puts the expiry in the past and has to go with the
 * status `expired`.
 */
const domains: Domain[] = [
  ['halden.example', 'active', 'active', 214, halden],
  ['haldenshop.example', 'active', 'provisioning', 19, sampleId('Halden Shop')],
  ['fjordlys.example', 'expired', 'failed', -6, sampleId('Fjordlys Bakery')],
]

export default sample({
  rows: (start) => ({
    domains: domains.map(([name, status, ssl_status, ends, workspace_id]) => ({
      id: sampleId(`Domain ${name}`),
      name,
      status,
      ssl_status,
      workspace_id,
      expires_at: start.at(ends, '12:00'),
    })),
  }),
})
