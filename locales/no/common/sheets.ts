export default {
  'aiSummarize.analyzing': 'AI ser på dataene dine …',
  'aiSummarize.noProvider': 'Ingen AI-leverandør er koblet til',
  'aiSummarize.noSummary': 'AI ga ingen oppsummering',
  'aiSummarize.requestFailed': 'AI-forespørselen mislyktes',
  'aiSummarize.signInRequired': 'Logg inn for å bruke AI',
  'aiSummarize.summarizeFailed': 'Kunne ikke oppsummere',
  'aiSummarize.summaryLabel': '✨ AI-oppsummering',
}
