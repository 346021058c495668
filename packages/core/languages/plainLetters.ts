const likeOthers: Record<string, string> = {
  æ: 'ae',
  œ: 'oe',
  ß: 'ss',
  þ: 'th',
  ø: 'o',
  ł: 'l',
  đ: 'd',
  ð: 'd',
  ı: 'i',
}

/**
 * Small letters without what languages put above, below or through Latin ones: "Łódź" and "İzmir" are "lodz" and "izmir". Other
 * scripts keep theirs. `internal.plain_letters` in the database says the same.
 */
export const plainLetters = (text: string): string =>
  text
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .toLowerCase()
    .replace(/[æœßþøłđðı]/g, (letter) => likeOthers[letter] ?? letter)
