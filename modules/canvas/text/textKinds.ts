import { type Text, text } from '~/packages/core/text'

type TextKind = {
  id: string
  label: Text
  name: Text
  share: number
  weight: string
  role: 'heading' | 'body'
  look: string
}

/** The typefaces of texts where the brand names none. */
export const usualFamilies = { heading: 'Funnel Display', body: 'Golos Text' }

/** The texts that a page usually has, with their size as a share of the page. */
export const textKinds: TextKind[] = [
  {
    id: 'heading',
    label: text('editor:insert.heading', 'Add a heading'),
    name: text('editor:insert.headingWords', 'Heading'),
    share: 0.09,
    weight: '700',
    role: 'heading',
    look: 'heading text-xl',
  },
  {
    id: 'subheading',
    label: text('editor:insert.subheading', 'Add a subheading'),
    name: text('editor:insert.subheadingWords', 'Subheading'),
    share: 0.05,
    weight: '600',
    role: 'body',
    look: 'text-lg font-semibold',
  },
  {
    id: 'body',
    label: text('editor:insert.body', 'Add a line of text'),
    name: text('editor:insert.bodyWords', 'Text'),
    share: 0.028,
    weight: '400',
    role: 'body',
    look: 'text-sm',
  },
]

/** How large a new text is on a page: by its share of the shorter side, but on cards and labels still large enough to be read. */
export function newTextSize({ width, height }: { width: number; height: number }, share: number): number {
  const unit = Math.min(width, height)
  return Math.max(8, Math.round(Math.max(unit * share, Math.min(12, unit / 8))))
}
