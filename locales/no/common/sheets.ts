export default {
  'aiSummarize.analyzing': 'KI ser på dataene dine …',
  'aiSummarize.noProvider': 'KI er ikke tilgjengelig her ennå',
  'aiSummarize.noSummary': 'KI ga ingen oppsummering',
  'aiSummarize.requestFailed': 'KI-forespørselen mislyktes',
  'aiSummarize.signInRequired': 'Logg inn for å bruke KI',
  'aiSummarize.summarizeFailed': 'Kunne ikke oppsummere',
  'aiSummarize.summaryLabel': '✨ KI-oppsummering',
}
