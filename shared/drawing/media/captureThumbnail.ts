import { cleanPageMarkup } from '~/shared/markup/cleanMarkup'

type Options = {
  maxWidth?: number
  /** Of the JPEG, 0 to 1. */
  quality?: number
  backgroundColor?: string
  /** Rules with the fonts in them in which texts are drawn. Without these they are in those of the device. */
  fontRules?: string
}

/** What page builders draw over a page while it is edited. */
const overlays = ['gjs-toolbar', 'gjs-badge', 'gjs-highlighter', 'gjs-ghost', 'gjs-resizer']

const isOverlay = (node: Node) =>
  node instanceof Element && overlays.some((name) => (node.getAttribute('class') ?? '').includes(name))

/** A picture of an element as a JPEG data URL, never larger than the element; null where there is nothing to see. */
export async function captureElementThumbnail(element: HTMLElement, options: Options = {}): Promise<string | null> {
  const { maxWidth = 480, quality = 0.8, backgroundColor = '#ffffff', fontRules } = options
  const { width, height } = element.getBoundingClientRect()
  if (width === 0 || height === 0) return null
  try {
    const { domToJpeg } = await import('modern-screenshot')
    return await domToJpeg(element, {
      width,
      height,
      scale: Math.min(1, maxWidth / width),
      quality,
      backgroundColor,
      font: fontRules ? { cssText: fontRules } : false,
      filter: (node) => !isOverlay(node),
    })
  } catch (error) {
    console.warn('[thumbnail] Failed to capture element:', error)
    return null
  }
}

type PageOptions = Options & { containerWidth?: number; direction?: 'ltr' | 'rtl' }

/**
 * A picture of a stored page. It is drawn in a frame of its own, where no script runs and its styles reach nothing of
 * the application.
 */
export async function captureHtmlThumbnail(html: string, css: string, options: PageOptions = {}) {
  const { containerWidth = 600, backgroundColor = '#ffffff', direction = 'ltr' } = options
  const frame = document.createElement('iframe')
  frame.setAttribute('sandbox', 'allow-same-origin')
  frame.setAttribute('aria-hidden', 'true')
  Object.assign(frame.style, {
    position: 'fixed',
    top: '0',
    left: '-9999px',
    width: `${containerWidth}px`,
    border: '0',
  })
  const styles = `${options.fontRules ?? ''}\n${css}`.replace(/<\/style/gi, '')
  frame.srcdoc = `<!doctype html><style>${styles}</style><body dir="${direction}" style="margin:0;background:${backgroundColor}">${cleanPageMarkup(html)}`
  try {
    await new Promise<void>((resolve) => {
      frame.addEventListener('load', () => resolve(), { once: true })
      document.body.append(frame)
    })
    const page = frame.contentDocument?.body
    if (!page) return null
    if (options.fontRules) await page.ownerDocument.fonts.ready
    const height = Math.min(page.scrollHeight, 2 * containerWidth)
    Object.assign(page.style, { height: `${height}px`, overflow: 'hidden' })
    frame.style.height = `${height}px`
    return await captureElementThumbnail(page, options)
  } catch (error) {
    console.warn('[thumbnail] Failed to capture HTML:', error)
    return null
  } finally {
    frame.remove()
  }
}
