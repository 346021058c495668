/*
 * Checks in which order regions are asked for a new workspace, and which answers end the search.
 * `regions` replaces `fetch` with prepared answers and returns the list of regions asked, which
 * fills up while `provision` runs.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { localText } from '~/packages/db/textStore'
import { provisionWorkspaceAcrossRegions } from './provisioning'

/** Answers by region; each that was asked is noted. */
function regions(answers: Record<string, [status: number, body: object]>) {
  const asked: string[] = []
  vi.stubGlobal('fetch', async (_address: string, { headers }: { headers: Record<string, string> }) => {
    const region = headers['x-zorvex-region'] ?? ''
    asked.push(region)
    // A region without a prepared answer refuses with 401, the one status that sends the search
    // on. The error names the region, so a test can tell whose refusal came through.
    const [status, body] = answers[region] ?? [401, { error: `unknown in ${region || 'none'}` }]
    return Response.json(body, { status })
  })
  return asked
}
const provision = () => provisionWorkspaceAcrossRegions({ payload: {}, token: 'a' })

// A successful walk stores its region, which would otherwise be asked first in the next test.
afterEach(() => localText.remove('zorvex-region'))

it('walks the regions, its own first and none twice, until one knows the account', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  localText.set('zorvex-region', 'eu-central')
  const asked = regions({ 'us-east': [200, { workspace_id: '7' }] })
  expect(await provision()).toEqual({ workspace_id: '7', resolvedRegion: 'us-east' })
  // The stored region comes first and refuses, then `us-east` accepts. The search ends there, so
  // the request without a region is not made.
  expect(asked).toEqual(['eu-central', 'us-east'])
  expect(localText.get('zorvex-region')).toBe('us-east')
})

it('tells the last refusal when no region knows the account', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const asked = regions({})
  await expect(provision()).rejects.toMatchObject({ message: 'unknown in none', unauthorized: true })
  // With nothing stored, the known region is followed by a last request without a region header.
  // Its refusal is the one that is thrown, hence "none" in the message.
  expect(asked).toEqual(['us-east', ''])
})

it.each([
  [503, {}, { message: 'provision-workspace 503', retryable: true }],
  [200, {}, { message: 'provision-workspace returned no workspace_id' }],
  [400, { error: 'This name is protected' }, { message: 'This name is protected' }],
])('stops at once when a region answers %i %o', async (status, body, failure) => {
  const asked = regions({ 'us-east': [status, body] })
  await expect(provision()).rejects.toMatchObject(failure)
  // One entry proves that no further region was tried, even for the 503 that is marked as
  // retryable.
  expect(asked).toEqual(['us-east'])
})
