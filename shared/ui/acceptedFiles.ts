type Rules = {
  /** As in a file field: "image/*,.csv" */
  accept?: string
  multiple?: boolean
  maxBytes?: number
}

export type Refusal = { name: string; reason: 'kind' | 'size' | 'count' }

/** What a field for files takes, with the pictures that a system may not know as such. */
export const withForeignPictures = (accept: string): string =>
  accept.replace('image/*', 'image/*,.heic,.heif,.tif,.tiff')

/** By the name's ending as well: not every system knows the kind of a CSV or font file. */
function isOfKind({ name, type }: File, accept: string): boolean {
  const kinds = withForeignPictures(accept)
    .split(',')
    .map((kind) => kind.trim().toLowerCase())
  return kinds.some((kind) => {
    if (kind.startsWith('.')) return name.toLowerCase().endsWith(kind)
    return kind.endsWith('/*') ? type.startsWith(kind.slice(0, -1)) : type === kind
  })
}

/** Parts dropped files into those that may come in and those that may not, with the reason. */
export function acceptFiles(files: File[], { accept, multiple, maxBytes }: Rules) {
  const accepted: File[] = []
  const refused: Refusal[] = []
  for (const file of files) {
    const { name } = file
    if (accept && !isOfKind(file, accept)) refused.push({ name, reason: 'kind' })
    else if (maxBytes !== undefined && file.size > maxBytes) refused.push({ name, reason: 'size' })
    else if (!multiple && accepted.length > 0) refused.push({ name, reason: 'count' })
    else accepted.push(file)
  }
  return { accepted, refused }
}

export function writeBytes(bytes: number, locale: string): string {
  const units = ['byte', 'kilobyte', 'megabyte', 'gigabyte']
  const step = Math.min(units.length - 1, Math.floor(Math.log10(Math.max(bytes, 1)) / 3))
  const amount = bytes / 1000 ** step
  return new Intl.NumberFormat(locale, {
    style: 'unit',
    unit: units[step],
    unitDisplay: step === 0 ? 'long' : 'short',
    maximumFractionDigits: amount < 10 && step > 1 ? 1 : 0,
  }).format(amount)
}
