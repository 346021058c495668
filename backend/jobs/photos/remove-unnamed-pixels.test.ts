import { expect, it } from 'vitest'
import type { Sql } from '~/backend/server/database/database'
import type { JobCall } from '~/backend/server/jobs/job'
import removeUnnamedPixels from './remove-unnamed-pixels'

it('keeps pixels that a photo, one of its versions or a template names', async () => {
  const stored = JSON.stringify({
    layers: [{ src: '/storage/v1/object/public/photo-layers/w/photo-layers/old.large.png' }],
  })
  const asked: unknown[] = []
  const removed: string[][] = []
  const query = (command: string, values: unknown[] = []) => {
    if (command.includes('delete from')) {
      asked.push(values[0])
      return [{ version: 'gone' }]
    }
    return command.includes('design-content')
      ? [{ version: 'content', size: stored.length }]
      : [{ content: '{"src": "https://host/photo-layers/w/photo-layers/new.jpg"}' }]
  }
  const work = <T>(act: (sql: Sql) => Promise<T>) => act({ query } as unknown as Sql)
  const files = {
    read: () => new Response(stored).body,
    remove: (versions: string[]) => removed.push(versions),
  }
  await removeUnnamedPixels.run({}, { asService: work, finish: work, backend: { files } } as unknown as JobCall)
  expect(asked).toEqual([['w/photo-layers/new.jpg', 'w/photo-layers/old.large.png', 'w/photo-layers/old.small']])
  expect(removed).toEqual([['gone']])
})
