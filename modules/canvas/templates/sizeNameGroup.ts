/** What names of formats and categories have in common. The first group with one of its words in a name wins. */
const groups: [group: string, words: string[]][] = [
  [
    'socialmedia',
    ['instagram', 'facebook', 'social', 'tiktok', 'linkedin', 'youtube', 'pinterest', 'snapchat', 'twitter'],
  ],
  ['adverts', ['flyer', 'poster', 'banner', 'billboard', 'advert']],
  ['documents', ['a4', 'a3', 'letter', 'resume', 'invoice', 'document']],
  ['presentations', ['presentation', 'slide', '16:9']],
  ['logos', ['logo']],
  ['individual', ['card', 'invitation', 'wedding']],
]

/** The group of templates that the name of a format belongs to. */
export function sizeNameGroup(name: string | undefined): string | null {
  const words = name?.toLowerCase() ?? ''
  return groups.find(([, known]) => known.some((word) => words.includes(word)))?.[0] ?? null
}
