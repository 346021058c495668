/*
 * Collects a page as pieces of SVG markup and joins them in write. Words become outlines through
 * Lettering, or pictures where no outline is found; pictures are embedded as data. Shapes, words
 * and pictures go to body, which group exchanges for an empty list while its content is drawn, so
 * calls have to be awaited one after another. Gradients and clips go to definitions and are named
 * by id, and links are kept apart from both. write reads what is there at that moment, so it
 * belongs after the last drawing.
 */
import type { PDFFont } from '@cantoo/pdf-lib'
import { escapeMarkup } from '~/packages/core/escapeMarkup'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
import type { Run } from '~/packages/core/pdf/pdfFonts'
import type { TextLook } from '~/modules/exchange/services/pdf/painted'
import type { PdfColor } from '~/modules/exchange/services/pdf/pdfColors'
import { identity, invert, type Matrix, multiply } from '~/shared/drawing/vectors/geometry'
import {
  commandsToCompactPathString,
  type PathCommand,
  type PathData,
} from '~/shared/drawing/vectors/paths/pathCommands'
import { moved } from './inks'
import { hangsTogether } from './paintSvg'
import { boxPath, type Gradient, type Ink, isGradientInk, type Line, type Surface, type Word } from './surface'

/** Outlines of letters, upwards from their feet, in units of which so many make up their size. */
export type Letters = { path: string; width: number; units: number }

/** The typefaces with which words become outlines: whoever opens the file needs none of them. */
export type Lettering = {
  runsOf: (text: string, look: TextLook) => Promise<Run[]>
  slantOf: (font: PDFFont, look: TextLook) => number
  /**
   * Without an outline drawWord asks emojiPicture for the same text.
   */
  outlineOf: (font: PDFFont, text: string) => Letters | undefined
  emojiPicture: (text: string) => Promise<Blob | undefined>
}

/**
 * Three decimals: 1.23456 becomes 1.235.
 */
const short = (value: number) => String(Math.round(value * 1000) / 1000)
/** Letters are drawn in units much larger than pixels. */
const fine = (value: number) => String(Number(value.toPrecision(6)))
/**
 * Expects a share from 0 to 1: 0.5 gives 128, written as 80. The padding keeps two digits for
 * small values.
 */
const hex = (share: number) =>
  Math.round(share * 255)
    .toString(16)
    .padStart(2, '0')
const colorOf = ({ r, g, b }: PdfColor) => `#${hex(r)}${hex(g)}${hex(b)}`
const rounded = (command: PathCommand): PathCommand =>
  Object.fromEntries(
    Object.entries(command).map(([name, value]) => [name, typeof value === 'number' ? Number(short(value)) : value]),
  ) as PathCommand
/**
 * Significant digits matter here: letters of size 16 with 2048 units have a scale of 0.0078125,
 * which three decimals would turn into 0.008.
 */
const transformOf = ({ a, b, c, d, e, f }: Matrix) => `matrix(${[a, b, c, d, e, f].map(fine).join(' ')})`

/** Draws a page as markup that stands for itself: no typeface, no picture and no style has to be fetched. */
export function createSvgSurface(
  width: number,
  height: number,
  letters: Lettering,
  /** As the file holds a picture. */
  heldAs: (picture: Blob) => Promise<Blob> = async (picture) => picture,
) {
  let body: string[] = []
  const links: string[] = []
  const definitions: string[] = []
  const pictures = new Map<Blob, Promise<string>>()

  // The id comes from the number of definitions before write runs, so write must not call define
  // itself: both would get the same id.
  const define = (write: (id: string) => string): string => {
    const id = `d${definitions.length + 1}`
    definitions.push(write(id))
    return `url(#${id})`
  }
  function gradientOf({ kind, points, stops, matrix }: Gradient): string {
    const marks = stops
      .map(({ offset, color, cover }) => {
        const opacity = cover < 1 ? ` stop-opacity="${short(cover)}"` : ''
        return `<stop offset="${short(offset)}" stop-color="${colorOf(color)}"${opacity}/>`
      })
      .join('')
    // The names stand in the same order as the points of each kind, since they are paired by
    // index.
    const names = kind === 'linear' ? ['x1', 'y1', 'x2', 'y2'] : ['fx', 'fy', 'fr', 'cx', 'cy', 'r']
    const place = points.map((value, at) => `${names[at]}="${short(value)}"`).join(' ')
    const tag = kind === 'linear' ? 'linearGradient' : 'radialGradient'
    return define(
      (id) =>
        `<${tag} id="${id}" gradientUnits="userSpaceOnUse" ${place} gradientTransform="${transformOf(matrix)}">${marks}</${tag}>`,
    )
  }
  const inkOf = (name: 'fill' | 'stroke', ink: Ink | undefined): string => {
    if (!ink) return `${name}="none"`
    if (isGradientInk(ink)) return `${name}="${gradientOf(ink)}"`
    return `${name}="${colorOf(ink.color)}"${ink.cover < 1 ? ` ${name}-opacity="${short(ink.cover)}"` : ''}`
  }
  const lineOf = (line: Line | undefined): string => {
    if (!line) return ''
    const { cap = 'butt', join = 'miter', dash, dashOffset = 0, miter } = line
    // The empty first part puts a blank in front, so the result can follow another attribute
    // directly. Values that SVG assumes anyway are mostly left out.
    return [
      '',
      inkOf('stroke', line.ink),
      `stroke-width="${short(line.width)}"`,
      cap !== 'butt' && `stroke-linecap="${cap}"`,
      join !== 'miter' && `stroke-linejoin="${join}"`,
      miter && miter !== 4 && `stroke-miterlimit="${short(miter)}"`,
      dash && `stroke-dasharray="${dash.map(short).join(' ')}"`,
      dash && dashOffset !== 0 && `stroke-dashoffset="${short(dashOffset)}"`,
    ]
      .filter((part) => part !== false && part !== undefined)
      .join(' ')
  }
  const pathOf = ({ commands, fillRule }: PathData, isClip = false) =>
    `d="${commandsToCompactPathString(commands.map(rounded))}"${fillRule === 'evenodd' ? ` ${isClip ? 'clip' : 'fill'}-rule="evenodd"` : ''}`
  // Compares with the shared identity object itself; an equal matrix made elsewhere is simply
  // written out.
  const turnOf = (matrix: Matrix | undefined) =>
    matrix && matrix !== identity ? ` transform="${transformOf(matrix)}"` : ''

  function drawLetters({ path, units }: Letters, word: Word, place: Matrix, squeeze: number, lean: number): void {
    const { look, ink, outline } = word
    const scale = look.size / units
    // Letters count upwards and the page downwards, hence the negative d. At size 20 with 1000
    // units the scale is 0.02; squeeze narrows only the width, and lean slants by height.
    const matrix = multiply(place, { a: scale * squeeze, b: 0, c: lean * scale, d: -scale, e: 0, f: 0 })
    // A gradient counts from the page, and letters from their feet.
    const own = isGradientInk(ink) ? { ...ink, matrix: multiply(invert(matrix), ink.matrix) } : ink
    // The matrix scales the stroke as well, so its width is divided first: 1 pixel at a scale of
    // 0.02 is written as 50.
    const line = outline && lineOf({ ink: outline.ink, width: outline.width / scale })
    body.push(`<path d="${path}" ${inkOf('fill', own)}${line ?? ''}${turnOf(matrix)}/>`)
  }

  /** As wide as on the screen, whoever looks at it. */
  async function drawWord(word: Word): Promise<void> {
    const { text, look, x, baseline, width: room, matrix = identity } = word
    const shown = text.trimEnd()
    // Letters that hang together get no spacing, as cutting them apart would break their forms.
    const spacing = hangsTogether(shown) ? 0 : (word.spacing ?? 0)
    // Letters that stand apart are drawn one by one.
    const pieces = spacing ? Array.from(shown) : [shown]
    // The results keep the order of the pieces, so runs and drawn match by index.
    const runs = (await Promise.all(pieces.map((piece) => letters.runsOf(piece, look)))).flat()
    const drawn = runs.map((run) => (run.font ? letters.outlineOf(run.font, run.text) : undefined))
    // A run without an outline takes 1.2 times the size, the side of the picture drawn for it
    // below.
    const widthOf = (one: Letters | undefined) => (one ? (one.width * look.size) / one.units : look.size * 1.2)
    const natural = drawn.reduce((sum, one) => sum + widthOf(one), 0)
    const blank = word.blank ?? (text.length > shown.length ? look.size / 4 + spacing : 0)
    // What is left for the letters after the blank and the spacing, measured against their natural
    // width. With a room of 50, a blank of 5, no spacing and a natural width of 50 it is 0.9, so
    // they are narrowed to that. They are never narrowed below 0.7, and from 1.12 on they keep
    // their natural width.
    const share = (room - blank - spacing * shown.length) / natural
    const squeeze = room > 0 && share < 1.12 ? Math.max(0.7, share) : 1
    // One that is not drawn apart stands in the middle of its room.
    let at = x + (word.spacing && !spacing ? Math.max(0, room - blank - natural * squeeze) / 2 : 0)
    for (const [index, run] of runs.entries()) {
      const place = multiply(matrix, moved(at, baseline))
      const outline = drawn[index]
      if (outline && run.font) drawLetters(outline, word, place, squeeze, letters.slantOf(run.font, look))
      else {
        const picture = await letters.emojiPicture(run.text)
        // At size 10 the picture is 12 high, from 10 above the baseline to 2 below it.
        const side = look.size * 1.2
        if (picture)
          await surface.picture(picture, { x: 0, y: look.size * 0.2 - side, width: side, height: side }, place)
      }
      at += widthOf(outline) * squeeze + spacing
    }
  }

  const surface: Surface = {
    async group({ matrix, clips = [], opacity = 1, blend = 'normal' }, draw) {
      // With nothing to apply, the content goes straight into the current list without a wrapper.
      if (!matrix && clips.length === 0 && opacity === 1 && blend === 'normal') return draw()
      const outer = body
      body = []
      await draw()
      const inner = body
      body = outer
      // Checked before the clips are defined, so an empty group leaves no definitions behind.
      if (inner.length === 0) return undefined
      const cuts = clips.map((path) => define((id) => `<clipPath id="${id}"><path ${pathOf(path, true)}/></clipPath>`))
      const mixing = blend === 'normal' ? '' : ` style="mix-blend-mode:${blend}"`
      const cover = opacity < 1 ? ` opacity="${short(opacity)}"` : ''
      body.push(`<g${turnOf(matrix)}${cover}${mixing}>`)
      // Each clip gets its own nested group, so only what lies within all of them is seen. They
      // stand inside the group with the matrix and are therefore measured in its own space. Two
      // clips make three groups to close.
      for (const cut of cuts) body.push(`<g clip-path="${cut}">`)
      for (const part of inner) body.push(part)
      body.push(`${'</g>'.repeat(cuts.length)}</g>`)
      return undefined
    },
    shape({ matrix, fill, line, ...path }) {
      if (path.commands.length > 0)
        body.push(`<path ${pathOf(path)} ${inkOf('fill', fill)}${lineOf(line)}${turnOf(matrix)}/>`)
    },
    async picture(file, { x, y, width: wide, height: high }, matrix) {
      // Found again by the Blob object, not by its content. Keeping the promise spares a second
      // conversion even while the first is under way.
      const address = pictures.get(file) ?? heldAs(file).then(dataUrlOf)
      pictures.set(file, address)
      // The box already has the final proportions, so the image is stretched to fill it exactly.
      const place = `x="${short(x)}" y="${short(y)}" width="${short(wide)}" height="${short(high)}"`
      body.push(`<image ${place} preserveAspectRatio="none" href="${escapeMarkup(await address)}"${turnOf(matrix)}/>`)
    },
    isFile: true,
    async word(word) {
      // Unseen words leave no trace in the markup.
      if (!word.isUnseen && word.text.trim()) await drawWord(word)
    },
    link(address, box) {
      // Filled but fully transparent: an area with no fill at all would not take clicks.
      const area = `<path ${pathOf({ commands: boxPath(box), fillRule: 'nonzero' })} fill="#000000" fill-opacity="0"/>`
      links.push(`<a href="${escapeMarkup(address)}" target="_blank">${area}</a>`)
    },
  }
  return {
    surface,
    /** The whole drawing. Its links lie above everything. */
    write(): string {
      // The viewBox equals the size, so one unit is one pixel until the file is scaled.
      const size = `width="${short(width)}" height="${short(height)}" viewBox="0 0 ${short(width)} ${short(height)}"`
      const head = definitions.length > 0 ? `<defs>${definitions.join('')}</defs>` : ''
      return `<svg xmlns="http://www.w3.org/2000/svg" ${size}>${head}${body.join('')}${links.join('')}</svg>`
    },
  }
}
