import { megabyte } from '~/packages/core/files/megabyte'
import { comma } from '~/packages/core/languages/comma'
import { translations } from '~/packages/core/translations'

/** What a file field takes. */
export type UploadPolicy = {
  /** In lower case, without the dot. */
  allowedExtensions: string[]
  maxFileBytes: number
  maxFiles: number
  multiple: boolean
  /** Said in place of every other message. */
  validationMessage: string
}

/** Whatever a form may take at all, with the types as browsers name them. */
export const fileKinds: Record<string, string> = {
  pdf: 'application/pdf',
  png: 'image/png',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
  gif: 'image/gif',
  webp: 'image/webp',
  heic: 'image/heic',
  txt: 'text/plain',
  csv: 'text/csv',
  doc: 'application/msword',
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  xls: 'application/vnd.ms-excel',
  xlsx: 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  ppt: 'application/vnd.ms-powerpoint',
  pptx: 'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  odt: 'application/vnd.oasis.opendocument.text',
  ods: 'application/vnd.oasis.opendocument.spreadsheet',
  zip: 'application/zip',
  mp4: 'video/mp4',
  mov: 'video/quicktime',
}

/** Devices run these, or browsers what stands in them. */
const refusedExtensions = new Set(
  'exe msi bat cmd com scr ps1 vbs vbe js mjs jse wsf wsh jar sh app dmg pkg deb rpm apk dll sys lnk reg hta html htm xhtml shtml svg xml php asp aspx jsp py pl rb iso img'.split(
    ' ',
  ),
)
/** "price.pdf.exe" looks like a paper, and a name with control signs like another one. */
const refusedName = /\p{C}|[/\\]|\.(exe|bat|cmd|com|scr|js|vbs|ps1|sh|php|hta|html?)\.[^.]*$/iu

export const uploadLimits = { maxFileBytes: 25 * megabyte, maxFilesPerField: 10, maxFileFieldsPerForm: 5 }

export const defaultUploadPolicy: UploadPolicy = {
  allowedExtensions: ['pdf', 'png', 'jpg', 'jpeg', 'webp', 'heic', 'docx', 'xlsx'],
  // Photos of a phone have up to 12 MB.
  maxFileBytes: 15 * megabyte,
  maxFiles: 5,
  multiple: true,
  validationMessage: '',
}

/** The policy that holds, whatever is stored. */
export function normalizeFileConfig(stored: Partial<UploadPolicy> = {}): UploadPolicy {
  const wanted = { ...defaultUploadPolicy, ...stored }
  const listed = Array.isArray(wanted.allowedExtensions) ? wanted.allowedExtensions : []
  const named = listed.map((extension) => String(extension).toLowerCase().replace(/^\./, ''))
  const allowed = [...new Set(named)].filter((extension) => extension in fileKinds && !refusedExtensions.has(extension))
  const multiple = wanted.multiple === true
  const within = (value: unknown, most: number) => Math.min(Math.max(Math.floor(Number(value)) || 1, 1), most)
  return {
    allowedExtensions: allowed.length > 0 ? allowed : Object.keys(fileKinds),
    maxFileBytes: within(wanted.maxFileBytes, uploadLimits.maxFileBytes),
    maxFiles: multiple ? within(wanted.maxFiles, uploadLimits.maxFilesPerField) : 1,
    multiple,
    validationMessage: String(wanted.validationMessage ?? '').slice(0, 300),
  }
}

/** "10 MB" */
export function writeFileSize(bytes: number, language = translations.language): string {
  const units = ['byte', 'kilobyte', 'megabyte'] as const
  const power = bytes >= megabyte ? 2 : bytes >= 1024 ? 1 : 0
  const format = { style: 'unit', unit: units[power], unitDisplay: 'short', maximumFractionDigits: 1 } as const
  return new Intl.NumberFormat(language, format).format(bytes / 1024 ** power)
}

/** "PDF, PNG, up to 10 MB each" */
export function writeUploadLimits({ allowedExtensions, maxFileBytes }: UploadPolicy): string {
  const kinds = allowedExtensions.map((extension) => extension.toUpperCase()).join(comma())
  return translations.t('forms:fileLimits', '{{kinds}}, up to {{size}} each', {
    kinds,
    size: writeFileSize(maxFileBytes),
  })
}

export const extensionOf = (name: string): string => /\.([^.]+)$/.exec(name)?.[1]?.toLowerCase() ?? ''

function problemOf({ name, size }: { name: string; size: number }, policy: UploadPolicy): string | undefined {
  const { t } = translations
  const extension = extensionOf(name)
  if (refusedName.test(name) || !extension || refusedExtensions.has(extension))
    return t('forms:upload.notAllowed', 'This file type is not allowed.')
  if (!policy.allowedExtensions.includes(extension)) {
    const kinds = policy.allowedExtensions.map((one) => one.toUpperCase()).join(', ')
    return t('forms:upload.onlyThese', 'Only {{kinds}} files are allowed.', { kinds })
  }
  if (size > policy.maxFileBytes) {
    const limit = writeFileSize(policy.maxFileBytes)
    return t('forms:upload.tooLarge', 'Each file must be {{limit}} or smaller.', { limit })
  }
  return size === 0 ? t('forms:upload.empty', 'This file appears to be empty.') : undefined
}

/** Whether a field takes a file, by its name and size. */
export function validateUploadFile(
  file: { name: string; size: number },
  policy: UploadPolicy,
): { ok: true } | { ok: false; error: string } {
  const problem = problemOf(file, policy)
  return problem ? { ok: false, error: policy.validationMessage || problem } : { ok: true }
}
