/** How somebody looks at a document. None of it is stored with the text. */
export type DocumentView = typeof usualView

type Immersion = 'none' | 'reading' | 'focus'

export const usualView = {
  /** On sheets as it is printed, or as one running text. */
  layoutMode: 'page' as 'page' | 'continuous',
  /** Only the text: to be read, or to be written. */
  immersion: 'none' as Immersion,
  showRuler: false,
  showGridlines: false,
  hidesInk: false,
  checksSpelling: true,
  /** In which the browser checks the text; empty for that of the page. */
  language: '',
}
