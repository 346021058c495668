import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  'mode.editing': 'Redigerer',
  'mode.editingHelp': 'Endre teksten direkte',
  'mode.suggesting': 'Foreslår',
  'mode.suggestingHelp': 'Andre godtar eller avviser det du endrer',
  'mode.viewing': 'Leser',
  'mode.viewingHelp': 'Les uten å endre noe',
  suggestion: 'Forslag',
  suggestions: 'Forslag · {{count}}',
  previous: 'Forrige',
  next: 'Neste',
  acceptAll: 'Godta alle',
  rejectAll: 'Avvis alle',
})
