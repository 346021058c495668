/*
 * Holds the fixed list of things that a person can start and narrows it to those whose editor is
 * among the given paths. The filter keeps the order of the list, and no paths give no tiles. Since
 * only paths are compared, entries that share an editor appear or vanish together, as design,
 * presentation and social post do with /create/editor.
 */
import type { ProjectKind } from '~/modules/create/services/projectKinds'
import { text, type Text } from '~/packages/core/text'

export type NewProject = {
  /**
   * Not unique: the social post and the photo are both of the kind 'photo', so a key for a tile
   * has to come from elsewhere, such as the href.
   */
  kind: ProjectKind
  label: Text
  /** What it is good for, or how large it is. */
  text: Text
  /**
   * The part before the question mark must equal a given path exactly: "/create/sheet" matches as
   * it is, and "/create/video-editor?mode=timeline" matches "/create/video-editor". What follows
   * the mark tells the editor how to begin and plays no part in the filter.
   */
  href: string
  /** Width by height of the sheet in its picture. */
  shape: [width: number, height: number]
}

/** Everything that can be begun, in the order of the tiles. Each waits for its editor. */
const all: NewProject[] = [
  {
    kind: 'design',
    label: text('projects:kinds.design', 'Design'),
    text: text('projects:start.design', 'Posters, cards, labels'),
    href: '/create/editor?mode=blank',
    shape: [4, 5],
  },
  {
    kind: 'presentation',
    label: text('projects:kinds.presentation', 'Presentation'),
    text: text('projects:start.presentation', '1920 × 1080 slides'),
    href: '/create/editor?product=slides&mode=blank&w=1920&h=1080',
    shape: [16, 9],
  },
  {
    kind: 'photo',
    label: text('projects:start.socialPost', 'Social post'),
    text: text('projects:start.social', '1080 × 1080 for any feed'),
    href: '/create/editor?mode=blank&preset=social',
    shape: [1, 1],
  },
  {
    kind: 'document',
    label: text('projects:kinds.document', 'Document'),
    text: text('projects:start.document', 'Letters, plans, reports'),
    href: '/create/document-editor?mode=blank',
    shape: [3, 4],
  },
  {
    kind: 'sheet',
    label: text('projects:kinds.sheet', 'Sheet'),
    text: text('projects:start.sheet', 'Prices, lists, sums'),
    href: '/create/sheet',
    shape: [4, 3],
  },
  {
    kind: 'website',
    label: text('projects:kinds.website', 'Website'),
    text: text('projects:start.website', 'Pages on your own address'),
    href: '/create/website-editor?mode=blank',
    shape: [4, 3],
  },
  {
    kind: 'newsletter',
    label: text('projects:kinds.newsletter', 'Newsletter'),
    text: text('projects:start.newsletter', 'Mail that looks like you'),
    href: '/create/email-editor?mode=blank',
    shape: [3, 4],
  },
  {
    kind: 'photo',
    label: text('projects:kinds.photo', 'Photo'),
    text: text('projects:start.photo', 'Cut out, retouch, combine'),
    href: '/create/photo-editor',
    shape: [3, 2],
  },
  {
    kind: 'video',
    label: text('projects:kinds.video', 'Video'),
    text: text('projects:start.video', 'Clips, captions, sound'),
    href: '/create/video-editor?mode=timeline',
    shape: [16, 9],
  },
]

/** What can be begun with the editors that are there. */
export const newProjectsFor = (paths: string[]): NewProject[] =>
  all.filter(({ href }) => paths.includes(href.split('?')[0] ?? ''))
