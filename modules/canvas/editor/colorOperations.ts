import { colorsOfDesign } from '~/modules/canvas/colors/designColors'
import { keepReadable } from '~/modules/canvas/colors/keepReadable'
import { recolorWithPalette } from '~/modules/canvas/colors/recolorWithPalette'
import { recolorDesign } from '~/modules/canvas/commands/recolor'
import { redesign } from '~/modules/canvas/commands/redesign'
import { pagesReducer, reducePages } from '~/modules/canvas/document/pagesReducer'
import { actionsBetween } from '~/modules/canvas/history/undoSteps'
import { type Text, text } from '~/packages/core/text'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { OpenDesign } from './openDesign'
import { onceForEach, type PageLook } from './pageLook'
import { openChange } from './permissions/openChange'

const mostTries = 20
const paletteLabel = text('editor:history.palette', 'Apply palette')

/** Replaces colours wherever the design uses them, and shows it while they are still being chosen. */
export function colorOperations(design: OpenDesign) {
  const { pages } = design.store
  /** Each choice begins with the pages as they were: on its way a colour may pass one that is used elsewhere. */
  let chosen: { of: 'color' | 'palette'; start: DesignPage[]; shown: DesignPage[] } | undefined
  const isChosen = (of: 'color' | 'palette') => chosen?.of === of && chosen.shown === pages.get()
  const startPages = (of: 'color' | 'palette') => (chosen && isChosen(of) ? chosen.start : pages.get())
  // What colleagues do meanwhile belongs to the pages from which the next choice begins.
  design.store.onChange(({ from, before, after }) => {
    if (from !== 'colleague' || chosen?.shown !== before) return
    const start = reducePages(chosen.start, actionsBetween(before, after))
    const isTakenBack = redesign(paletteLabel, start, after).actions.length === 0
    chosen = isTakenBack ? undefined : { ...chosen, start, shown: after }
  })

  /** The next choice of the same kind takes the place of this one. */
  function paint(of: 'color' | 'palette', label: Text, start: DesignPage[], next: DesignPage[]): number {
    if (!isChosen(of)) design.settle()
    const { change, locked } = openChange(design, redesign(label, pages.get(), next))
    // Colours on the way to the wanted one are no steps of their own.
    if (of === 'color') design.runLive(change)
    else design.run(change)
    chosen = { of, start, shown: pages.get() }
    return locked
  }

  function previewColors(colors: Record<string, string>): number {
    const start = startPages('color')
    const { label, actions } = recolorDesign(start, colors)
    return paint('color', label, start, actions.reduce(pagesReducer, start))
  }

  const looks = new WeakMap<DesignPage[], Map<string, PageLook>>()

  /** A palette that was pointed at is there at once when it is chosen. */
  function lookOf(start: DesignPage[], palette: string[], seed: number): PageLook {
    const known = looks.get(start) ?? new Map<string, PageLook>()
    looks.set(start, known)
    const key = `${palette.join()} ${seed}`
    const look = known.get(key) ?? newLook(start, palette, seed)
    known.set(key, look)
    return look
  }

  function newLook(start: DesignPage[], palette: string[], seed: number): PageLook {
    const colors = recolorWithPalette(colorsOfDesign(start), palette, seed)
    const offered = palette.map((value) => ({ value }))
    return onceForEach((page) => {
      const [next = page] = recolorDesign([page], colors).actions.reduce(pagesReducer, [page])
      return keepReadable(next, offered, page)
    })
  }

  return {
    previewColors,
    /** Answers how many locked elements keep the old colour. */
    commitColor(old: string, next: string): number {
      const locked = previewColors({ [old]: next })
      chosen = undefined
      design.settle()
      return locked
    },
    /** Shows the whole design in a palette, and writes nothing; without one it is seen as it is. */
    showPalette(palette?: string[], seed = 1): void {
      if (!palette) return design.pageLook.set(undefined)
      const look = lookOf(startPages('palette'), palette, seed)
      const shown = onceForEach((page) => {
        const next = look(startPages('palette').find(({ id }) => id === page.id) ?? page)
        const elements = next.elements.map((element, at) => {
          const own = page.elements[at]
          return !own || own === element || design.may(own.id, 'styleFill') ? element : own
        })
        const background = design.permissions.get().canOnBackground(page) ? next.background : page.background
        return { ...next, elements, background }
      })
      return design.pageLook.set(shown)
    },
    /** Gives the design a palette in place of one that was chosen just before. Answers how many locked elements it left alone. */
    applyPalette(palette: string[], seed = 1): number {
      const start = startPages('palette')
      const locked = paint('palette', paletteLabel, start, start.map(lookOf(start, palette, seed)))
      design.pageLook.set(undefined)
      return locked
    },
    /** Spreads a palette in another way, and answers the seed that does so. */
    shufflePalette(palette: string[], seed: number): number {
      const colors = colorsOfDesign(startPages('palette'))
      const spread = (by: number) => JSON.stringify(recolorWithPalette(colors, palette, by))
      const seeds = Array.from({ length: mostTries }, (_, more) => seed + more + 1)
      return seeds.find((next) => spread(next) !== spread(seed)) ?? seed + 1
    },
    /** Whether nothing was changed since a palette was chosen. */
    hasPalette: () => isChosen('palette'),
    /** The colours from before the palette that was chosen last. */
    takeBackColors(): void {
      design.run(redesign(paletteLabel, pages.get(), startPages('palette')))
      chosen = undefined
    },
    keepColors(): void {
      chosen = undefined
      design.pageLook.set(undefined)
    },
  }
}
