import { type PageGeometry, pageGeometry, sheetGap } from './pageGeometry'
import {
  type DocumentPageSettings,
  type SectionSettings,
  settingsOfSection,
} from '~/shared/writing/document/pageSettings'
import type { PageBreak } from './pagePlan'

/** The pages of one section. */
export type SectionPages = PageGeometry & {
  settings: DocumentPageSettings
  /** The number of its first page, where it does not go on counting. */
  numberStart: number | null
  /** The piece of the text in which the section begins. */
  piece: number
}

export function sectionPages(
  settings: DocumentPageSettings,
  section: SectionSettings & { pageNumberStart?: number | null },
  piece = 0,
): SectionPages {
  const own = settingsOfSection(settings, section)
  return { ...pageGeometry(own), settings: own, numberStart: section.pageNumberStart ?? null, piece }
}

/** A piece of paper on the screen. */
export type Sheet = {
  pages: SectionPages
  /** From the top of the first sheet. */
  top: number
  /** The number that its header shows. */
  number: number
}

/** All sheets of a text, from where its pages end. */
export function sheetsOf(first: SectionPages, breaks: PageBreak[]): Sheet[] {
  const sheets: Sheet[] = [{ pages: first, top: 0, number: first.numberStart ?? 1 }]
  for (const { pages: count, room } of breaks) {
    for (let left = count; left > 0; left -= 1) {
      const before = sheets.at(-1)
      if (!before) break
      const isNew = left === 1 && room !== undefined
      const pages = isNew ? room : before.pages
      const number = (isNew && room.numberStart) || before.number + 1
      sheets.push({ pages, top: before.top + before.pages.height + sheetGap, number })
    }
  }
  return sheets
}
