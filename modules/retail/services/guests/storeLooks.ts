/** The typefaces for the headings of a store, by their names: only these reach a style sheet. */
const fonts: Record<string, string> = {
  'Funnel Display': '',
  'Golos Text': 'var(--font-sans)',
  Georgia: 'Georgia,"Times New Roman",serif',
  Rounded: 'ui-rounded,"SF Pro Rounded","Arial Rounded MT Bold",var(--font-sans)',
}
export const storeFonts = Object.keys(fonts)

export const headingFont = (name: string | undefined): string | undefined =>
  (name && Object.hasOwn(fonts, name) && fonts[name]) || undefined
