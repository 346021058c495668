import type { MarginPlace } from '~/shared/writing/document/pageSettings'

/** How somebody looks at a document. None of it is stored with the text. */
export type DocumentView = typeof usualView

type Immersion = 'none' | 'reading' | 'focus'

export const usualView = {
  /** On sheets as it is printed, or as one running text. */
  layoutMode: 'page' as 'page' | 'continuous',
  /** Only the text: to be read, or to be written. */
  immersion: 'none' as Immersion,
  /** The header or footer that is being written, and on which page. */
  margin: undefined as { page: number; place: MarginPlace } | undefined,
  showRuler: false,
  showGridlines: false,
  hidesInk: false,
  checksSpelling: true,
  /** In which the browser checks the text; empty for that of the page. */
  language: '',
}
