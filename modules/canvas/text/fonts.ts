import type { DesignPage } from '~/shared/drawing/page/designPage'

const named: Record<string, string> = { normal: '400', bold: '700' }

/** The weight as a number, however it is stored. */
export const weightOf = (weight: string | number | undefined): string => named[weight ?? 'normal'] ?? String(weight)

/** The families of a design, each once for every text that has it. */
export const usedFonts = (pages: DesignPage[]): string[] =>
  pages.flatMap(({ elements }) => elements.flatMap(({ fontFamily }) => fontFamily ?? []))
