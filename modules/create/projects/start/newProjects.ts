import { type LucideIcon, Megaphone } from 'lucide-react'
import { type ProjectKind, projectKinds } from '~/modules/create/services/projectKinds'
import { text, type Text } from '~/packages/core/text'
import type { Tone } from '~/shared/ui/tones'

export type NewProject = {
  icon: LucideIcon
  tone: Tone
  label: Text
  /** What it is good for, or how large it is. */
  text: Text
  href: string
  /** Width by height of the sheet in its picture. */
  shape: [width: number, height: number]
}

function looksOf(kind: ProjectKind) {
  const { icon, tone, one: label } = projectKinds[kind]
  return { icon, tone, label }
}

/** Everything that can be begun, in the order of the tiles. Each waits for its editor. */
const all: NewProject[] = [
  {
    ...looksOf('design'),
    text: text('projects:start.design', 'Posters, cards, labels'),
    href: '/create/editor?mode=blank',
    shape: [4, 5],
  },
  {
    ...looksOf('presentation'),
    text: text('projects:start.presentation', '1920 × 1080 slides'),
    href: '/create/editor?product=slides&mode=blank&w=1920&h=1080',
    shape: [16, 9],
  },
  {
    icon: Megaphone,
    tone: 'pink',
    label: text('projects:start.socialPost', 'Social post'),
    text: text('projects:start.social', '1080 × 1080 for any feed'),
    href: '/create/editor?mode=blank&preset=social',
    shape: [1, 1],
  },
  {
    ...looksOf('document'),
    text: text('projects:start.document', 'Letters, plans, reports'),
    href: '/create/document-editor?mode=blank',
    shape: [3, 4],
  },
  {
    ...looksOf('sheet'),
    text: text('projects:start.sheet', 'Prices, lists, sums'),
    href: '/create/sheet',
    shape: [4, 3],
  },
  {
    ...looksOf('website'),
    text: text('projects:start.website', 'Pages on your own address'),
    href: '/create/website-editor?mode=blank',
    shape: [4, 3],
  },
  {
    ...looksOf('newsletter'),
    text: text('projects:start.newsletter', 'Mail that looks like you'),
    href: '/create/email-editor?mode=blank',
    shape: [3, 4],
  },
  {
    ...looksOf('photo'),
    text: text('projects:start.photo', 'Cut out, retouch, combine'),
    href: '/create/photo-editor',
    shape: [3, 2],
  },
  {
    ...looksOf('video'),
    text: text('projects:start.video', 'Clips, captions, sound'),
    href: '/create/video-editor?mode=timeline',
    shape: [16, 9],
  },
]

/** What can be begun with the editors that are there. */
export const newProjectsFor = (paths: string[]): NewProject[] =>
  all.filter(({ href }) => paths.includes(href.split('?')[0] ?? ''))
