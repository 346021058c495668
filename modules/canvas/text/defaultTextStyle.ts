type TextStyle = { fontFamily: string; fontSize: number; fontWeight: string; lineHeight: number }

export const getDefaultFontFamily = (): string => 'Golos Text'

/** How new text looks until somebody changes it. */
export const getDefaultTextStyle = (): TextStyle => ({
  fontFamily: getDefaultFontFamily(),
  fontSize: 16,
  fontWeight: '500',
  lineHeight: 1.2,
})
