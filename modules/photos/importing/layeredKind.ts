type Kind = 'psd' | 'pdf' | 'svg'

/** What can be chosen to be imported. */
export const layeredTypes = '.psd,.psb,.pdf,.ai,.svg'

/** By the name and the type that the device gives; what is in it is looked at later. */
export function layeredKindOf({ name, type }: File): Kind | undefined {
  if (/\.ps[db]$/i.test(name) || /photoshop|x-psd/.test(type)) return 'psd'
  if (/\.(pdf|ai)$/i.test(name) || type === 'application/pdf') return 'pdf'
  return /\.svg$/i.test(name) || type === 'image/svg+xml' ? 'svg' : undefined
}
