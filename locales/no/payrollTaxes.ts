import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  checked: 'sammenlignet {{day}}',
  checkedOn: 'Sammenlignet med den',
  deleteText: 'Arbeidsområder som har hentet den, beholder sin.',
  deleteTitle: 'Slette {{name}}?',
  failed: 'Skattetabellene kunne ikke lastes inn',
  isOff: 'Tilbys ikke',
  newRates: 'Legg til et år',
  noDay: 'Skriv når du sammenlignet dem',
  noRates: 'Uten satser for et år gjelder de innebygde',
  noSource: 'Skriv hvor skattemyndigheten har publisert dette',
  noTables: 'Uten en tabell for landet skriver arbeidsområdene inn sin egen',
  notSaved: 'Dette kunne ikke lagres',
  off: 'Slutt å tilby',
  on: 'Tilby arbeidsområdene',
  rates: 'Satser i USA',
  ratesFailed: 'Satsene kunne ikke lastes inn',
  ratesNotSaved: 'Det finnes satser for dette året, eller de kunne ikke lagres',
  source: 'Kilde',
  sourceHelp: 'Siden hos skattemyndigheten',
  tables: 'Skattetabeller',
})
