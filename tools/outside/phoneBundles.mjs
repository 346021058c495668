const apps = ['Zorvex', 'Counter', 'Kiln'].map((name, place) => ({
  id: `app-${place}`,
  organization_id: 'zorvex',
  name,
}))
const bundle = (version, is_active = false) => ({ version, channel_name: 'production', is_active })
const bundles = new Map(apps.map(({ id }) => [id, [bundle('1.2', true), bundle('1.1')]]))

const withActive = (list, active) => list.map((one) => ({ ...one, is_active: one.version === active }))

/** Keeps the bundles that phone applications load. One of the applications has nothing to publish. */
export default {
  answers: { 'bundles.example': undefined },
  receive({ headers }, path, bytes) {
    if (headers.authorization !== 'Bearer secret') return { status: 401, body: {} }
    const [, , id, action] = path.split('/')
    if (!id) return { body: { apps } }
    if (action === 'bundles') return { body: { bundles: bundles.get(id) } }
    if (action === 'publish' && id === 'app-1') return { status: 409, body: { error: 'There is no build' } }
    const { version = '1.1' } = JSON.parse(String(bytes) || '{}')
    if (action !== 'publish') bundles.set(id, withActive(bundles.get(id), version))
    return { body: { ok: true } }
  },
}
