import { nestTexts } from '~/packages/core/languages/translationBundles'

export default nestTexts({
  title: 'Velg hva du får',
  'emailPreferences.unableToLoadDesc': 'Valgene dine kunne ikke lastes. Lenken kan ha utløpt.',
  'toasts.preferencesSaved': 'Valgene dine er lagret',
  'toasts.failedToSave': 'Valgene kunne ikke lagres. Prøv igjen.',
  left: 'Du får ikke mer e-post fra {{workspace}}',
  reason: 'Vil du si hvorfor?',
  reasonHelp: 'Bare hvis du vil',
  sendReason: 'Send',
  comeBack: 'Få e-post igjen',
  question: 'Hva vil du få fra {{workspace}}?',
  campaigns: 'Nyheter og tilbud',
  campaignsHelp: 'Nå og da, til alle',
  series: 'Oppfølging',
  seriesHelp: 'Noen få på rad, etter en messe eller et kjøp',
  save: 'Lagre',
  leave: 'Meld meg av alt',
})
