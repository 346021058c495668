import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import features from 'virtual:features/all'
import { expect, it } from 'vitest'
import { offeredAppIds } from '~/shared/apps/offeredAppIds'
import { offersOf } from '~/shared/nav/featureContext'
import { backendItself } from '~/tools/testPeople'

/** They are never switched off by a choice of apps, or show only figures of others. */
const withoutTables = ['assets', 'brand-insights', 'chat', 'crm', 'email']

it('knows for each app its pages and the tables that they fill, and names no app beyond', async () => {
  const { data } = await backendItself().from('app_registry').select('id').is('master_slug', null).throwOnError()
  const apps = data.map(({ id }) => id).toSorted()
  const folder = 'backend/schema'
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((path) => path.endsWith('.sql'))
  const schema = files.map((path) => readFileSync(join(folder, path), 'utf8'))
  const filled = schema.flatMap((text) =>
    [...text.matchAll(/^call fills_app\('\w+', '([\w-]+)'/gm)].map(([, app]) => app),
  )
  const offers = features.flatMap((feature) => Object.values(feature).flat()) as { appId?: string }[]
  expect([...offeredAppIds(offersOf(features))].toSorted()).toEqual(apps)
  expect([...new Set([...filled, ...withoutTables])].toSorted()).toEqual(apps)
  expect(offers.flatMap(({ appId }) => appId ?? []).filter((id) => !apps.includes(id))).toEqual([])
})
