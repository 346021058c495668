/*
 * Walks the laid-out page from its root and draws each element on the surface, or has it drawn as
 * a picture where shapes and words won't do. paint deals with what holds for an element as a
 * whole, such as opacity, turn and clip, and opens a group for it. Within this, paintElement draws
 * shadows, grounds and borders, and paintInner goes on to the children, which come back to paint.
 * State is copied on the way down, so what an element adds reaches its descendants but not its
 * siblings. Each step is awaited, since later drawings lie over earlier ones.
 */
import { createBreather } from '~/shared/drawing/svg/inSlices'
import { type Box, identity, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import type { PathData } from '~/shared/drawing/vectors/paths/pathCommands'
import { cssGradientInk, moved, plainInk, uprightBox } from './inks'
import { clipOf, roundedBox } from './outlines'
import { paintBackgrounds, paintBorders } from './paintBox'
import { placeInBox } from './placeInBox'
import { paintFile } from './paintFile'
import { isDrawable, paintSvg } from './paintSvg'
import { createWordPainter, type State } from './paintWords'
import { createShadows } from './paintShadows'
import { pictureOfNode } from './pictureOfNode'
import type { Pictures } from './pictures'
import { type Around, boxPath, type Ink, type Surface } from './surface'

export type Painting = {
  root: HTMLElement
  surface: Surface
  pictures: Pictures
  /** From the screen to the page. */
  placeOf: (rect: DOMRect) => Box
}

/** Shadows in the shape of what throws them. */
const throwsShadow = ({ filter, textShadow }: CSSStyleDeclaration, isThrown: boolean): boolean =>
  filter.startsWith('drop-shadow(') || (textShadow !== 'none' && !isThrown)

/** What files have no words for. */
function isOnlyForScreens(style: CSSStyleDeclaration, { isFile }: Surface): boolean {
  const { filter, maskImage, fontVariantCaps, fontVariationSettings: axes } = style
  // Drop shadows are dealt with apart, so only what remains counts: blur(2px) does, a lone shadow
  // doesn't. The inner brackets allow for colours such as rgb(0, 0, 0).
  const others = filter.replaceAll(/drop-shadow\((?:[^()]|\([^()]*\))*\)/g, '').trim()
  if ((others && others !== 'none') || (maskImage && maskImage !== 'none')) return true
  if (fontVariantCaps !== 'normal' || Number.parseFloat(style.fontStretch || '100%') !== 100) return true
  // Axes other than weight need a picture only on surfaces that aren't files.
  return !isFile && axes !== 'normal' && !/^"wght" [\d.]+$/.test(axes)
}

/** Draws a page as the browser has laid it out: words as words, shapes as shapes, and what files can't have as pictures. */
export async function paintPage(painting: Painting, signal?: AbortSignal): Promise<void> {
  const { root, surface, pictures, placeOf } = painting
  const breathe = createBreather(signal)
  const paintShadows = createShadows(surface)
  const paintWords = createWordPainter({ surface, placeOf, breathe })

  /** As a picture, under words that nobody sees but everybody can choose. */
  async function paintPicture(element: HTMLElement | SVGSVGElement, box: Box, state: State): Promise<void> {
    // The picture brings its own box, which is used instead of the element's. Without a picture
    // the words are still laid down.
    const drawn = await pictureOfNode(element, box)
    if (drawn) await surface.picture(drawn.picture, drawn.box)
    const texts = document.createTreeWalker(element, NodeFilter.SHOW_TEXT)
    for (let node = texts.nextNode(); node; node = texts.nextNode()) {
      const holder = node.parentElement
      if (node instanceof Text && holder && !holder.closest('.sr-only, svg'))
        await paintWords(node, holder, state, true)
    }
  }

  async function paintImage(image: HTMLImageElement, style: CSSStyleDeclaration, box: Box): Promise<void> {
    const address = image.getAttribute('src')
    const picture = address && (await pictures.load(address))
    if (!picture) return
    const { objectFit: fit, objectPosition } = style
    // Put in the words of background-size, so that placeInBox serves images and backgrounds alike;
    // contain and cover mean the same in both.
    const size = fit === 'fill' ? '100% 100%' : fit === 'none' ? 'auto' : fit
    const place = placeInBox(picture, box, size, objectPosition)
    // Half a pixel of tolerance, so that rounding alone causes no clip.
    const isCut = place.width > box.width + 0.5 || place.height > box.height + 0.5
    const outline = roundedBox(style, box)
    // More than five commands mean round corners, which have to cut the picture even if it fits.
    const clips = isCut || outline.length > 5 ? [{ commands: outline, fillRule: 'nonzero' as const }] : []
    await surface.group({ clips }, () => paintFile(picture, place, surface, pictures))
  }

  async function paintInner(element: HTMLElement, style: CSSStyleDeclaration, box: Box, state: State): Promise<void> {
    if (element instanceof HTMLImageElement) return paintImage(element, style, box)
    // Overflow has no effect on inline elements, so they are never cut.
    const isCut = style.overflowX !== 'visible' && style.display !== 'inline'
    const inset = Number.parseFloat(style.borderTopWidth) || 0
    const clips: PathData[] = isCut ? [{ commands: roundedBox(style, box, inset), fillRule: 'nonzero' }] : []
    return surface.group({ clips }, async () => {
      // A fixed copy of the list, as childNodes is live and the loop waits between children.
      for (const child of Array.from(element.childNodes)) {
        if (child instanceof Text) await paintWords(child, element, state)
        else if (child instanceof HTMLElement || child instanceof SVGSVGElement) await paint(child, state)
      }
    })
  }

  /** The colours behind letters, where those are cut out of them. */
  function lettersOf(style: CSSStyleDeclaration, box: Box): Ink | undefined | null {
    // Undefined means that letters have an ordinary colour, null that their gradient can't be
    // expressed and the element has to become a picture.
    if (style.backgroundClip !== 'text') return undefined
    return cssGradientInk(style.backgroundImage, box) ?? null
  }

  async function paintElement(
    element: HTMLElement,
    style: CSSStyleDeclaration,
    box: Box,
    before: State,
  ): Promise<void> {
    // Such a surface takes the whole text element by itself, so nothing below is drawn for it.
    const isText = !!surface.text && element.matches('[data-rich-text-root]')
    // Words along a curve stay together only as a picture.
    if (isText && element.querySelector('svg')) return paintPicture(element, box, before)
    if (isText) return surface.text?.(element, box)
    // A surface that answers yes has dealt with the table; otherwise it is painted like any other
    // element.
    if (element instanceof HTMLTableElement && surface.table?.(element, box)) return undefined
    const letters = lettersOf(style, box)
    // Decided before the first drawing, or parts would show both as shapes and in the picture.
    if (isOnlyForScreens(style, surface) || letters === null) return paintPicture(element, box, before)
    const hasOwnTexts = !!surface.text && !!element.querySelector('[data-rich-text-root]')
    if (throwsShadow(style, !!before.hasShadow) && !hasOwnTexts) {
      // What lets light through would be seen twice.
      if (element.querySelector('[fill-opacity], [style*="opacity"]')) return paintPicture(element, box, before)
      // Seen twice, letters would look bolder than they are.
      const rules = style.textShadow !== 'none' ? { '-webkit-text-fill-color': 'transparent' } : undefined
      // This picture brings the shadow and lies below; the element itself is then drawn over it as
      // usual.
      const drawn = await pictureOfNode(element, box, { rules })
      if (drawn) await surface.picture(drawn.picture, drawn.box)
    }
    const decoration = style.textDecorationLine
    const lineInk = plainInk(style.textDecorationColor || style.color)
    // Descendants inherit text-shadow, and hasShadow keeps them from throwing it again. Underlines
    // and strikes aren't inherited as styles but still run through the words of descendants, so
    // they are handed down here.
    const state: State = {
      ...before,
      hasShadow: before.hasShadow || style.textShadow !== 'none',
      letters: letters ?? (style.backgroundClip === 'text' ? undefined : before.letters),
      ...(decoration.includes('underline') && { underline: lineInk, lineStyle: style.textDecorationStyle }),
      ...(decoration.includes('line-through') && { strike: lineInk, lineStyle: style.textDecorationStyle }),
    }
    // Before the ground, which covers it; the second call comes after ground and borders and lies
    // over them.
    await paintShadows(style, box, false)
    // Grounds cut to letters are painted with the words, and those of inline parts may have been
    // painted already by their text root.
    if (!letters && !(state.hasGrounds && style.display === 'inline')) {
      const isPainted = await paintBackgrounds({ element, style, box, surface, pictures, placeOf })
      if (!isPainted) {
        // Nothing was drawn yet, so the picture stands for the whole ground. It leaves out the box
        // shadow, which paintShadows draws.
        const drawn = await pictureOfNode(element, box, { isAlone: true, rules: { 'box-shadow': 'none' } })
        if (drawn) await surface.picture(drawn.picture, drawn.box)
      }
    }
    paintBorders(style, box, surface)
    // Grounds of all spans come before the first word, and hasGrounds keeps paintElement from
    // painting them again later.
    if (element.matches('[data-rich-text-root]')) {
      // Those of one line reach into the next one, where its words lie over them.
      state.hasGrounds = true
      for (const part of element.querySelectorAll('span')) {
        const own = getComputedStyle(part)
        if (own.display !== 'inline' || own.backgroundClip === 'text') continue
        await paintBackgrounds({ element: part, style: own, box, surface, pictures, placeOf })
      }
    }
    await paintShadows(style, box, true)
    if (element instanceof HTMLAnchorElement && element.href) {
      // A link that wraps has a rectangle for each line. Each is turned by all the matrices down
      // to here and then made upright.
      for (const rect of element.getClientRects()) surface.link(element.href, uprightBox(state.matrix, placeOf(rect)))
    }
    return paintInner(element, style, box, state)
  }

  async function paint(element: HTMLElement | SVGSVGElement, before: State): Promise<void> {
    if (element.matches('.sr-only')) return
    const style = getComputedStyle(element)
    const opacity = Number(style.opacity)
    if (style.display === 'none' || style.visibility === 'hidden' || opacity === 0) return
    await breathe()
    const { transform, transformOrigin } = style
    // The box has to be measured without the turn, because the matrix of the group adds it again.
    // The element keeps transform: none afterwards, so painting changes the page it is given.
    const isTurned = transform !== 'none'
    // Laid out upright, and turned where it is drawn.
    if (isTurned) element.style.setProperty('transform', 'none', 'important')
    const box = placeOf(element.getBoundingClientRect())
    const matrix = isTurned ? turnOf(transform, transformOrigin, box) : identity
    // Coordinates of a clip path count from the corner of the box.
    const clip = clipOf(style, root, moved(box.x, box.y))
    const around: Around = {
      ...(isTurned && { matrix }),
      ...(clip && { clips: [clip] }),
      opacity,
      blend: style.mixBlendMode,
      element: element.dataset.elementId,
    }
    // Gathers the turns of all ancestors, outermost first, for what needs its final place on the
    // page, such as links.
    const state = { ...before, matrix: isTurned ? multiply(before.matrix, matrix) : before.matrix }
    await surface.group(around, async () => {
      // Only null leads here; undefined means that there is nothing to cut.
      if (clip === null) return paintPicture(element, box, state)
      if (element instanceof HTMLElement) return paintElement(element, style, box, state)
      if (style.filter !== 'none' || !isDrawable(element)) return paintPicture(element, box, state)
      const clips = style.overflowX === 'visible' ? [] : [{ commands: boxPath(box), fillRule: 'nonzero' as const }]
      return surface.group({ clips }, () => paintSvg(element, painting))
    })
  }
  await paint(root, { matrix: identity })
}

function turnOf(transform: string, origin: string, box: Box): Matrix {
  const { a, b, c, d, e, f } = new DOMMatrix(transform)
  const [across = 0, down = 0] = origin.split(' ').map(Number.parseFloat)
  const [x, y] = [box.x + across, box.y + down]
  // Read from right to left: the origin goes to zero, the transform applies, and all moves back.
  // For a box at 10, 10 with an origin of 50px 50px, the point 60, 60 stays put in a rotation.
  return multiply(multiply(moved(x, y), { a, b, c, d, e, f }), moved(-x, -y))
}
