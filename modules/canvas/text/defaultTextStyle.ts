import { localText, readJson } from '~/packages/db/textStore'

type TextStyle = { fontFamily: string; fontSize: number; fontWeight: string; lineHeight: number }

const storedKey = 'zorvex:text_style'
const first: TextStyle = { fontFamily: 'Golos Text', fontSize: 16, fontWeight: '500', lineHeight: 1.2 }

/** How new text looks: as it was set last in this browser. */
export const getDefaultTextStyle = (): TextStyle => ({
  ...first,
  ...readJson<Partial<TextStyle>>(localText.get(storedKey)),
})
export const getDefaultFontFamily = (): string => getDefaultTextStyle().fontFamily

export function rememberTextStyle(style: Partial<TextStyle>): void {
  localText.set(storedKey, JSON.stringify({ ...readJson(localText.get(storedKey)), ...style }))
}
