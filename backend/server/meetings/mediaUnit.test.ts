import { createServer } from 'node:http'
import { expect, it } from 'vitest'
import { hostedUnit } from './mediaUnit'

it('speaks with the hosted service as it asks for, and knows its word for a session that has ended', async () => {
  const asked: string[] = []
  const service = createServer((request, response) => {
    asked.push(`${request.method} ${request.url} ${request.headers.authorization}`)
    response.statusCode = request.url?.includes('/old') ? 405 : 200
    response.end(JSON.stringify({ sessionId: 'new-one', tracks: request.method === 'GET' ? [{ mid: '3' }] : [] }))
  }).listen(0)
  const address = service.address()
  const unit = hostedUnit('app', 'secret', `http://127.0.0.1:${typeof address === 'object' && address?.port}/apps`)
  expect(await unit.openSession()).toBe('new-one')
  expect(await unit.call({ sessionId: 'new-one', path: '/tracks/new', body: {} })).toMatchObject({ tracks: [] })
  expect(await unit.call({ sessionId: 'old', path: '/renegotiate', body: {} })).toEqual({ staleSession: true })
  // Whoever was removed may stay connected, and hears nothing more.
  await unit.closeSession('new-one')
  await unit.closeSession('old')
  expect(asked).toEqual([
    'POST /apps/app/sessions/new Bearer secret',
    'POST /apps/app/sessions/new-one/tracks/new Bearer secret',
    'PUT /apps/app/sessions/old/renegotiate Bearer secret',
    'GET /apps/app/sessions/new-one Bearer secret',
    'PUT /apps/app/sessions/new-one/tracks/close Bearer secret',
    'GET /apps/app/sessions/old Bearer secret',
  ])
  service.close()
})
