/** What files of other programs are read as. */
const importTypes = [
  { id: 'pdf', type: 'application/pdf', ending: '.pdf' },
  {
    id: 'pptx',
    type: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
    ending: '.pptx',
  },
  {
    id: 'docx',
    type: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
    ending: '.docx',
  },
  // Known, to be told how such a file can be brought in.
  { id: 'docx', type: 'application/msword', ending: '.doc' },
  { id: 'svg', type: 'image/svg+xml', ending: '.svg' },
  { id: 'image', type: 'image/', ending: '' },
] as const

export type ImportType = (typeof importTypes)[number]['id']

export const wordEndings = '.docx,.doc'
export const importable = `.pdf,.pptx,${wordEndings},.svg,image/*`

/** Some systems give a file no type: then its name tells. Undefined for what no editor reads. */
export function importTypeOf({ name, type }: { name: string; type: string }): ImportType | undefined {
  const ending = name.toLowerCase()
  return importTypes.find((one) => type.startsWith(one.type) || (one.ending !== '' && ending.endsWith(one.ending)))?.id
}
