import { expect, it } from 'vitest'
import { type DesignVersion, pictureOf, restingVersions } from './versions'

const version = (version_number: number, clock: string, who: string, thumbnail_url: string | null = null) => ({
  version_number,
  project_type: 'design',
  content_storage_key: null,
  thumbnail_url,
  created_by: who,
  created_at: `2026-05-14T${clock}:00Z`,
})

const saves: DesignVersion[] = [
  version(8, '12:01', 'aiko'),
  version(7, '12:00', 'aiko'),
  version(6, '11:42', 'aiko', 'larger jar'),
  version(5, '11:41', 'aiko'),
  version(4, '11:38', 'maya'),
  version(3, '11:37', 'maya'),
  version(2, '09:00', 'maya'),
  version(1, '08:59', 'maya', 'sketch'),
]

it('shows where ten minutes or the work of one person ended', () => {
  expect(restingVersions(saves).map((one) => one.version_number)).toEqual([8, 6, 4, 2, 1])
  const pictures = saves.map((one) => pictureOf(one, saves))
  expect(pictures.slice(2, 4)).toEqual(['larger jar', 'sketch'])
})
