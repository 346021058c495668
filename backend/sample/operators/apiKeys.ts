import { halden, sample, sampleId } from '~/backend/server/samples/sample'

type Key = [
  name: string,
  prefix: string,
  workspace: string,
  made: number,
  used?: number,
  revoked?: number,
  ends?: number,
]

const keys: Key[] = [
  ['Web shop', 'zvx_live_4h2k', halden, -210, 0],
  ['Stock scanner', 'zvx_live_9pqa', halden, -96, -3, undefined, 180],
  ['Old price list', 'zvx_live_1mzt', halden, -420, -130, -120],
  ['Bakery terminals', 'zvx_live_7cdd', sampleId('Fjordlys Bakery'), -60, 0],
  ['Trial of reports', 'zvx_live_3xwe', sampleId('Taller Ruiz'), -40, -38, undefined, -10],
]

export default sample({
  rows: (start) => ({
    api_keys: keys.map(([name, key_prefix, workspace_id, made, used, revoked, ends]) => ({
      id: sampleId(`API key ${name}`),
      name,
      key_prefix,
      workspace_id,
      created_at: start.at(made, '10:00'),
      last_used_at: used === undefined ? null : start.at(used, '07:40'),
      revoked_at: revoked === undefined ? null : start.at(revoked, '09:00'),
      expires_at: ends === undefined ? null : start.at(ends, '00:00'),
      is_active: revoked === undefined,
    })),
  }),
})
