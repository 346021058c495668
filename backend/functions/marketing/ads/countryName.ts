const names = new Intl.DisplayNames(['en'], { type: 'region' })

/** "NO" as networks look places up: "Norway". */
export const countryName = (code: string): string => names.of(code) ?? code
