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

/** With these words begin the addresses for people who run the platform. What stands there is fetched with the first of them. */
export const operatorStarts = ['super-admin', 'gateway']
export const isForOperators = (path: string): boolean => operatorStarts.includes(path.split('/')[1] ?? '')
