import features from 'virtual:features/start'
import { shownTiles } from './editorTiles'

/** What can be begun in this edition. */
export const tilesHere = shownTiles(features.flatMap(({ routes = [] }) => routes.map(({ path }) => path)))
