import { readdirSync, statSync } from 'node:fs'
import { expect, it } from 'vitest'
import { EDITOR_TILES, shownTiles, webpOf } from './editorTiles'

const folder = 'app/public/images/editor-cards'

it('has both forms of the picture of every tile, which weigh little together', () => {
  const files = readdirSync(folder)
  const wanted = EDITOR_TILES.flatMap((tile) => [tile.imageUrl, webpOf(tile)].map((url) => url.split('/').at(-1)))
  expect(files).toEqual(expect.arrayContaining(wanted))
  expect(files.reduce((sum, file) => sum + statSync(`${folder}/${file}`).size, 0)).toBeLessThan(250_000)
})

it('shows only what has an editor', () => {
  const shown = shownTiles(['/create', '/create/document-editor']).map(({ label }) => label.english)
  expect(shown).toEqual(['Document'])
})
