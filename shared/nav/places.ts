export const sectionIds = [
  'home',
  'catchUp',
  'chat',
  'mail',
  'create',
  'brand',
  'customers',
  'operations',
  'retail',
  'intelligence',
  'platform',
  'settings',
] as const

export type SectionId = (typeof sectionIds)[number]

/** Where parts of features stand with the first page. Parts for all other places are known a moment later. */
export const firstPlaces = ['top bar start', 'top bar', 'banner', 'dock', 'home checklist']
