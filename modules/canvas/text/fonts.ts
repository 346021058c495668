import type { DesignPage } from '~/shared/drawing/page/designPage'
import { familyNameOf } from './textPatch'

const named: Record<string, string> = { normal: '400', bold: '700' }

/** The weight as a number, however it is stored. */
export const weightOf = (weight: string | number | undefined): string => named[weight ?? 'normal'] ?? String(weight)

/** The families of a design, each once for every text that has it, as a whole or for some of its words. */
export const usedFonts = (pages: DesignPage[]): string[] =>
  pages.flatMap(({ elements }) =>
    elements.flatMap(({ fontFamily, content }) => {
      const ofWords = Array.isArray(content) ? content.map((run) => run.fontFamily) : []
      return [fontFamily, ...ofWords].flatMap((family) => (family ? familyNameOf(family) : []))
    }),
  )
