import { localText, readJson } from '~/packages/db/textStore'

type TextStyle = { fontFamily: string; fontSize: number; fontWeight: string; lineHeight: number }

const storedKey = 'zorvex:text_style'
const first: TextStyle = { fontFamily: 'Golos Text', fontSize: 16, fontWeight: '500', lineHeight: 1.2 }

let ofBrand: Partial<TextStyle> = {}

/** The typeface that the brand has for texts. */
export function setBrandTextFont(fontFamily: string | undefined): void {
  ofBrand = fontFamily ? { fontFamily } : {}
}

/** How new text looks: as it was set last in this browser, else in the brand's typeface. */
export const getDefaultTextStyle = (): TextStyle => ({
  ...first,
  ...ofBrand,
  ...readJson<Partial<TextStyle>>(localText.get(storedKey)),
})

export function rememberTextStyle(style: Partial<TextStyle>): void {
  localText.set(storedKey, JSON.stringify({ ...readJson(localText.get(storedKey)), ...style }))
}
