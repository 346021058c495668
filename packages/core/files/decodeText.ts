const wide: Record<string, string | undefined> = { 'ff fe': 'utf-16le', 'fe ff': 'utf-16be' }

/** The text of a file. Older programs don't write Unicode, others write "Unicode text" of two bytes a letter. */
export function decodeText(file: ArrayBuffer | Uint8Array): string {
  const bytes = file instanceof Uint8Array ? file : new Uint8Array(file)
  const mark = Array.from(bytes.subarray(0, 2), (byte) => byte.toString(16)).join(' ')
  const encoding = wide[mark]
  if (encoding) return new TextDecoder(encoding).decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return new TextDecoder('windows-1252').decode(bytes)
  }
}
