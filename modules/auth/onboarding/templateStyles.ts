/*
 * Holds the document styles that the wizard offers, as plain data. `StyleStep` lists them in this
 * order and stores the `id` of the chosen one, while `StyleSheetMark` draws the small sheets from
 * their colours, radius and letters.
 */
import { text, type Text } from '~/packages/core/text'

/** A look for letters, offers and invoices. */
export type TemplateStyle = {
  /** As the workspace's settings name it. */
  id: string
  /**
   * Carries a translation key together with the English words, so it is translated only when it is
   * shown.
   */
  name: Text
  /**
   * In the small sheets the company's own colour takes its place, if there is one; `secondary`
   * stays.
   */
  primary: string
  secondary: string
  /**
   * The ink is derived from it, so a dark ground needs no further setting.
   */
  ground: string
  /** Of a sheet 100 wide. */
  radius: number
  hasSerifs: boolean
}

const white = '#ffffff'

/**
 * While no style is chosen, the first entry gets the focus in `StyleStep`.
 */
export const templateStyles: TemplateStyle[] = [
  {
    id: 'executive',
    name: text('onboarding:style.executive', 'Executive'),
    primary: '#16243a',
    secondary: '#b6892a',
    ground: white,
    radius: 1,
    hasSerifs: true,
  },
  {
    id: 'modern',
    name: text('onboarding:style.modern', 'Modern'),
    primary: '#4f46e5',
    secondary: '#7c3aed',
    ground: white,
    radius: 4,
    hasSerifs: false,
  },
  {
    id: 'creative',
    name: text('onboarding:style.creative', 'Creative'),
    primary: '#f43f5e',
    secondary: '#fb923c',
    ground: white,
    radius: 3,
    hasSerifs: true,
  },
  {
    id: 'classic',
    name: text('onboarding:style.classic', 'Classic'),
    primary: '#1f3a5f',
    secondary: '#7d8aa3',
    ground: white,
    radius: 0,
    hasSerifs: true,
  },
  {
    id: 'fresh',
    name: text('onboarding:style.fresh', 'Fresh'),
    primary: '#0d9488',
    secondary: '#34d399',
    ground: white,
    radius: 6,
    hasSerifs: false,
  },
  {
    id: 'slate',
    name: text('onboarding:style.slate', 'Slate'),
    primary: '#38bdf8',
    secondary: '#1e293b',
    ground: '#0f172a',
    radius: 4,
    hasSerifs: false,
  },
]

/** With which a company begins that chooses none. */
export const usualStyle = 'modern'
