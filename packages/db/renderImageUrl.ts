type Size = number | { width?: number; height?: number }

const sizeQuery = (size: Size): string => {
  const { width, height } = typeof size === 'number' ? { width: size, height: size } : size
  return [width && `width=${width}`, height && `height=${height}`, 'resize=contain'].filter(Boolean).join('&')
}

const isFixed = (address: string) => /^(data|blob):|^$/.test(address) || /\.svg$/i.test(address.split('?')[0] ?? '')

/** The same public picture, made smaller by the storage. Drawings and finished thumbnails stay as they are. */
export function toRenderImageUrl(address: string, size: Size = 128): string {
  const isPublic = address.includes('/object/public/') && !address.includes('/object/public/thumbnails/')
  if (!isPublic || isFixed(address)) return address
  const render = address.replace('/object/public/', '/render/image/public/')
  return `${render}${address.includes('?') ? '&' : '?'}${sizeQuery(size)}`
}
