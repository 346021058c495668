import { applicationStyles, embeddedFile, withEmbeddedFiles } from './embeddedFiles'

/** One clear pixel: without a picture browsers draw a sign that something is broken. */
const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/** Told of each picture that could not be loaded. */
type OnMissing = (address: string) => void

async function embedPictures(nodes: HTMLElement, onMissing?: OnMissing): Promise<void> {
  const embed = async (address: string) => {
    const file = await embeddedFile(address).catch(() => undefined)
    // Some servers answer with a page where there is no picture.
    if (file && !/^data:text\/html/i.test(file)) return file
    onMissing?.(address)
    return nothing
  }
  const pictures = Array.from(nodes.querySelectorAll('img, image'))
  const painted = Array.from(nodes.querySelectorAll('[style*="url("]'))
  await Promise.all([
    ...painted.map(async (node) => {
      node.setAttribute('style', await withEmbeddedFiles(node.getAttribute('style') ?? '', embed))
    }),
    ...pictures.map(async (picture) => {
      const field = picture.localName === 'img' ? 'src' : 'href'
      const address = picture.getAttribute(field)
      if (!address || address.startsWith('data:')) return
      picture.setAttribute(field, await embed(address))
    }),
  ])
}

/** Safari draws photos that styles name only the second time, unless an `img` has the same file unpacked at once. */
function unpackAtOnce(nodes: HTMLElement): void {
  if (!navigator.vendor.startsWith('Apple')) return
  for (const picture of nodes.querySelectorAll('img')) picture.decoding = 'sync'
  const styles = Array.from(nodes.querySelectorAll('[style*="url("]'), (node) => node.getAttribute('style') ?? '')
  const painted = styles.flatMap((style) =>
    Array.from(style.matchAll(/url\(["']?(data:image[^"')]+)/g), ([, file]) => file),
  )
  for (const file of new Set(painted)) {
    const picture = Object.assign(new Image(), { decoding: 'sync', src: file })
    // Too clear to leave a trace, while what is hidden would not be unpacked.
    Object.assign(picture.style, { position: 'absolute', width: '1px', height: '1px', opacity: '0.001' })
    nodes.prepend(picture)
  }
}

/** Plain nodes as pixels, as the styles of the application show them. They belong to nobody, and change. */
export async function drawNodes(
  nodes: HTMLElement,
  fonts: Set<string>,
  { width, height, onMissing }: { width: number; height: number; onMissing?: OnMissing },
): Promise<HTMLCanvasElement> {
  await embedPictures(nodes, onMissing)
  unpackAtOnce(nodes)
  const content = new XMLSerializer().serializeToString(nodes)
  const styles = (await applicationStyles(fonts)).replaceAll(']]>', '')
  const picture = new Image()
  // The page bends no letters either that have no slanted form.
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" style="font-synthesis:none"><style><![CDATA[${styles}]]></style><foreignObject width="100%" height="100%">${content}</foreignObject></svg>`
  picture.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`
  await picture.decode()
  const canvas = document.createElement('canvas')
  Object.assign(canvas, { width, height })
  canvas.getContext('2d')?.drawImage(picture, 0, 0)
  return canvas
}
