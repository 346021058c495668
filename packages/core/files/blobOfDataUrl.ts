/** The file that a data URL holds. */
export function blobOfDataUrl(dataUrl: string): Blob {
  const [, header, content] = /^data:([^,]*),(.*)$/s.exec(dataUrl) ?? []
  if (header === undefined || content === undefined) throw new Error('blobOfDataUrl: not a data URL')
  const type = header.split(';')[0] || 'application/octet-stream'
  const isBase64 = /;base64/i.test(header)
  const bytes = isBase64 ? Uint8Array.from(atob(content), (sign) => sign.charCodeAt(0)) : decodeURIComponent(content)
  return new Blob([bytes], { type })
}
