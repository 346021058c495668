import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { hasOtherScripts, scriptFamily } from '~/packages/core/documents/scriptFamily'
import { emojiFamily, hasEmoji } from '~/shared/fonts/emojiFamily'
import type { DesignPage } from './designPage'
import type { CanvasElement } from './element'
import { framedPage } from './framedPage'
import { type PageNumber, WholePage } from './WholePage'
import { drawNodes } from './drawNodes'

/** What names no typeface is written in it, as are the names of sections. */
const usual = 'Golos Text'
const isWritten = ({ type, text, richText, tableConfig, svgContent }: CanvasElement) =>
  type === 'text' || type === 'chart' || !!text || !!richText || !!tableConfig || !!svgContent?.includes('<text')

/** The typefaces in which a page is written. */
export function fontsOf(page: DesignPage): Set<string> {
  const { elements, headerFontFamily = '', headerText, footerText, showDate, showSlideNumber, isEndless } = page
  const hasStrip = (headerText && !headerFontFamily) || footerText || showDate || showSlideNumber
  const takesUsual = isEndless || hasStrip || elements.some((one) => !one.fontFamily && isWritten(one))
  const lists = elements.flatMap(({ fontFamily = '', richText = '' }) => [
    fontFamily,
    // Within an attribute quotes are written out.
    ...Array.from(
      richText.replaceAll('&quot;', "'").matchAll(/font-family:\s*([^;"]+)/g),
      ([, families = '']) => families,
    ),
  ])
  const written = elements.map(({ text = '', richText = '', stampEmoji = '' }) => text + richText + stampEmoji).join()
  const others = [...(hasEmoji(written) ? [emojiFamily] : []), ...(hasOtherScripts(written) ? [scriptFamily] : [])]
  return new Set(
    [...lists, headerFontFamily, ...others, takesUsual ? usual : ''].flatMap((list) =>
      list.split(',').map((name) => name.trim().replaceAll(/["']/g, '')),
    ),
  )
}

/** The drawn page as plain nodes, which belong to nobody. */
function nodesOf(page: DesignPage, number?: PageNumber): HTMLElement {
  const host = document.createElement('div')
  const root = createRoot(host)
  flushSync(() => root.render(<WholePage page={page} number={number} />))
  const nodes = document.createElement('div')
  // What it takes from the application elsewhere.
  Object.assign(nodes.style, { fontFamily: `"${usual}", sans-serif`, lineHeight: '1.5', tabSize: '4' })
  nodes.append(...Array.from(host.childNodes, (node) => node.cloneNode(true)))
  root.unmount()
  return nodes
}

/**
 * A page as pixels. The browser lays it out as one picture, outside of the document: two thousand elements take a second,
 * where copying the style of each takes a minute.
 */
export async function drawPage(
  drawn: DesignPage,
  width: number,
  number?: PageNumber,
  onMissing?: (address: string) => void,
): Promise<HTMLCanvasElement> {
  const page = framedPage(drawn)
  const height = Math.max(1, Math.round((width * page.height) / page.width))
  const nodes = nodesOf(page, number)
  // It stands in for letters that other typefaces lack.
  const fonts = fontsOf(page).add(usual)
  return drawNodes(nodes, fonts, { width, height, onMissing })
}

/** The same as a JPEG data URL. */
export async function drawPagePicture(
  page: DesignPage,
  width = 480,
  number?: PageNumber,
  quality = 0.8,
): Promise<string> {
  return (await drawPage(page, width, number)).toDataURL('image/jpeg', quality)
}
