import { text, type Text } from '~/packages/core/text'

export type PersonalClass = 'logo' | 'element' | 'text' | 'image' | 'video' | 'audio' | 'motion_graphic'

/** What a person keeps of their own, and what their kits can hold. */
export const personalClasses: { value: PersonalClass; label: Text }[] = [
  { value: 'logo', label: text('brand:sections.logos', 'Logos') },
  { value: 'element', label: text('brand:sections.elements', 'Elements') },
  { value: 'text', label: text('brand:sections.texts', 'Texts') },
  { value: 'image', label: text('brand:sections.images', 'Images') },
  { value: 'video', label: text('brand:sections.video', 'Video') },
  { value: 'audio', label: text('brand:sections.audio', 'Audio') },
  { value: 'motion_graphic', label: text('brand:sections.motion', 'Motion') },
]

export const isPersonalClass = (name: string | null): name is PersonalClass =>
  personalClasses.some(({ value }) => value === name)
