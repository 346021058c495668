const shortened = /(?<!\p{L})(d|qu|jusqu|lorsqu|puisqu)e (?=\{\{(\w+)\}\})/giu

/** What French asks for once values are known: "Facture d’Anna", but "Facture de Paul", and a space before the colon behind them. */
export const inFrench = (text: string, values: Record<string, unknown>): string =>
  text
    .replace(shortened, (words, start: string, name: string) =>
      /^[aeiouœæ]/i.test([values[name]].join('').normalize('NFD')) ? `${start}’` : words,
    )
    .replaceAll('}}: ', '}}\u00A0: ')
