/*
 * Reduces rich text to its links and to the bold or italic words that stand out from the rest.
 * Each line is parsed into pieces, one per text node, with the look found by climbing through its
 * ancestors. The pieces of all lines are then compared, since bold or italic counts only where
 * some words lack it, and what remains is written out as fresh, escaped markup.
 */
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import type { CanvasElement } from '~/shared/drawing/page/element'
import { hasMarkup, textLines } from './textLines'

type Piece = { words: string; isBold: boolean; isItalic: boolean; href: string | null }

const isHeavy = (weight: string | number | undefined) => weight === 'bold' || Number(weight) >= 600
const isSlanted = (style: string | undefined) => style === 'italic' || style === 'oblique'

/** The innermost look counts. */
function pieceOf({ data: words, parentElement }: Text): Piece {
  let [weight, style]: (string | undefined)[] = []
  let href: string | null = null
  // Climbs from the inside out, and `??=` keeps the first value found. An empty style becomes
  // undefined through `||`, so the search goes on: in `<b><span style="font-weight: 400">` the 400
  // wins over the outer tag.
  for (let around = parentElement; around; around = around.parentElement) {
    const { tagName } = around
    weight ??= around.style.fontWeight || (/^(B|STRONG)$/.test(tagName) ? 'bold' : undefined)
    style ??= around.style.fontStyle || (/^(I|EM)$/.test(tagName) ? 'italic' : undefined)
    if (tagName === 'A') href ??= around.getAttribute('href')
  }
  return { words, isBold: isHeavy(weight), isItalic: isSlanted(style), href }
}

function piecesOf(line: string): Piece[] {
  // The content of a template is inert: parsing it here loads no images and runs no scripts.
  const template = document.createElement('template')
  template.innerHTML = line
  const walker = document.createTreeWalker(template.content, NodeFilter.SHOW_TEXT)
  const pieces: Piece[] = []
  while (walker.nextNode()) if (walker.currentNode instanceof Text) pieces.push(pieceOf(walker.currentNode))
  return pieces
}

function written({ words, isBold, isItalic, href }: Piece): string {
  const look = [isBold && 'font-weight: 700', isItalic && 'font-style: italic'].filter(Boolean).join('; ')
  const text = look ? `<span style="${look}">${escapeMarkup(words)}</span>` : escapeMarkup(words)
  return href ? `<a href="${escapeMarkup(href)}">${text}</a>` : text
}

/**
 * The markup of a text with its links and the words that are bold or italic among others, and no other look; nothing where it has
 * none of them.
 */
export function emphasisOf(element: CanvasElement): string | undefined {
  if (!hasMarkup(element.richText)) return undefined
  const lines = textLines(element).map(piecesOf)
  // Pieces of mere space are left out, or a plain space between two bold words would make the bold
  // seem to set something apart.
  const said = lines.flat().filter(({ words }) => words.trim())
  // What all words have sets none of them apart.
  const isBold = !isHeavy(element.fontWeight) && said.some((piece) => !piece.isBold)
  const isItalic = !isSlanted(element.fontStyle) && said.some((piece) => !piece.isItalic)
  const kept = lines.map((pieces) =>
    pieces.map((piece) => ({ ...piece, isBold: isBold && piece.isBold, isItalic: isItalic && piece.isItalic })),
  )
  if (!kept.flat().some((piece) => piece.isBold || piece.isItalic || piece.href)) return undefined
  const [first = '', ...others] = kept.map((pieces) => pieces.map(written).join(''))
  // A single line stays without a `div`; among several, an empty one gets a `<br>`, without which
  // it would have no height.
  return others.length === 0 ? first : [first, ...others].map((line) => `<div>${line || '<br>'}</div>`).join('')
}
