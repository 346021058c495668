import { type EditorTile, webpOf } from './editorTiles'

/** Asks for the pictures as soon as the code of their page is there, which may be long before somebody opens it. */
export function warmEditorTileImages(tiles: EditorTile[]): void {
  for (const address of new Set(tiles.map(webpOf))) {
    const image = new Image()
    image.decoding = 'async'
    image.src = address
  }
}
