/*
 * Tests the function ai-ad-optimizer against a backend whose AI provider is played by the callback
 * in beforeAll. Each test puts the provider's reply into answer before it asks, and reads from
 * asked what the provider was last sent. Both variables are shared, so the tests must not run side
 * by side.
 */
import { afterAll, beforeAll, expect, it } from 'vitest'
import { halden, sampleId } from '~/backend/server/samples/sample'
import { backendWithAi } from '~/tools/backendWithAi'
import { callFunction } from '~/tools/testPeople'

let answer: object | undefined
let asked = ''
let backend: Awaited<ReturnType<typeof backendWithAi>>
// The request is read to its end before anything is answered, so asked is filled even when answer
// is undefined and the provider fails with 503. Starting the backend may take up to two minutes.
beforeAll(async () => {
  backend = await backendWithAi((request, response) => {
    void request.toArray().then((pieces) => {
      asked = Buffer.concat(pieces).toString()
      if (!answer) return response.writeHead(503).end()
      response.setHeader('content-type', 'application/json')
      response.end(JSON.stringify({ choices: [{ message: { content: JSON.stringify(answer) } }] }))
    })
  })
}, 120_000)
afterAll(() => backend?.stop())

const ask = async (who: string, order: object) =>
  callFunction((await backend.signIn(who)).client, 'ai-ad-optimizer', { workspaceId: halden, ...order })

it('has texts written for editors alone, with buttons that ads have, and tells a silent provider apart', async () => {
  const order = {
    action: 'generate_copy',
    campaignId: sampleId('Ad campaign Winter service'),
    platform: 'meta',
    objective: 'awareness',
    productInfo: 'Winter service',
  }
  // 'Buy!!' is no button that ads have, so it has to be missing from the result.
  answer = { headlines: ['Plates'], descriptions: ['By hand'], call_to_actions: ['Shop Now', 'Buy!!'] }
  expect(await ask('priya', order)).toEqual({ ...answer, call_to_actions: ['Shop Now'] })
  // This text isn't in the order, so it must have come from what the backend stores.
  expect(asked).toContain('Plates for long evenings')
  expect(await ask('ida', order)).toEqual({ refused: 403 })
  answer = undefined
  expect(await ask('priya', order)).toEqual({ _ai_unavailable: true })
})

it('proposes whom to reach, within what networks take', async () => {
  const campaignId = sampleId('Ad campaign Autumn glazes, pictures')
  const order = { action: 'suggest_audience', campaignId, objective: 'traffic', productInfo: 'Glazes' }
  // The ages are the wrong way round and out of range; 18 to 65 has to come back, and both genders
  // together become 'all'.
  const demographics = { age_min: 70, age_max: 16, genders: ['female', 'male'] }
  answer = { interests: ['Pottery'], behaviors: [], demographics, reasoning: 'They cook.' }
  expect(await ask('priya', order)).toMatchObject({ demographics: { age_min: 18, age_max: 65, genders: ['all'] } })
  expect(asked).toContain('Autumn glazes, pictures')
})
