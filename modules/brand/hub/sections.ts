import { text, type Text } from '~/packages/core/text'

/** What lies in a section: files of one class, or things that are made here. */
export type SectionId =
  | 'overview'
  | 'logos'
  | 'colors'
  | 'fonts'
  | 'images'
  | 'elements'
  | 'video'
  | 'audio'
  | 'motion'
  | 'texts'
  | 'fields'

type Section = { id: SectionId; label: Text; classes: string[] }

export const sections: Section[] = [
  { id: 'overview', label: text('brand:sections.overview', 'Overview'), classes: [] },
  { id: 'logos', label: text('brand:sections.logos', 'Logos'), classes: ['logo'] },
  { id: 'colors', label: text('brand:sections.colors', 'Colors'), classes: ['color_palette', 'color_combination'] },
  { id: 'fonts', label: text('brand:sections.fonts', 'Fonts'), classes: ['font'] },
  { id: 'images', label: text('brand:sections.images', 'Images'), classes: ['image'] },
  { id: 'elements', label: text('brand:sections.elements', 'Elements'), classes: ['element'] },
  { id: 'video', label: text('brand:sections.video', 'Video'), classes: ['video'] },
  { id: 'audio', label: text('brand:sections.audio', 'Audio'), classes: ['audio'] },
  { id: 'motion', label: text('brand:sections.motion', 'Motion'), classes: ['motion_graphic'] },
  { id: 'texts', label: text('brand:sections.texts', 'Texts'), classes: ['text'] },
  { id: 'fields', label: text('brand:sections.fields', 'Fields'), classes: [] },
]

/** The section that an address names, by its id or by the class that older links have. */
export function sectionOf(named: string | null): SectionId {
  if (named === 'assets') return 'images'
  return sections.find(({ id, classes }) => id === named || classes.includes(named ?? ''))?.id ?? 'overview'
}
