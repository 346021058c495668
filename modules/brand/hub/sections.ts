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
]

/** The section that an address names, by its id or by the class that older links have. */
export function sectionOf(named: string | null): SectionId {
  if (named === 'assets') return 'images'
  return sections.find(({ id, classes }) => id === named || classes.includes(named ?? ''))?.id ?? 'overview'
}

/** What the files of a class may be. By their endings, as not every system knows the type of each. */
export const fileClasses: Record<string, { endings: string[]; types: RegExp; accept: string }> = {
  image: {
    endings: ['jpg', 'jpeg', 'png', 'webp'],
    types: /^image\/(jpe?g|png|webp)$/,
    accept: 'image/jpeg,image/png,image/webp',
  },
  logo: { endings: ['svg', 'png', 'jpg', 'jpeg', 'webp', 'gif', 'avif'], types: /^image\//, accept: 'image/*' },
  element: { endings: ['svg', 'png', 'jpg', 'jpeg', 'webp', 'gif', 'avif'], types: /^image\//, accept: 'image/*' },
  video: { endings: ['mp4', 'mov', 'webm', 'm4v'], types: /^video\//, accept: 'video/*' },
  font: {
    endings: ['ttf', 'otf', 'woff', 'woff2'],
    types: /^(font\/|application\/(x-)?font)/,
    accept: '.ttf,.otf,.woff,.woff2',
  },
  audio: { endings: ['mp3', 'wav', 'm4a', 'ogg', 'aac', 'flac'], types: /^audio\//, accept: 'audio/*' },
  motion_graphic: {
    endings: ['gif', 'json', 'lottie', 'mp4', 'webm', 'mov'],
    types: /^(video\/.+|image\/gif|application\/json)$/,
    accept: 'video/*,image/gif,application/json,.lottie',
  },
}

export const extensionOf = (name: string): string => name.split('.').at(-1)!.toLowerCase()

/** Whether a file can be kept as a picture, a logo, a film and so on. */
export function isFileAcceptedForClass({ name, type }: Pick<File, 'name' | 'type'>, assetClass: string): boolean {
  const rules = fileClasses[assetClass]
  return rules !== undefined && (rules.endings.includes(extensionOf(name)) || rules.types.test(type.toLowerCase()))
}

/** "JPG, JPEG, PNG, WEBP" */
export const formatsOf = (assetClass: string): string =>
  fileClasses[assetClass]?.endings.map((ending) => ending.toUpperCase()).join(', ') ?? ''
