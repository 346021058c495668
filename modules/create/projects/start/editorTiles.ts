import { projectKinds } from '~/shared/editor/projects/projectKinds'
import { text, type Text } from '~/packages/core/text'

export type EditorTile = {
  /** Has a smaller twin that ends with ".webp". `tools/pictures` draws both. */
  imageUrl: string
  label: Text
  /** What it is good for, or how large it is. */
  text: Text
  href: string
  /** Goes where this app is switched off. */
  appId?: string
  /** Goes where AI is switched off. */
  isAi?: boolean
  /** All else is begun in the browser and stored once it can be. */
  needsConnection?: boolean
}

const pictureOf = (name: string) => `/images/editor-cards/${name}.png`

/** Takes a file that another program has made. */
export const importTile: EditorTile = {
  imageUrl: pictureOf('manage-pdf'),
  label: text('projects:start.import', 'Import a file'),
  text: text('projects:start.importKinds', 'Word, PDF and slides'),
  href: '/create/editor?mode=import',
  needsConnection: true,
}

/** Films the screen, where the browser can. */
export const filmTile = {
  imageUrl: pictureOf('screen-film'),
  label: text('projects:start.film', 'Screen recording'),
  text: text('projects:start.filmText', 'You and your screen'),
  needsConnection: true,
}

/** Everything that can be begun, in the order of the tiles. Each waits for its editor. */
export const EDITOR_TILES: EditorTile[] = [
  {
    imageUrl: pictureOf('design'),
    label: projectKinds.design.one,
    text: text('projects:start.design', 'Posters, cards, labels'),
    href: '/create/editor?mode=blank',
    appId: 'design',
  },
  {
    imageUrl: pictureOf('presentation'),
    label: projectKinds.presentation.one,
    text: text('projects:start.presentation', '1920 × 1080 slides'),
    href: '/create/editor?product=slides&mode=blank&w=1920&h=1080',
    appId: 'design',
  },
  {
    imageUrl: pictureOf('social-post'),
    label: text('projects:start.socialPost', 'Social post'),
    text: text('projects:start.social', '1080 × 1080 for any feed'),
    href: '/create/editor?mode=blank&preset=social',
    appId: 'design',
  },
  {
    imageUrl: pictureOf('document'),
    label: projectKinds.document.one,
    text: text('projects:start.document', 'Letters, plans, reports'),
    href: '/create/document-editor?mode=blank',
    appId: 'documents',
  },
  {
    imageUrl: pictureOf('sheet'),
    label: projectKinds.sheet.one,
    text: text('projects:start.sheet', 'Prices, lists, sums'),
    href: '/create/sheet',
    appId: 'sheets',
  },
  {
    imageUrl: pictureOf('website'),
    label: projectKinds.website.one,
    text: text('projects:start.website', 'Pages on your own address'),
    href: '/create/website-editor?mode=blank',
    appId: 'websites',
  },
  {
    imageUrl: pictureOf('newsletter'),
    label: projectKinds.newsletter.one,
    text: text('projects:start.newsletter', 'Email that looks like you'),
    href: '/create/email-editor?mode=blank',
  },
  {
    imageUrl: pictureOf('photo'),
    label: projectKinds.photo.one,
    text: text('projects:start.photo', 'Cut out, retouch, combine'),
    href: '/create/photo-editor',
  },
  {
    imageUrl: pictureOf('video'),
    label: projectKinds.video.one,
    text: text('projects:start.video', 'Clips, captions, sound'),
    href: '/create/video-editor?mode=timeline',
    appId: 'video',
  },
  {
    imageUrl: pictureOf('whiteboard'),
    label: projectKinds.whiteboard.one,
    text: text('projects:start.whiteboard', 'Notes and plans, side by side'),
    href: '/create/editor?mode=blank&product=whiteboard',
    appId: 'design',
  },
  {
    imageUrl: pictureOf('canvas'),
    label: text('projects:start.canvas', 'Canvas'),
    text: text('projects:start.canvasText', 'Many screens on one surface'),
    href: '/create/editor?mode=blank&product=quellis',
    appId: 'design',
  },
  {
    imageUrl: pictureOf('pdf-remake'),
    label: text('projects:start.remake', 'AI PDF Remake'),
    text: text('projects:start.pdfRemake', 'A PDF in a new look'),
    href: '/create/pdf-remake',
    appId: 'design',
    isAi: true,
    needsConnection: true,
  },
  importTile,
]

/** What can be begun with the editors that are there. */
export const shownTiles = (paths: string[]): EditorTile[] =>
  EDITOR_TILES.filter(({ href }) => paths.includes(href.split('?')[0] ?? ''))

export const webpOf = ({ imageUrl }: Pick<EditorTile, 'imageUrl'>): string => imageUrl.replace(/png$/, 'webp')
