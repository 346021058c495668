const fridays = new Set('BD BH DZ EG IL IQ JO KW LY MV OM PS QA SA SD SY YE'.split(' '))

/** The days on which people rest in a country, with Sunday as 0. `internal.workdays_in` in the database says the same. */
export const weekendIn = (country = ''): number[] => (fridays.has(country) ? [5, 6] : [6, 0])
