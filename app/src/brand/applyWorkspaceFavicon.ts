import { workspaceSigns, type WorkspaceSigns } from '~/packages/core/workspace/workspaceSigns'

/** As the page document names it, or it would be fetched twice. */
const ourIcon = '/favicon.svg?v=2'
const side = 64
const mark = 'omnarBranding'

function iconOf(signs: WorkspaceSigns | null): string {
  const { sign, logo } = workspaceSigns(signs ?? {})
  return sign ?? logo ?? ourIcon
}

const types: Record<string, string> = {
  svg: 'image/svg+xml',
  png: 'image/png',
  ico: 'image/x-icon',
  webp: 'image/webp',
  jpg: 'image/jpeg',
  jpeg: 'image/jpeg',
}

function typeOf(url: string): string {
  const [, inline] = /^data:([\w/+.-]+)/.exec(url) ?? []
  const ending =
    url
      .replace(/[?#].*/s, '')
      .split('.')
      .at(-1)
      ?.toLowerCase() ?? ''
  return inline ?? types[ending] ?? 'image/png'
}

/** The one icon of the page. Browsers would choose among several as they like. */
function brandIcon(): HTMLLinkElement {
  const icons = [...document.querySelectorAll<HTMLLinkElement>('link[rel~="icon"]')]
  const own = icons.find(({ dataset }) => dataset[mark] === 'true')
  for (const icon of icons) if (icon !== own) icon.remove()
  if (own) return own
  const icon = document.createElement('link')
  icon.rel = 'icon'
  icon.dataset[mark] = 'true'
  icon.setAttribute('sizes', 'any')
  document.head.append(icon)
  return icon
}

/** The whole picture on a square, however it is shaped. */
function squareOf(image: HTMLImageElement): string | undefined {
  const canvas = document.createElement('canvas')
  canvas.width = side
  canvas.height = side
  const context = canvas.getContext('2d')
  const scale = Math.min(side / image.naturalWidth, side / image.naturalHeight)
  const [width, height] = [image.naturalWidth * scale, image.naturalHeight * scale]
  context?.drawImage(image, (side - width) / 2, (side - height) / 2, width, height)
  return context ? canvas.toDataURL('image/png') : undefined
}

/** Marks the browser's tab with the sign of a workspace, or with our own. */
export async function applyWorkspaceFavicon(signs: WorkspaceSigns | null): Promise<void> {
  const url = iconOf(signs)
  const icon = brandIcon()
  icon.type = typeOf(url)
  icon.href = url
  if (icon.type === 'image/svg+xml') return
  const shown = icon.href
  try {
    const image = new Image()
    image.crossOrigin = 'anonymous'
    image.src = url
    await image.decode()
    const square = squareOf(image)
    // Another workspace may be open by now.
    if (!square || icon.href !== shown) return
    icon.type = 'image/png'
    icon.href = square
  } catch {
    // The picture itself stays.
  }
}
