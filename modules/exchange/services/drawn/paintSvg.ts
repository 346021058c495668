/*
 * Walks the element tree of a drawing in document order and repeats its pieces on a Surface as
 * shapes, words and pictures. For each element, paint opens a group with its opacity and clip,
 * then hands it to the painter for its kind or goes down into its children. Groups opened there
 * carry no matrix: every shape, text and image brings its whole way to the page from matrixOf.
 * Styles are read as computed by the browser, so the drawing has to be laid out in the document.
 * paintSvg does not ask isDrawable itself.
 */
import { lookOf } from '~/modules/exchange/services/pdf/measureWords'
import { type Box, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import { faded, gradientInk, moved, plainInk } from './inks'
import { clipOf, outlineOfShape } from './outlines'
import type { Pictures } from './pictures'
import { placeInBox } from './placeInBox'
import { boxPath, type Ink, type Surface } from './surface'

/** What only browsers draw: it makes the whole drawing a picture. */
const foreign = 'mask, pattern, foreignObject, use, filter, symbol'

/** Letters that hang together or carry signs: drawn one by one, as along a curve, nobody could read them. */
export const hangsTogether = (text: string): boolean => /[\p{Script=Arabic}\p{M}\u200d]/u.test(text)

/**
 * Joined letters matter only on a textPath, because paintText hands over straight text in whole
 * words.
 */
export const isDrawable = (svg: SVGSVGElement): boolean =>
  !svg.querySelector(foreign) &&
  !svg.querySelector('[marker-start], [marker-end], [marker-mid]') &&
  !hangsTogether(svg.querySelector('textPath')?.textContent ?? '')

/**
 * paint turns back at these before it reaches their children, so stops and clip shapes are not
 * drawn where they stand. inkOf finds gradients by their id instead.
 */
const silent = new Set(['defs', 'clipPath', 'linearGradient', 'radialGradient', 'title', 'desc', 'style', 'metadata'])

type Drawn = {
  root: HTMLElement
  surface: Surface
  pictures: Pictures
  placeOf: (rect: DOMRect) => Box
}

/** A drawing within a page, piece by piece. */
export async function paintSvg(svg: SVGSVGElement, { root, surface, pictures, placeOf }: Drawn): Promise<void> {
  const start = placeOf(new DOMRect(0, 0, 0, 0))

  /** From the own space of a piece to the page. */
  function matrixOf(element: SVGGraphicsElement): Matrix {
    // The screen matrix leads to the browser's viewport, and the move by start leads on from the
    // viewport's corner to the page. An element without a screen matrix counts as unturned and
    // unscaled.
    const { a = 1, b = 0, c = 0, d = 1, e = 0, f = 0 } = element.getScreenCTM() ?? {}
    return multiply(moved(start.x, start.y), { a, b, c, d, e, f })
  }

  // Gives undefined where nothing would be seen: for none, for a colour without cover and for an
  // id that leads to no gradient. A paint of url("#sky") is looked up as sky.
  function inkOf(element: SVGGraphicsElement, paint: string, cover: number): Ink | undefined {
    const id = /^url\(["']?#(.+?)["']?\)/.exec(paint)?.[1]
    if (id === undefined) {
      const ink = paint === 'none' ? undefined : plainInk(paint)
      return ink && ink.cover > 0 ? faded(ink, cover) : undefined
    }
    const gradient = root.querySelector(`[id="${CSS.escape(id)}"]`)
    const ink = gradient instanceof SVGGradientElement ? gradientInk(gradient, element.getBBox()) : undefined
    return ink && faded(ink, cover)
  }

  function paintShape(element: SVGGeometryElement, style: CSSStyleDeclaration): void {
    const fill = inkOf(element, style.fill, Number(style.fillOpacity))
    // A width that can't be read counts as 0, and then no stroke is drawn.
    const width = Number.parseFloat(style.strokeWidth) || 0
    const ink = width > 0 ? inkOf(element, style.stroke, Number(style.strokeOpacity)) : undefined
    if (!fill && !ink) return
    // "4px, 2px" becomes [4, 2]. Dashes that are all 0 are dropped below, which leaves a solid
    // line.
    const dash = style.strokeDasharray === 'none' ? [] : style.strokeDasharray.split(/[\s,]+/).map(Number.parseFloat)
    const line = ink && {
      ink,
      width,
      cap: style.strokeLinecap as 'butt',
      join: style.strokeLinejoin as 'miter',
      miter: Number(style.strokeMiterlimit) || 4,
      dash: dash.some((length) => length > 0) ? dash : undefined,
      dashOffset: Number.parseFloat(style.strokeDashoffset) || 0,
    }
    const fillRule = style.fillRule === 'evenodd' ? 'evenodd' : 'nonzero'
    surface.shape({ commands: outlineOfShape(element), fillRule, matrix: matrixOf(element), fill, line })
  }

  async function paintText(text: SVGTextElement): Promise<void> {
    const matrix = matrixOf(text)
    const walker = document.createTreeWalker(text, NodeFilter.SHOW_TEXT)
    const isSpaced = getComputedStyle(text).whiteSpace.startsWith('pre')
    // The browser throws when asked for a letter at or beyond this number, so each index is held
    // against it first.
    const most = text.getNumberOfChars()
    // Runs on over all text nodes and must match the browser's own count of characters. That is
    // why blanks are collapsed below as the browser does it, and why words that are skipped still
    // move it on.
    let at = 0
    for (let node = walker.nextNode(); node; node = walker.nextNode()) {
      const holder = node.parentElement
      if (!(holder instanceof SVGTextContentElement)) continue
      const style = getComputedStyle(holder)
      // The colour comes from the nearest holder, but a gradient is measured on the whole text, so
      // it runs on across its parts.
      const ink = inkOf(text, style.fill, Number(style.fillOpacity))
      const all = isSpaced ? (node.textContent ?? '') : (node.textContent ?? '').replaceAll(/\s+/g, ' ')
      const content = !isSpaced && at === 0 ? all.trimStart() : all
      const isBent = !!holder.closest('textPath')
      // On a curve each sign goes alone, since each has its own turn. Elsewhere a word keeps one
      // blank behind it: "a  b" with kept blanks gives "a ", " " and "b".
      for (const { 0: word } of content.matchAll(isBent ? /./gsu : /\S+ ?|\s+/g)) {
        const first = at
        at += word.length
        if (!word.trim() || first >= most || !ink) continue
        // What finds no room on a curve is not seen.
        if (isBent && text.getExtentOfChar(first).height === 0) continue
        const { x, y } = text.getStartPositionOfChar(first)
        const width = text.getSubStringLength(first, Math.min(word.length, most - first))
        const turn = (text.getRotationOfChar(first) * Math.PI) / 180
        // The word is drawn at 0, 0 and turned about the start of its first letter; the move to
        // that place and the element's matrix follow. A turn of 90 degrees gives about a 0, b 1, c
        // -1, d 0.
        const turned = { ...identity, a: Math.cos(turn), b: Math.sin(turn), c: -Math.sin(turn), d: Math.cos(turn) }
        await surface.word({
          text: word,
          x: 0,
          baseline: 0,
          width,
          look: lookOf(style),
          ink,
          spacing: Number.parseFloat(style.letterSpacing) || 0,
          matrix: multiply(multiply(matrix, moved(x, y)), turned),
        })
      }
    }
  }

  async function paintImage(image: SVGImageElement): Promise<void> {
    const picture = await pictures.load(image.href.baseVal)
    if (!picture) return
    const box = {
      x: image.x.baseVal.value,
      y: image.y.baseVal.value,
      width: image.width.baseVal.value || picture.width,
      height: image.height.baseVal.value || picture.height,
    }
    const { align, meetOrSlice } = image.preserveAspectRatio.baseVal
    const isStretched = align === SVGPreserveAspectRatio.SVG_PRESERVEASPECTRATIO_NONE
    const isSliced = meetOrSlice === SVGPreserveAspectRatio.SVG_MEETORSLICE_SLICE
    // A picture of 200 by 100 in a box of 100 by 100 becomes 100 by 50, set 25 lower, with
    // contain. With cover it stays 200 by 100 and begins 50 further left, and the clip cuts off
    // what sticks out.
    const size = isStretched ? '100% 100%' : isSliced ? 'cover' : 'contain'
    const clips = [{ commands: boxPath(box), fillRule: 'nonzero' as const }]
    await surface.group({ matrix: matrixOf(image), clips }, () =>
      surface.picture(picture.file, placeInBox(picture, box, size, '50% 50%')),
    )
  }

  async function paint(element: Element): Promise<void> {
    if (!(element instanceof SVGGraphicsElement) || silent.has(element.localName)) return
    const style = getComputedStyle(element)
    const opacity = Number(style.opacity)
    // These two hide everything inside as well. A hidden visibility is handled further down,
    // because children may turn it back on.
    if (style.display === 'none' || opacity === 0) return
    const clip = element === svg ? undefined : clipOf(style, root, matrixOf(element))
    const around = {
      opacity: element === svg ? 1 : opacity,
      clips: clip ? [clip] : [],
      element: element.dataset.elementId,
    }
    await surface.group(around, async () => {
      if (style.visibility !== 'hidden') {
        if (element instanceof SVGGeometryElement) return paintShape(element, style)
        if (element instanceof SVGTextElement) return paintText(element)
        if (element instanceof SVGImageElement) return paintImage(element)
      }
      // One after the other: later pieces must lie above earlier ones, and a surface may collect a
      // group's parts until its drawing has ended.
      for (const child of element.children) await paint(child)
      return undefined
    })
  }
  await paint(svg)
}
