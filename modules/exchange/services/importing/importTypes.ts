type Kind = { id: string; types?: string[]; endings: string[] }

/** What files of other programs are read as; the first that fits. */
const importTypes = [
  { id: 'pdf', types: ['application/pdf'], endings: ['.pdf'] },
  // A package with its pictures beside it comes as a ZIP.
  { id: 'idml', endings: ['.idml', '.zip'] },
  // These two are known, to be told how such a file can be brought in.
  { id: 'indd', endings: ['.indd'] },
  { id: 'fig', endings: ['.fig', '.figma'] },
  // No file: frames that were fetched from there.
  { id: 'figma', endings: [] },
  { id: 'svg', types: ['image/svg+xml'], endings: ['.svg'] },
  { id: 'json', types: ['application/json'], endings: ['.json'] },
  {
    id: 'pptx',
    types: ['application/vnd.openxmlformats-officedocument.presentationml.presentation'],
    endings: ['.pptx'],
  },
  {
    id: 'docx',
    types: ['application/vnd.openxmlformats-officedocument.wordprocessingml.document', 'application/msword'],
    endings: ['.docx', '.doc'],
  },
  // It opens as a photo.
  { id: 'psd', types: ['image/vnd.adobe.photoshop'], endings: ['.psd'] },
  {
    id: 'image',
    types: ['image/'],
    endings: ['.png', '.jpg', '.jpeg', '.webp', '.gif', '.heic', '.heif', '.tif', '.tiff'],
  },
] as const satisfies Kind[]

export type ImportType = (typeof importTypes)[number]['id']

export const wordEndings = '.docx,.doc'
export const importable = `.pdf,.idml,.zip,.indd,.fig,.figma,.json,.pptx,${wordEndings},.svg,.psd,image/*`

/** Tables open as sheets, and come into no design. */
export const sheetEndings = '.xlsx,.xlsm,.xls,.ods,.csv,.tsv'
export const isSheetFile = ({ name }: { name: string }): boolean =>
  sheetEndings.split(',').some((ending) => name.toLowerCase().endsWith(ending))

/** Some systems give a file no type: then its name tells. Undefined for what no editor reads. */
export function importTypeOf({ name, type }: { name: string; type: string }): ImportType | undefined {
  const lower = name.toLowerCase()
  return importTypes.find(
    ({ types = [], endings }: Kind) =>
      endings.some((ending) => lower.endsWith(ending)) || types.some((one) => type.startsWith(one)),
  )?.id
}
