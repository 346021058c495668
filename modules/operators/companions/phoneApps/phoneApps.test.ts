/*
 * Checks which request is built for an act, and how the result of publishing to all apps is told.
 */
import { expect, it } from 'vitest'
import { requestFor, tellAction } from './phoneApps'

const app = { id: 'a1', organization_id: 'o1', name: 'Zorvex' }
/**
 * Unlike a plain text replacement, this fills every placeholder, as the title for a partial
 * publish has three.
 */
const t = (_: string, english: string, values: Record<string, string | number> = {}) =>
  english.replace(/\{\{(\w+)\}\}/g, (__, name: string) => String(values[name]))

it('asks for what was chosen, in the usual channel where none is named', () => {
  expect(requestFor({ kind: 'deploy', bundle: { version: '1.2' } }, app)).toEqual({
    action: 'deploy',
    organization_id: 'o1',
    app_id: 'a1',
    version: '1.2',
    channel_name: 'production',
  })
  // Publishing to all is the one act that works without a chosen app; a single publish must throw
  // before anything is sent.
  expect(requestFor({ kind: 'publish_fleet' }, undefined)).toEqual({ action: 'publish_fleet' })
  expect(() => requestFor({ kind: 'publish' }, undefined)).toThrow('No app selected')
})

it('names the applications that did not start', () => {
  const results = [
    { name: 'Zorvex', success: true },
    { name: 'Counter', success: false, error: 'no build' },
    { name: 'Kiln', success: true },
  ]
  expect(tellAction({ kind: 'publish_fleet' }, results, t).title).toBe(
    '2/3 apps dispatched. Failed: Counter (no build)',
  )
  // A missing list of results is read as an empty one, which has no failures and so is told as a
  // start for 0 apps.
  expect(tellAction({ kind: 'publish_fleet' }, undefined, t).title).toContain('started for 0 apps')
})
